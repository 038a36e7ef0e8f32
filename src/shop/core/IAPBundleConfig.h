#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "economy/rewards/IReward.h"
#include "shop/core/IPurchasableItemConfig.h"

class IAPPurchaseCountPrerequisite;

enum class IAPType { None, Consumable, NonConsumable };
BOOST_DESCRIBE_ENUM(IAPType, None, Consumable, NonConsumable)

/// Something that the store sells for real money.
class IAPBundleConfig : public IPurchasableItemConfig {
 public:
  std::string name;
  IAPType type = IAPType::None;  ///< None can't be bought
  std::string analyticsType;
  std::string androidProductId, iOSProductId;  ///< what follows the application's identifier
  std::string webProductId;
  int realMoneyValue = 0;  ///< US cents
  Prerequisites prereqs;
  Rewards rewards;
  int purchaseCountLimit = 0;
  int period = 0;  ///< seconds of a refill period
  int purchaseCountRefillLimit = 0;
  bool isStarterOffer = false;

  std::string productId() const;  ///< in the store of this platform

  Prerequisites& GetPrerequisites() override;
  std::string GetPurchaseItemName() const override { return name; }
  int GetPurchaseCountRefillLimit() const override { return purchaseCountRefillLimit; }
  int GetPurchaseRefillPeriod() const override { return period; }
  int GetPurchaseLimit() const override;  ///< 0 until GetPrerequisites has run
  std::shared_ptr<StartEndPrerequisite> GetValidStartEndPrerequisite() override;

  std::shared_ptr<IAPPurchaseCountPrerequisite> GetPurchaseLimitPrerequisite() const;  ///< a new one, or none
  int GetPurchaseLimitCount() const;
  int64_t GetEndPeriodTimestamp();  ///< 0 when its sale has no end

  BOOST_DESCRIBE_CLASS(IAPBundleConfig, (),
                       (name, type, analyticsType, androidProductId, iOSProductId, webProductId,
                        realMoneyValue, prereqs, rewards, purchaseCountLimit, period,
                        purchaseCountRefillLimit, isStarterOffer),
                       (), ())

 private:
  bool m_hasBuiltConditions = false;
  std::shared_ptr<IAPPurchaseCountPrerequisite> m_purchaseLimit;
};

using IAPBundleConfigs = std::vector<std::shared_ptr<IAPBundleConfig>>;
