// How the shop sells each kind of item.
#include <algorithm>
#include <climits>

#include "economy/rewards/RewardHelper.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/EnumUtil.h"
#include "foundation/util/Lists.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "services/ads/OfferWallManager.h"
#include "shop/core/IAPManager.h"
#include "shop/core/PurchasableItemConfigHelper.h"
#include "shop/core/ShopConfig.h"
#include "shop/core/ShopManager.h"

using Quorvane::EconomyAnalyticsEvent;

namespace {

constexpr const char* COLLECT_PREFIX = "ShopItemCollect_";  // of a counter and of a timer
constexpr const char* PURCHASE_PREFIX = "ShopItemPurchase_";
constexpr const char* PURCHASE_INDEX_PREFIX = "ShopItemPurchaseIndex_";

// Overwrites the keys that describe the item, so a shopItemName passed in by a caller can't
// disagree with the item being bought. A statType from the caller survives only when the item has
// none.
ValueMap SanitizeContext(ValueMap context, const ShopItemConfig& item) {
  context["shopItemName"] = item.name;
  if (!item.statType.empty()) context["statType"] = item.statType;
  return context;
}

EconomyAnalyticsEvent BeginRow(const char* type, const ValueMap& context) {
  EconomyAnalyticsEvent row;
  row.type = type;
  row.context = context;
  return row;
}

// Periodic, free and resource purchases all grant their rewards through here, so none of them can
// skip the purchase counters. PurchaseIAP doesn't use it and only announces the result.
Rewards ApplyShopItemRewards(const ShopItemConfig& item) {
  Rewards applied = RewardHelper::ApplyRewards(item.rewards, 1, /*displayMessages=*/true);
  PurchasableItemConfigHelper::TryIncrementPurchaseCounters(item);
  return applied;
}

}  // namespace

// May return before the purchase is settled: a resource purchase goes on to a confirmation dialog
// and an IAP waits for the result of the store. The callback runs only from Announce, so it stays
// silent when a purchase is refused or fails, and for the offer wall.
void ShopManager::PurchaseShopItem(const Item& item, ValueMap context, ShopItemConfigDelegate callback) {
  if (!item) return Log::Warning("Cannot purchase shop item; shopItemConfig is null.", this);

  const Order order{item, SanitizeContext(std::move(context), *item), std::move(callback)};
  switch (item->purchaseType) {
    case ShopItemPurchaseType::CollectPeriodically:
      return CollectPeriodically(order);
    case ShopItemPurchaseType::Free:
      return PurchaseFree(order);
    case ShopItemPurchaseType::IAP:
      return PurchaseIAP(order);
    case ShopItemPurchaseType::OfferWall:
      OfferWallManager::instance().DisplayOfferWall("ShopDialog");
      return;
    case ShopItemPurchaseType::Resource:
      return PurchaseWithResource(order);
    default:
      Log::Warning("Unhandled purchase type " + EnumUtil::GetName(item->purchaseType), this);
  }
}

// Only a resource price is checked here. The other types depend on the reward limits alone, and
// the timer of a periodic item isn't consulted.
bool ShopManager::CanPurchaseShopItem(const Item& item) const {
  if (!item || (item->purchaseType == ShopItemPurchaseType::Resource && !item->CheckResourceCost()))
    return false;
  return RewardHelper::WithinRewardLimits(item->GetRewards());
}

// Saves first, so costs, rewards, counters and timers must be in place before this call. Listeners
// run last and find them already applied.
void ShopManager::Conclude(const Order& order, EconomyAnalyticsEvent& row) {
  SessionManager::instance().SaveUserImmediately();
  Quorvane::AnalyticsHelper::TrackEvent(row);
  Announce(order);
}

// The shared event fires before the order's own callback. PurchaseIAP comes here directly, without
// the save and the analytics row of Conclude.
void ShopManager::Announce(const Order& order) {
  purchaseCompleteEvent(order.item);
  if (order.callback) order.callback(order.item);
}

void ShopManager::SendShopItemPurchasedPlayerEvent(ShopItemConfig& item) {
  PlayFabManager::instance().WritePlayerEvent(
      "player_purchased_shop_item",
      ValueMap{{"ShopItemName", item.name}, {"ShopItemRewards", JsonUtil::ToValue(item.GetRewards())}});
}

// --- for nothing

int64_t ShopManager::GetCollectPeriodicallyTimeRemaining(const ShopItemConfig& item) const {
  // An item without a period is never due: INT_MAX counts as time remaining, so
  // CollectPeriodically returns early and IsWithinLimits gives false.
  if (item.period < 1) return INT_MAX;
  const int64_t collected = UserManager::instance().GetTimer(COLLECT_PREFIX + item.name);
  // A stored time that IsFarAhead reports makes the item due at once, instead of locking it until
  // that time plus a period.
  if (TimeHelper::IsFarAhead(collected, item.period)) return 0;
  // Collected at 1000 with a period of 600, the item is due again at 1600.
  return TimeHelper::GetTimeRemainingUntilEvent(collected + item.period);
}

// After the reward limits, a periodic item depends on its timer alone and the rest on their refill
// counter. A refill limit below 1 means no limit; with a limit of 3, counters 0 to 2 pass and 3
// fails.
bool ShopManager::IsWithinLimits(ShopItemConfig& item) const {
  if (!RewardHelper::WithinRewardLimits(item.GetRewards())) return false;
  if (item.purchaseType == ShopItemPurchaseType::CollectPeriodically)
    return GetCollectPeriodicallyTimeRemaining(item) < 1;
  const int refillLimit = item.GetPurchaseCountRefillLimit();
  return refillLimit < 1 || PurchasableItemConfigHelper::GetPurchaseRefillCounter(item) < refillLimit;
}

bool ShopManager::IsGiftToCollect(ShopItemConfig& item) const {
  const bool isFree = item.purchaseType == ShopItemPurchaseType::Free ||
                      item.purchaseType == ShopItemPurchaseType::CollectPeriodically;
  return isFree && IsWithinLimits(item);
}

void ShopManager::CollectPeriodically(const Order& order) {
  // PurchaseShopItem doesn't look at the timer, so this check is what stops a second collection
  // within the period. It ends without an event or a callback.
  if (GetCollectPeriodicallyTimeRemaining(*order.item) > 0) return;

  auto row = BeginRow("CollectShopItem", order.context);
  row.AddRewards(ApplyShopItemRewards(*order.item));
  const std::string key = COLLECT_PREFIX + order.item->name;
  UserManager::instance().IncrementCounter(key);
  // Restarts the wait, and must come before Conclude so that the save includes it.
  UserManager::instance().SetTimer(key, TimeManager::instance().GetServerTime());
  Conclude(order, row);
}

void ShopManager::PurchaseFree(const Order& order) {
  auto row = BeginRow("FreeShopItem", order.context);
  row.AddRewards(ApplyShopItemRewards(*order.item));
  UserManager::instance().IncrementCounter(PURCHASE_PREFIX + order.item->name);
  Conclude(order, row);
}

// --- for real money

void ShopManager::PurchaseIAP(const Order& order) {
  if (!CanPurchaseShopItem(order.item)) return Log::Warning("Cannot purchase IAP.", this);

  // Nothing here follows a failed purchase, so a listener can't count on a purchaseCompleteEvent
  // for each start.
  purchaseStartEvent(order.item);
  // The lambda copies the order, because the result may arrive after this method has returned.
  IAPManager::instance().Purchase(order.item->iapBundleName, order.context,
                                  [order](const IAPPurchase& purchase) {
                                    if (purchase.succeeded) Announce(order);
                                  });
}

// --- for a resource

void ShopManager::PurchaseWithResource(const Order& order) {
  // Takes no payment yet; cost and rewards wait for OnPurchaseWithResourceConfirm.
  purchaseStartEvent(order.item);
  DisplayPurchaseConfirmationDialog(order);
}

void ShopManager::OnPurchaseWithResourceConfirm(const Order& order) {
  ShopItemConfig& item = *order.item;
  // Neither the dialog route nor PurchaseNoConfirmation has checked the cost before this point,
  // and the deduction below skips its own check because of this one.
  if (!item.CheckResourceCost()) {
    CancelRebuy();
    return DisplayNotEnoughResources(order.item,
                                     Quorvane::AnalyticsHelper::GetOriginFromContext(order.context));
  }

  auto row = BeginRow("PurchaseShopItem", order.context);
  // Buying a different item ends the run of rebuys and clears the old item's discount. For the
  // same item the tier is kept.
  if (m_shopItemToRebuy != order.item) CancelRebuy();
  // Decided before ApplyShopItemRewards touches the purchase counters; asked later, the answer
  // could differ.
  const bool isLast = !CanBeRepurchased(item);
  m_shopItemToRebuy = isLast ? nullptr : order.item;
  row.AddCost(item.TryDeductResourceCost(/*skipCheck=*/true));
  row.AddRewards(ApplyShopItemRewards(item));
  UserManager::instance().IncrementCounter(PURCHASE_PREFIX + item.name);
  Conclude(order, row);
  // After the last purchase m_shopItemToRebuy is null, so CancelRebuy could no longer reach this
  // item. Its tier is cleared here instead, once the cost has been taken.
  if (isLast && item.rebuyDiscountTier() > 0) item.SetRebuyDiscountTier(0);
}

// Goes straight to the confirm step, without the dialog or purchaseStartEvent. A null item is
// ignored.
void ShopManager::PurchaseNoConfirmation(const Item& item, ValueMap context,
                                         ShopItemConfigDelegate callback) {
  if (item)
    OnPurchaseWithResourceConfirm({item, SanitizeContext(std::move(context), *item), std::move(callback)});
}

int ShopManager::GetShopItemPurchaseIndex(const std::string& itemName) const {
  return UserManager::instance().GetCounter(PURCHASE_INDEX_PREFIX + itemName);
}

void ShopManager::SetShopItemPurchaseIndex(const std::string& itemName, int index) {
  UserManager::instance().SetCounter(PURCHASE_INDEX_PREFIX + itemName, index);
}

// --- the same again

bool ShopManager::CanBeRepurchased(const ShopItemConfig& item) const {
  return item.canRebuy && PurchasableItemConfigHelper::CanRepurchasePurchaseItem(item);
}

// Each call raises the tier by one, so two calls take it from 0 to 2, until CancelRebuy or a last
// purchase sets it back to 0.
void ShopManager::PrepareForRebuy() {
  if (m_shopItemToRebuy) m_shopItemToRebuy->SetRebuyDiscountTier(m_shopItemToRebuy->rebuyDiscountTier() + 1);
}

void ShopManager::TriggerRebuy(ValueMap context, ShopItemConfigDelegate callback) {
  // Passes a copy of the pointer, since the confirm step may replace or clear m_shopItemToRebuy
  // while the purchase is still running.
  PurchaseNoConfirmation(Item(m_shopItemToRebuy), std::move(context), std::move(callback));
}

void ShopManager::CancelRebuy() {
  // The field is emptied along with the read, so a second call finds nothing to reset.
  if (const Item item = std::exchange(m_shopItemToRebuy, nullptr)) item->SetRebuyDiscountTier(0);
}

// --- countdown offers

int64_t ShopManager::GetShopItemCountdownTimer(const std::string& key) const {
  return UserManager::instance().GetTimer(key);
}

void ShopManager::SetShopItemCountdownTimer(const std::string& key, int64_t value) {
  UserManager::instance().SetTimer(key, value);
}

// --- when the player can't pay

/// Not while the store has no products.
bool ShopManager::Sells(const std::string& resourceName) const {
  // A resource counts as sold when a category bears its name and at least one item there is
  // active. m_config may be null, so it is tested first.
  return m_config && Contains(m_config->categories, resourceName) &&
         std::ranges::any_of(GetShopItemConfigsByCategory(resourceName),
                             [this](const Item& item) { return IsShopItemActive(item); });
}
