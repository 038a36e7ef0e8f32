/*
 * Works out a bundle's product ID in this platform's store and how often the player may buy it.
 * The first call of GetPrerequisites completes the list of conditions and remembers the purchase
 * limit, which GetPurchaseLimit and GetPurchaseLimitCount then read. The sale's window is found in
 * the same list.
 */
#include "shop/core/IAPBundleConfig.h"

#include "economy/Entries.h"
#include "economy/conditions/features/IAPPurchaseCountPrerequisite.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/device/SystemInfoHelper.h"
#include "shop/core/PurchasableItemConfigHelper.h"

REGISTER_TYPE(IAPBundleConfig)

std::string IAPBundleConfig::productId() const {
  using namespace Quorvane;
  // The identifier "app" and the ID "coins" give "app.coins"; only the web's ID is used as it
  // stands.
  if (PlatformUtil::isAndroid()) return SystemInfoHelper::bundleIdentifier() + '.' + androidProductId;
  if (PlatformUtil::isIPhone()) return SystemInfoHelper::bundleIdentifier() + '.' + iOSProductId;
  if (PlatformUtil::isWeb()) return webProductId;
  Log::Warning("Cannot get product id; unhandled platform.");
  return "";
}

Prerequisites& IAPBundleConfig::GetPrerequisites() {
  // The exchange returns the flag's old value, so only the first call goes on to build the limit.
  if (std::exchange(m_hasBuiltConditions, true)) return prereqs;

  // Only an upper bound ("lt") on this bundle's own count is its limit; conditions on other
  // bundles' counts don't match.
  const auto listed = Entries::FirstOf<IAPPurchaseCountPrerequisite>(
      prereqs, [this](const auto& prereq) { return prereq.name == name && prereq.comparisonType == "lt"; });
  const auto own = GetPurchaseLimitPrerequisite();
  // With a purchaseCountLimit of 3 and no limit listed, a condition for fewer than 3 purchases is
  // added. With 0, the listed one, if there is one, serves as the limit.
  if (own && !listed) prereqs.push_back(own);
  m_purchaseLimit = own ? own : listed;
  return prereqs;
}

std::shared_ptr<IAPPurchaseCountPrerequisite> IAPBundleConfig::GetPurchaseLimitPrerequisite() const {
  if (name.empty() || purchaseCountLimit < 1) return nullptr;
  return std::make_shared<IAPPurchaseCountPrerequisite>(name, purchaseCountLimit, "lt");
}

int IAPBundleConfig::GetPurchaseLimit() const {
  return m_purchaseLimit ? m_purchaseLimit->count : 0;
}

int IAPBundleConfig::GetPurchaseLimitCount() const {
  return m_purchaseLimit ? m_purchaseLimit->GetPurchaseCounter() : 0;
}

std::shared_ptr<StartEndPrerequisite> IAPBundleConfig::GetValidStartEndPrerequisite() {
  return PurchasableItemConfigHelper::FindOpenWindow(GetPrerequisites());
}

int64_t IAPBundleConfig::GetEndPeriodTimestamp() {
  return PurchasableItemConfigHelper::FindEndOfSale(GetPrerequisites());
}
