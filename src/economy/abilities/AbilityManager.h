#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "foundation/managers/FeatureManager.h"
#include "foundation/time/Pace.h"

struct AbilitiesConfig;
class AbilityConfig;
class AbilityModel;
class IEffectApplicator;

/// Boosts that last for a window of server time, such as cheaper hints. Their effects are in force while the
/// window is open, and for up to a second more.
class AbilityManager : public FeatureManager<AbilityManager, AbilitiesConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load abilities config.";

  using Abilities = OrderedMap<std::string, std::shared_ptr<AbilityModel>>;
  using Configs = std::vector<std::shared_ptr<AbilityConfig>>;
  using Applicators = std::vector<std::shared_ptr<IEffectApplicator>>;

  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds between two looks for closed windows

  inline static Event<const std::string&> abilityActivatedEvent, abilityExpiredEvent;

  void OnFrame() override;

  /// Opens its window for these seconds, or lengthens the open one. Queues no save.
  bool ActivateAbility(const std::string& name, int duration);
  void DeactivateAbility(const std::string& name);  ///< as if it had never been active
  bool IsAbilityApplied(const std::string& name) const { return m_appliedAbilities.contains(name); }
  Applicators GetAppliedEffects(const std::string& name) const;

  int64_t GetDurationRemaining(const std::string& name) const;
  /// The most that an activation can add now: what has passed of an open window counts towards its maximum.
  int GetDurationRoom(const std::string& name) const;
  int64_t GetCooldownRemaining(const std::string& name) const;  ///< 0 while the window is open
  int64_t GetStartTime(const std::string& name) const;
  int64_t GetEndTime(const std::string& name) const;

  Abilities* GetAbilities() const;  ///< null without a save
  std::shared_ptr<AbilityModel> GetAbility(const std::string& name, bool createIfEmpty) const;
  /// Their end times; neither bound counts.
  OrderedMap<std::string, int64_t> GetAbilitiesThatExpiredBetweenTimestamps(int64_t startTimestamp,
                                                                            int64_t endTimestamp) const;

  Configs GetAbilityConfigs() const;
  std::shared_ptr<AbilityConfig> GetAbilityConfig(const std::string& name) const;
  int GetCooldown(const std::string& name) const;
  int GetMaxDuration(const std::string& name) const;  ///< Amounts::UNLIMITED when it has none

  BOOST_DESCRIBE_CLASS(AbilityManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  void BuildState() override;
  void ClearState() override;

  std::shared_ptr<AbilityModel> GetWindow(const std::string& name) const;
  bool CanActivate(const std::string& name) const;
  bool IsKnown(const std::string& name, const char* action) const;  ///< warns when not
  void ApplyAbility(const std::string& name);
  void RemoveAbility(const std::string& name);
  void RemoveAllAbilities();
  void RemoveExpiredAbilities();

  std::optional<Configs> m_abilityConfigs;  ///< none until the document is read
  OrderedMap<std::string, std::shared_ptr<AbilityConfig>> m_abilityConfigsByName;
  OrderedMap<std::string, Applicators> m_appliedAbilities;
  Pace m_pace{UPDATE_INTERVAL};
};
