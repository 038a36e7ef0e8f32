/*
 * Carries trait effects into TraitManager and back out. The base class walks the trait names and
 * decides whether there is anything to do or undo, while subclasses supply Change and its mirror
 * image Undo. The traits' rebuild count, noted on applying, ties a change to the set of traits it
 * was made in.
 */
#include "economy/effects/TraitEffectApplicators.h"

#include "economy/effects/IEffect.h"
#include "economy/traits/TraitManager.h"
#include "economy/traits/TraitModifier.h"

void BaseTraitEffectApplicator::ApplyInternal() {
  if (!HasChange() || !Require(!m_traitNames.empty(), "traitNames")) return;
  auto& traits = TraitManager::instance();
  m_changedRebuild = traits.GetRebuildCount();
  // An empty name is warned of and skipped; the other traits are still changed.
  for (const std::string& traitName : m_traitNames)
    if (Require(!traitName.empty(), "traitName")) Change(traits, traitName);
}

void BaseTraitEffectApplicator::RemoveInternal() {
  auto& traits = TraitManager::instance();
  // A different count means that the traits were rebuilt after the change, so it is no longer
  // there to undo. Subtracting a delta of 5 regardless would leave the new base 5 too low.
  if (m_changedRebuild != traits.GetRebuildCount()) return;
  for (const std::string& traitName : m_traitNames) Undo(traits, traitName);
}

void ModifyTraitBaseEffectApplicator::Change(TraitManager& traits, const std::string& traitName) const {
  traits.ModifyTraitBaseValue(traitName, m_delta);
}

void ModifyTraitBaseEffectApplicator::Undo(TraitManager& traits, const std::string& traitName) const {
  // Adds the opposite amount instead of restoring an old value, so changes made by other effects
  // in between survive.
  traits.ModifyTraitBaseValue(traitName, -m_delta);
}

// The id is read from the modifier while the base is built, which comes before m_modifier takes
// the pointer over. A null modifier gives an empty id, of which CheckFields warns.
BaseTraitModifierEffectApplicator::BaseTraitModifierEffectApplicator(std::shared_ptr<IEffect> effect,
                                                                     TraitNames traitNames,
                                                                     std::shared_ptr<TraitModifier> modifier,
                                                                     int applicationCount)
    : BaseTraitEffectApplicator(std::move(effect), modifier ? modifier->id : "", std::move(traitNames),
                                applicationCount),
      m_modifier(std::move(modifier)) {}

void AddTraitMultiplierEffectApplicator::Change(TraitManager& traits, const std::string& traitName) const {
  traits.AddTraitMultiplier(traitName, m_modifier);
}

// Finds the multiplier by id, not by pointer, so the applicator's id has to equal the modifier's.
void AddTraitMultiplierEffectApplicator::Undo(TraitManager& traits, const std::string& traitName) const {
  traits.RemoveTraitMultipliers(traitName, id());
}

void AddTraitAdditiveEffectApplicator::Change(TraitManager& traits, const std::string& traitName) const {
  traits.AddTraitAdditive(traitName, m_modifier);
}

void AddTraitAdditiveEffectApplicator::Undo(TraitManager& traits, const std::string& traitName) const {
  traits.RemoveTraitAdditives(traitName, id());
}
