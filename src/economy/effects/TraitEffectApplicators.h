/*
 * Splits a change to traits into a common frame for applying and removing it, and small hooks that
 * say what the change is. The base class keeps the trait names and the rebuild mark and seals its
 * two internal steps, so a subclass supplies just the check, the change and its undoing for one
 * trait at a time. One branch carries a number, the other a modifier object.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "economy/effects/BaseEffectApplicator.h"

class TraitManager;
class TraitModifier;

/// Makes one change to each of some traits, and undoes it.
class BaseTraitEffectApplicator : public BaseEffectApplicator {
 public:
  using TraitNames = std::vector<std::string>;

  BaseTraitEffectApplicator(std::shared_ptr<IEffect> effect, std::string id, TraitNames traitNames,
                            int applicationCount)
      : BaseEffectApplicator(std::move(effect), std::move(id), applicationCount),
        m_traitNames(std::move(traitNames)) {}

 protected:
  virtual bool HasChange() const = 0;  ///< warns when not
  // Handles a single trait and is const, so an applicator can't note anything about that trait
  // here; Undo gets the same kind of arguments and has to manage without such notes.
  virtual void Change(TraitManager& traits, const std::string& traitName) const = 0;
  virtual void Undo(TraitManager& traits, const std::string& traitName) const = 0;

 private:
  void ApplyInternal() final;
  void RemoveInternal() final;

  TraitNames m_traitNames;
  // Being optional, it tells "no rebuild noted" apart from every number, 0 included.
  std::optional<int> m_changedRebuild;  ///< traits that were rebuilt since have lost the change by themselves
};

class ModifyTraitBaseEffectApplicator : public BaseTraitEffectApplicator {
 public:
  ModifyTraitBaseEffectApplicator(std::shared_ptr<IEffect> effect, std::string id, TraitNames traitNames,
                                  double delta, int applicationCount)
      : BaseTraitEffectApplicator(std::move(effect), std::move(id), std::move(traitNames), applicationCount),
        m_delta(delta) {}

 private:
  // Only exactly 0 fails; a negative delta such as -0.5 is as much a change as 0.5.
  bool HasChange() const override { return Require(m_delta != 0, "delta"); }
  void Change(TraitManager& traits, const std::string& traitName) const override;
  void Undo(TraitManager& traits, const std::string& traitName) const override;

  double m_delta;
};

/// Has the id of its modifier, and removes all modifiers that have it.
class BaseTraitModifierEffectApplicator : public BaseTraitEffectApplicator {
 public:
  // Defined out of line, because TraitModifier is only forward declared here and reading its id
  // needs the full type.
  BaseTraitModifierEffectApplicator(std::shared_ptr<IEffect> effect, TraitNames traitNames,
                                    std::shared_ptr<TraitModifier> modifier, int applicationCount);

 protected:
  // Sealed, so the kinds below can't loosen the rule that a modifier must be there.
  bool HasChange() const final { return Require(bool(m_modifier), "modifier"); }

  std::shared_ptr<TraitModifier> m_modifier;
};

// Adds no state: the constructor is inherited, and only the two hooks set it apart from its
// sibling.
class AddTraitMultiplierEffectApplicator : public BaseTraitModifierEffectApplicator {
 public:
  using BaseTraitModifierEffectApplicator::BaseTraitModifierEffectApplicator;

 private:
  void Change(TraitManager& traits, const std::string& traitName) const override;
  void Undo(TraitManager& traits, const std::string& traitName) const override;
};

class AddTraitAdditiveEffectApplicator : public BaseTraitModifierEffectApplicator {
 public:
  using BaseTraitModifierEffectApplicator::BaseTraitModifierEffectApplicator;

 private:
  void Change(TraitManager& traits, const std::string& traitName) const override;
  void Undo(TraitManager& traits, const std::string& traitName) const override;
};
