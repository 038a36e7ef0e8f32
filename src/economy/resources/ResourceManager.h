#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/Amounts.h"
#include "engine/core/Event.h"
#include "foundation/managers/FeatureManager.h"

struct ResourcesConfig;
class BalanceTexts;
class ResourceConfig;
class ResourceModel;
class Sprite;
struct ResourceGeneratorConfig;

/// The player's balances: gems, tickets, league points, materials. Each lies between 0 and its limit. A
/// resource without configuration works too, with a warning at every lookup.
class ResourceManager : public FeatureManager<ResourceManager, ResourcesConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load resources config.";

  using Resources = OrderedMap<std::string, std::shared_ptr<ResourceModel>>;
  using Configs = std::vector<std::shared_ptr<ResourceConfig>>;

  static constexpr char DOOBER_PREFIX[] = "Resource_";

  /// The name, and the change that was asked for, even where the balance stopped at one of its ends.
  inline static Event<const std::string&, int> resourceAmountModifiedEvent;

  // --- balances
  Resources* GetResources() const;                                            ///< null without a save
  std::shared_ptr<ResourceModel> GetResource(const std::string& name) const;  ///< added when it is missing
  int GetResourceAmount(const std::string& name) const;
  bool HasResourceAmount(const std::string& name, int amount) const;
  bool HasResourceAmounts(const Amounts::ByName& amounts) const;
  Amounts::ByName CloneResourceAmounts() const;  ///< of every configured resource

  /// The one way in which play changes a balance. Gives by how much it really changed.
  int ModifyResourceAmount(const std::string& name, int delta, bool isBought = false,
                           SceneObject* dooberOrigin = nullptr);
  void ModifyResourceAmounts(const Amounts::ByName& deltas, bool subtract, bool isBought);
  void SetResourceAmount(const std::string& name, int value);  ///< past limit, statistics and event

  int GetResourceEarned(const std::string& name) const;
  int GetResourceBought(const std::string& name) const;
  int GetResourceSpent(const std::string& name) const;

  // --- configuration
  std::shared_ptr<ResourceConfig> GetResourceConfig(const std::string& name) const;
  Configs GetResourceConfigsByCategory(const std::string& category) const;
  std::vector<std::string> GetResourceNamesByCategory(const std::string& category) const;
  std::string GetResourceCategory(const std::string& name) const;
  std::string GetResourceAnalyticsName(const std::string& name) const;
  int GetResourceLimit(const std::string& name) const;
  int GetResourceLootLimit(const std::string& name) const;
  int GetResourceRoom(const std::string& name) const;  ///< how much more fits under the limit
  bool ShouldTrackSpend(const std::string& name) const;

  // --- generators
  const std::vector<std::string>& generatedResourceNames() const { return m_generatedResourceNames; }
  std::shared_ptr<ResourceGeneratorConfig> GetResourceGeneratorConfig(const std::string& name) const;
  int GetResourceGeneratorBonus(const std::string& name) const;
  int GetResourceGeneratorInterval(const std::string& name) const;
  float GetResourceGeneratorTime(const std::string& name) const;

  // --- texts and icons
  /// The name under which it has them: that of an event's resource ends in the event's theme.
  std::string TryAppendEligibleEventTemplateName(const std::string& name) const;
  std::string LocalizeResourceName(const std::string& name, bool suppressDebugLog = false) const;
  std::string LocalizeResourceDescription(const std::string& name) const;  ///< empty when it has none
  /// The text that shows its icon in a line.
  std::string LocalizeResourceIcon(const std::string& name, bool suppressDebugLog = false,
                                   bool optionalIcon = false) const;
  bool HasLocalizedResourceIcon(const std::string& name) const;
  std::string GetResourceIconName(const std::string& name) const;
  std::shared_ptr<Sprite> LoadResourceIcon(const std::string& name) const;
  std::string LocalizeResource(const std::string& name, int amount, bool optionalIcon = false) const;
  std::string LocalizeResources(const Amounts::ByName& amounts, const std::string& separator) const;
  std::string LocalizeResourceGeneration(const std::string& name) const;

  BOOST_DESCRIBE_CLASS(ResourceManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;

  const ResourceConfig& GetConfigOrDefaults(const std::string& name) const;
  BalanceTexts GetTexts(const std::string& name) const;
  void RecordChange(const std::string& name, int delta, bool isBought) const;
  void DisplayDoobers(const std::string& name, int amount, SceneObject& origin) const;

  OrderedMap<std::string, std::shared_ptr<ResourceConfig>> m_resourceConfigsByName;
  std::vector<std::string> m_generatedResourceNames;
};
