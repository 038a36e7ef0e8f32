#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "economy/Amounts.h"
#include "engine/core/Event.h"
#include "engine/core/Value.h"
#include "foundation/managers/FeatureManager.h"

struct ItemsConfig;
class IEffectApplicator;
class ItemConfig;
enum class ItemType;

/// The counted goods that the player owns, such as hints, and the effects that come with owning them. An item
/// without a definition can't be owned.
class ItemManager : public FeatureManager<ItemManager, ItemsConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load items config.";

  using Config = std::shared_ptr<ItemConfig>;
  using Configs = std::vector<Config>;

  static constexpr char SEEN_COUNTER_PREFIX[] = "ItemSeen_";
  static constexpr char DOOBER_PREFIX[] = "Item_";

  inline static Event<const std::string&, int> itemCountModifiedCallbacks;  ///< the name and the new count

  // --- definitions
  Configs GetItemConfigs() const;
  Config GetItemConfig(const std::string& itemName) const;
  /// Those whose conditions pass, of all types or of the given ones.
  Configs GetAvailableItemConfigs(const std::optional<std::vector<ItemType>>& filterTypes = {}) const;
  int GetItemLimit(const Config& itemConfig) const;
  int GetItemLimit(const std::string& itemName) const { return GetItemLimit(GetItemConfig(itemName)); }
  int GetItemApplicationLimit(const Config& itemConfig) const;

  // --- counts
  Amounts::ByName* GetItems() const;  ///< null without a save
  int GetItemCount(const Config& itemConfig) const;
  int GetItemCount(const std::string& itemName) const { return GetItemCount(GetItemConfig(itemName)); }
  bool HasItem(const std::string& itemName) const { return GetItemCount(itemName) > 0; }
  int GetItemRoom(const std::string& itemName) const;  ///< how many more fit under the limit

  /// All of them or, beyond the limit, none.
  bool AddItem(const std::string& itemName, int count, SceneObject* dooberOrigin = nullptr);
  void SubtractItem(const std::string& itemName, int count, ValueMap analyticsContext = {});
  /// Also beyond the limit.
  void SetItemCount(const Config& itemConfig, int count);
  void SetItemCount(const std::string& itemName, int count) { SetItemCount(GetItemConfig(itemName), count); }

  // --- what the player has seen in the inventory
  int GetSeenCounter(const std::string& itemName) const;
  bool SetSeenCounter(const std::string& itemName, int value);
  int GetUnseenCount(const Config& itemConfig) const;
  void MarkItemAsSeen(const Config& itemConfig);

  // --- effects
  void ApplyItemEffects(const Config& itemConfig, bool forceApply);
  void ApplyItemEffects(const std::string& itemName, bool forceApply);
  void RemoveItemEffects(const std::string& itemName);
  void RemoveAllItemEffects();
  void RefreshItemEffects(const std::string& itemName);

  BOOST_DESCRIBE_CLASS(ItemManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  void BuildState() override;
  void ClearState() override;

  static void DisplayDoobers(const ItemConfig& item, int count, SceneObject& origin);

  OrderedMap<std::string, Config> m_itemConfigsByName;
  OrderedMap<std::string, std::vector<std::shared_ptr<IEffectApplicator>>> m_effectApplicatorsByItemName;
};
