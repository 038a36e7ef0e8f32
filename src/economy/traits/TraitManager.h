#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/core/Event.h"
#include "foundation/managers/FeatureManager.h"

class Trait;
class TraitModifier;

struct TraitsConfig {
  BOOST_DESCRIBE_CLASS(TraitsConfig, (), (), (), ())
};

/// Holds the traits by name. None is saved: every start and restart builds them anew, and items and abilities
/// then apply their effects again. A name without a trait reads as 0 and ignores changes.
class TraitManager : public FeatureManager<TraitManager, TraitsConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load traits config.";
  static constexpr const char* NO_CONFIG = "config is not set.";

  inline static Event<const std::string&> traitChangedEvent;

  std::shared_ptr<Trait> GetTrait(const std::string& traitName) const;
  bool HasTrait(const std::string& traitName) const { return bool(GetTrait(traitName)); }
  double GetTraitValue(const std::string& traitName) const;

  void AddTrait(std::shared_ptr<Trait> trait);  ///< unless there is one of its name
  void ModifyTraitBaseValue(const std::string& traitName, double delta);
  void AddTraitMultiplier(const std::string& traitName, std::shared_ptr<TraitModifier> modifier);
  void RemoveTraitMultipliers(const std::string& traitName, const std::string& id);
  void AddTraitAdditive(const std::string& traitName, std::shared_ptr<TraitModifier> modifier);
  void RemoveTraitAdditives(const std::string& traitName, const std::string& id);

  /// Who has changed a trait tells by it whether that is still the same trait.
  int GetRebuildCount() const { return m_rebuildCount; }

  BOOST_DESCRIBE_CLASS(TraitManager, (FeatureManager), (), (), ())

 private:
  void BuildState() override;
  void ClearState() override;

  void AddItemTraits();
  void AddGeneratorTraits();
  void Change(const std::string& traitName, const std::function<void(Trait&)>& change);

  std::unordered_map<std::string, std::shared_ptr<Trait>> m_traits;
  int m_rebuildCount = 0;
};
