#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Value.h"
#include "foundation/managers/FeatureManager.h"
#include "foundation/time/Pace.h"
#include "shop/core/ShopItemConfig.h"

class ResourceCost;
class ShopChannelConfig;
class ShopChannelItemConfig;
class ShopConfig;
struct ShopCarouselConfig;
namespace Quorvane {
class EconomyAnalyticsEvent;
}

/// What the shop offers, and how each thing is bought. Other features come here when the player can't pay:
///
///   if (!cost.Check(1)) return ShopManager::instance().DisplayNotEnoughResources(cost, origin,
///   "BuyTimeDialog");
class ShopManager : public FeatureManager<ShopManager, ShopConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load shop config.";
  static constexpr const char* NO_CONFIG = "ShopManager is not initialized yet.";

  using Item = std::shared_ptr<ShopItemConfig>;
  using ShopItemConfigDelegate = std::function<void(const Item&)>;
  using Channels = std::vector<std::shared_ptr<ShopChannelConfig>>;

  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds of game time between two upkeeps of the limits

  /// The second only after a purchase that has succeeded.
  inline static Event<const Item&> purchaseStartEvent, purchaseCompleteEvent;

  void OnFrame() override;

  // --- the catalogue (ShopManager.cpp)
  std::vector<std::string> GetShopDialogCategories() const;
  std::shared_ptr<ShopCarouselConfig> GetShopCarouselConfig() const;
  Item GetShopItemConfig(const std::string& name) const;
  ShopItemConfigs GetShopItemConfigsByCategory(const std::string& category) const;
  ShopItemConfigs GetShopItemConfigsByPurchaseType(ShopItemPurchaseType type) const;
  ShopItemConfigs GetActiveShopItemConfigs() const;
  ShopItemConfigs GetCarouselShopItemConfigs() const;  ///< those that the carousel's document names
  bool IsShopItemActive(const Item& item) const;       ///< whether it is on offer now
  void AddShopItemConfig(const Item& item);
  void RemoveShopItemConfig(const Item& item);
  void RemoveShopItemConfigs(const ShopItemConfigs& items);

  // --- channels
  Channels GetShopChannelConfigs() const;
  std::shared_ptr<ShopChannelConfig> GetShopChannelConfig(const std::string& name) const;
  std::shared_ptr<ShopChannelItemConfig> GetShopChannelItemConfig(const std::string& channelName,
                                                                  const std::string& itemName) const;
  std::string GetChannelSeenTag(const std::string& channelName) const;  ///< the name of its current offer
  int64_t GetChannelItemSeenTimer(const std::string& itemName) const;   ///< when that was activated
  /// Whether it is its channel's current offer, and has not run out.
  bool CheckCurrentChannelItemAndDuration(const ShopChannelItemConfig* offer) const;
  bool IsChannelConfigActive(const ShopChannelConfig& channel) const;  ///< one of its offers is running
  /// Once the current offer has run out, the next one whose conditions hold takes its turn.
  bool TryActivateNextChannelItem(const ShopChannelConfig& channel);
  bool TryDisplayChannelInterstitialDialog(const ShopChannelConfig&) { return false; }  ///< there is none

  // --- buying (ShopPurchases.cpp)
  /// `context` is for analytics, and names the "origin". The callback hears only of success.
  void PurchaseShopItem(const Item& item, ValueMap context, ShopItemConfigDelegate callback = {});
  bool CanPurchaseShopItem(const Item& item) const;  ///< the player can pay, and has room for it
  int64_t GetCollectPeriodicallyTimeRemaining(const ShopItemConfig& item) const;  ///< seconds
  bool IsWithinLimits(ShopItemConfig& item) const;  ///< those of its period, its refills and its rewards
  bool IsGiftToCollect(ShopItemConfig& item) const;
  /// When a countdown offer began; 0 before.
  int64_t GetShopItemCountdownTimer(const std::string& key) const;
  void SetShopItemCountdownTimer(const std::string& key, int64_t value);
  static void SendShopItemPurchasedPlayerEvent(ShopItemConfig& item);
  /// At once, for a resource.
  void PurchaseNoConfirmation(const Item& item, ValueMap context, ShopItemConfigDelegate callback = {});
  int GetShopItemPurchaseIndex(const std::string& itemName) const;
  void SetShopItemPurchaseIndex(const std::string& itemName, int index);

  // --- buying the same again, each time for less
  const Item& shopItemToRebuy() const { return m_shopItemToRebuy; }
  bool CanBeRepurchased(const ShopItemConfig& item) const;
  void PrepareForRebuy();  ///< lowers the price
  void TriggerRebuy(ValueMap context, ShopItemConfigDelegate callback = {});

  /// Says what is missing, and offers the way to the shop when that sells it.
  void DisplayNotEnoughResources(const ResourceCost& resourceCost, const std::string& origin,
                                 const std::string& content);
  void DisplayNotEnoughResources(const Item& item, const std::string& origin);

  BOOST_DESCRIBE_CLASS(ShopManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  Routine ReadFiles() override;
  void BuildState() override;

  struct Order {
    Item item;
    ValueMap context;
    ShopItemConfigDelegate callback;
  };

  void AddChannels();
  void RenewLimits() const;

  void CollectPeriodically(const Order& order);
  void PurchaseFree(const Order& order);
  void PurchaseIAP(const Order& order);
  void PurchaseWithResource(const Order& order);
  void DisplayPurchaseConfirmationDialog(const Order& order);
  void OnPurchaseWithResourceConfirm(const Order& order);
  static void Conclude(const Order& order, Quorvane::EconomyAnalyticsEvent& row);
  static void Announce(const Order& order);
  void CancelRebuy();
  bool Sells(const std::string& resourceName) const;
  void GoShoppingFor(const std::string& resourceName, const std::string& origin) const;

  std::shared_ptr<ShopCarouselConfig> m_shopCarouselConfig;
  ShopItemConfigs m_shopItemConfigs;
  std::map<std::string, Item> m_shopItemConfigsByName;
  std::map<std::string, ShopItemConfigs> m_shopItemConfigsByCategory;
  std::map<std::string, std::shared_ptr<ShopChannelConfig>> m_shopChannelConfigsByName;
  Item m_shopItemToRebuy;
  Pace m_pace{UPDATE_INTERVAL};
};
