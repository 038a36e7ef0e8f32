// How the shop sells each kind of item, and what it says when the player can't pay.
#include <climits>

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/costs/ResourceCost.h"
#include "economy/resources/ResourceManager.h"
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
#include "shop/views/ShopHomeScreenPanel.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/HomeScreen.h"
#include "ui/narrator/CommonNarrator.h"

using Quorvane::EconomyAnalyticsEvent;

namespace {

constexpr const char* COLLECT_PREFIX = "ShopItemCollect_";  // of a counter and of a timer
constexpr const char* PURCHASE_PREFIX = "ShopItemPurchase_";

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

Rewards ApplyShopItemRewards(const ShopItemConfig& item) {
  Rewards applied = RewardHelper::ApplyRewards(item.rewards, 1, /*displayMessages=*/true);
  PurchasableItemConfigHelper::TryIncrementPurchaseCounters(item);
  return applied;
}

}  // namespace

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

bool ShopManager::CanPurchaseShopItem(const Item& item) const {
  if (!item || (item->purchaseType == ShopItemPurchaseType::Resource && !item->CheckResourceCost()))
    return false;
  return RewardHelper::WithinRewardLimits(item->GetRewards());
}

void ShopManager::Conclude(const Order& order, EconomyAnalyticsEvent& row) {
  SessionManager::instance().SaveUserImmediately();
  Quorvane::AnalyticsHelper::TrackEvent(row);
  Announce(order);
}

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
  if (item.period < 1) return INT_MAX;
  const int64_t collected = UserManager::instance().GetTimer(COLLECT_PREFIX + item.name);
  return TimeHelper::GetTimeRemainingUntilEvent(collected + item.period);
}

void ShopManager::CollectPeriodically(const Order& order) {
  if (GetCollectPeriodicallyTimeRemaining(*order.item) > 0) return;

  auto row = BeginRow("CollectShopItem", order.context);
  row.AddRewards(ApplyShopItemRewards(*order.item));
  const std::string key = COLLECT_PREFIX + order.item->name;
  UserManager::instance().IncrementCounter(key);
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

  purchaseStartEvent(order.item);
  IAPManager::instance().Purchase(order.item->iapBundleName, order.context,
                                  [order](const IAPPurchase& purchase) {
                                    if (purchase.succeeded) Announce(order);
                                  });
}

// --- for a resource

void ShopManager::PurchaseWithResource(const Order& order) {
  purchaseStartEvent(order.item);

  const ShopItemConfig& item = *order.item;
  NarratorConfirmDialog::Options options;
  options.acceptButtonText = item.LocalizeResourceCostAmount();
  options.messageText = LocalizationManager::instance().GetText(
      "ConfirmMessage_PurchaseWithResource", {{"shopItemName", item.LocalizeName()},
                                              {"resourceName", item.LocalizeResourceCostName()},
                                              {"resourceCost", options.acceptButtonText},
                                              {"details", ""}});
  options.acceptButtonBackgroundSprite = SpriteManager::instance().LoadSprite("ButtonOrange");
  options.acceptButtonIconSprite = item.GetResourceCostIcon();
  options.acceptButtonCallback = Bound(*this, [this, order] { OnPurchaseWithResourceConfirm(order); });
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  DialogHelper::DisplayNarratorConfirmDialog(std::move(options), /*hideCurrentDialog=*/true);
}

void ShopManager::OnPurchaseWithResourceConfirm(const Order& order) {
  ShopItemConfig& item = *order.item;
  if (!item.CheckResourceCost()) {
    CancelRebuy();
    return DisplayNotEnoughResources(order.item,
                                     Quorvane::AnalyticsHelper::GetOriginFromContext(order.context));
  }

  auto row = BeginRow("PurchaseShopItem", order.context);
  const bool canRebuy = item.canRebuy && PurchasableItemConfigHelper::CanRepurchasePurchaseItem(item);
  m_shopItemToRebuy = canRebuy ? order.item : nullptr;
  row.AddCost(item.TryDeductResourceCost(/*skipCheck=*/true));
  row.AddRewards(ApplyShopItemRewards(item));
  UserManager::instance().IncrementCounter(PURCHASE_PREFIX + item.name);
  Conclude(order, row);
}

void ShopManager::CancelRebuy() {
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

void ShopManager::DisplayNotEnoughResources(const Item& item, const std::string& origin) {
  if (!item || item->purchaseType != ShopItemPurchaseType::Resource || !item->resourceCost)
    return Log::Warning("Invalid item", this);
  DisplayNotEnoughResources(*item->resourceCost, origin, item->name);
}

void ShopManager::DisplayNotEnoughResources(const ResourceCost& resourceCost, const std::string& origin,
                                            const std::string& content) {
  const std::string& resourceName = resourceCost.resourceName;
  const bool isSold = Sells(resourceName);

  NarratorConfirmDialog::Options options;
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  options.messageText = LocalizationManager::instance().GetPrefixedText(
      isSold ? "ConfirmMessage_" : "AlertMessage_", "NotEnoughResource",
      {{"resourceIcon", ResourceManager::instance().LocalizeResourceIcon(resourceName)},
       {"resourceName", resourceCost.LocalizeName()},
       {"resourceCost", resourceCost.LocalizeAmount(1)}});
  if (isSold) {
    options.acceptButtonCallback = Bound(*this, [=, this] { GoShoppingFor(resourceName, origin); });
    DialogHelper::DisplayNarratorConfirmDialog(std::move(options), /*hideCurrentDialog=*/true);
  } else {
    DialogHelper::DisplayNarratorAlertDialog(std::move(options), /*hideCurrentDialog=*/false);
  }
  Quorvane::AnalyticsHelper::TrackNavActionEvent(origin, "NotEnoughResourcesDialog", "", "impression",
                                                 content);
}

bool ShopManager::Sells(const std::string& resourceName) const {
  return m_config && Contains(m_config->categories, resourceName);
}

void ShopManager::GoShoppingFor(const std::string& resourceName, const std::string& origin) const {
  if (HomeScreen* home = HomeScreen::GetActive()) {
    home->ShowPanel(&TypeOf<ShopHomeScreenPanel>(), /*animate=*/true);
    if (auto* page = home->GetPanel<ShopHomeScreenPanel>()) page->ScrollToCategory(resourceName);
  } else if (Sells(resourceName)) {
    DialogHelper::DisplayShopDialog({resourceName}, origin, /*hideCurrentDialog=*/true,
                                    /*closeAfterSuccessfulPurchase=*/true);
  } else {
    Log::Warning(
        "Cannot display ShopDialog, " + resourceName + " is not configured as a category for the ShopDialog.",
        this);
  }
}
