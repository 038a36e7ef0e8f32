#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Geometry.h"
#include "shop/core/IPurchasableItemConfig.h"

class CounterPrerequisite;
class IAPBundleConfig;
class ICost;
class ResourceCost;
struct IconizedListItemConfig;

enum class ShopItemPurchaseType { None, AbilityGroup, CollectPeriodically, Free, IAP, OfferWall, Resource };
BOOST_DESCRIBE_ENUM(ShopItemPurchaseType, None, AbilityGroup, CollectPeriodically, Free, IAP, OfferWall,
                    Resource)

/// Something that the shop offers. An item of the type IAP is only the face of its bundle: conditions,
/// rewards and limits are the bundle's.
class ShopItemConfig : public IPurchasableItemConfig {
 public:
  using Infos = std::vector<std::shared_ptr<IconizedListItemConfig>>;

  std::string name;  ///< in the keys of its texts, sprites and counters
  std::string category;
  std::string statType;  ///< for analytics
  ShopItemPurchaseType purchaseType = ShopItemPurchaseType::None;
  Prerequisites prereqs;
  int period = 0;  ///< seconds between two collections, and of a refill period
  std::shared_ptr<ResourceCost> resourceCost;
  std::string iapBundleName;
  std::string abilityGroupName;
  int purchaseCountLimit = 0;
  int purchaseCountRefillLimit = 0;
  Rewards rewards;
  bool alwaysVisible = false;  ///< also when the player has no room for its rewards
  Rect iconRect;               ///< position and size of the icon in its cell, unless all zero
  Infos confirmInfos;
  std::optional<Infos> cellInfos;  ///< an empty list stands for a row for each reward
  bool canRebuy = false;
  std::vector<float> rebuyDiscountTiers;  ///< the part of the price that each tier takes off

  // --- conditions
  Prerequisites& GetPrerequisites() override;
  bool CanBeActive();  ///< it is not switched off for good
  bool CheckPrerequisites();
  bool CheckPrerequisites(const PrerequisiteHelper::Types& types);
  template <class T>
  std::shared_ptr<T> GetPrerequisite() {
    return Entries::FirstOf<T>(GetPrerequisites(), [](const T&) { return true; });
  }
  /// That of an offer which runs out some time after the player has first been shown it.
  std::shared_ptr<TimerPrerequisite> GetCountdownTimerPrerequisite();
  std::shared_ptr<StartEndPrerequisite> GetValidStartEndPrerequisite() override;
  int64_t GetEndPeriodTimestamp();  ///< 0 when its sale has no end

  // --- rewards and limits
  const Rewards& GetRewards();
  std::string GetPurchaseItemName() const override;
  int GetPurchaseLimit() const override;
  int GetPurchaseLimitCount() const;
  int GetPurchaseCountRefillLimit() const override;
  int GetPurchaseRefillPeriod() const override;

  // --- the price in a resource (ShopItemPrice.cpp); without one these warn
  std::shared_ptr<Sprite> GetResourceCostIcon() const;
  bool CheckResourceCost() const;
  std::shared_ptr<ICost> TryDeductResourceCost(bool skipCheck);
  std::string LocalizeResourceCostName() const;
  std::string LocalizeResourceCostAmount() const;
  int rebuyDiscountTier() const { return m_rebuyDiscountTier; }
  /// From 0, the full price, up to the last of `rebuyDiscountTiers`.
  void SetRebuyDiscountTier(int tier);
  std::string LocalizeRebuyCost() const;

  // --- texts and pictures (ShopItemConfigDisplay.cpp)
  virtual std::string LocalizeName() const;
  std::string LocalizeDescription() const;
  bool HasBadge() const;
  std::string LocalizeBadge() const;
  bool HasInfo() const;
  std::string LocalizeInfo() const;
  std::shared_ptr<Sprite> LoadIcon() const;
  std::shared_ptr<Sprite> LoadBackground() const;  ///< none for most

  BOOST_DESCRIBE_CLASS(ShopItemConfig, (),
                       (name, category, statType, purchaseType, prereqs, period, resourceCost, iapBundleName,
                        abilityGroupName, purchaseCountLimit, purchaseCountRefillLimit, rewards,
                        alwaysVisible, iconRect, confirmInfos, cellInfos, canRebuy, rebuyDiscountTiers),
                       (), ())

 private:
  bool IsIAP() const { return purchaseType == ShopItemPurchaseType::IAP; }
  std::shared_ptr<IAPBundleConfig> FindBundle(const char* wanted) const;
  template <class Getter>
  auto AskBundle(const char* wanted, Getter getter) const;
  void AddPurchaseLimit();
  bool HasCost(const char* action) const;
  /// By the trait that its cost names, if any.
  void SetResourceCostMultiplierTrait(double value);

  std::shared_ptr<IAPBundleConfig> m_conditionsBundle;  // whose list stands in for `prereqs`
  bool m_hasBuiltConditions = false;
  std::optional<Rewards> m_cachedRewards;
  std::shared_ptr<CounterPrerequisite> m_purchaseLimit;
  int m_rebuyDiscountTier = 0;
};

using ShopItemConfigs = std::vector<std::shared_ptr<ShopItemConfig>>;

/// Adds to the conditions of an offer that the shop sells its item, unless they say so already.
void RequireActiveShopItem(Prerequisites& prereqs, const std::string& shopItemName);
