/*
 * Draws one shop item and handles its purchase. Populate fills in what stays the same, such as
 * pictures, texts and rewards, and ends with Refresh, which can be called again for what changes:
 * price, timer, limits, gift badge and whether the cell shows at all. A tap on the buy button
 * tells the start listener, hands the purchase to ShopManager and comes back through
 * OnPurchaseComplete to the celebration. The parts of the template are optional, so they are
 * checked for null before use.
 */
#include "shop/views/ShopItemCell.h"

#include "content/animation/ParticleSystemGroup.h"
#include "content/assets/SpriteManager.h"
#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "content/texts/OwnText.h"
#include "economy/conditions/time/TimerPrerequisite.h"
#include "economy/costs/ResourceCost.h"
#include "economy/display/RewardCell.h"
#include "engine/core/Describe.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/startup/GameManager.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "rewards/RewardFlights.h"
#include "save/analytics/AnalyticsHelper.h"
#include "shop/core/IAPManager.h"
#include "shop/core/PurchasableItemConfigHelper.h"
#include "shop/core/ShopManager.h"
#include "shop/views/ShopItemInfoDialog.h"
#include "ui/cells/IconizedListCell.h"
#include "ui/cells/IconizedListHelper.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/features/Badge.h"
#include "ui/features/BadgeHelper.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ScaleTween.h"

REGISTER_TYPE(ShopItemCell)

using enum ShopItemPurchaseType;

namespace {

std::string FormatDuration(int64_t seconds) {
  return LocalizationManager::instance().FormatTime(seconds, /*numSignificantUnits=*/2);
}

/// The countdown begins when the player can first see it.
std::string RunCountdown(const TimerPrerequisite& countdown) {
  auto& shop = ShopManager::instance();
  // A stored 0 means that the countdown has not begun. Server time is written once as its start,
  // and not before the game is ready; later calls find the stored value and leave it alone.
  if (shop.GetShopItemCountdownTimer(countdown.key) == 0 && GameManager::IsReady())
    shop.SetShopItemCountdownTimer(countdown.key, TimeManager::instance().GetServerTime());
  return shop.GetShopItemCountdownTimer(countdown.key) < 1 ? ""
                                                           : FormatDuration(countdown.GetSecondsRemaining());
}

/// Until the refill, else the end of the countdown, else the end of the sale. None when there is no timer.
std::optional<std::string> GetTimerText(ShopItemConfig& item) {
  // An item that refills but has nothing to wait for gives 0 seconds here and falls through to the
  // countdown or the end of the sale.
  if (item.GetPurchaseCountRefillLimit() > 0)
    if (const int64_t seconds = PurchasableItemConfigHelper::GetTimeRemainingUntilRefill(item); seconds > 0)
      return FormatDuration(seconds);
  // A countdown settles the matter: the end of the sale is not looked at, even if the item has
  // one.
  if (const auto countdown = item.GetCountdownTimerPrerequisite()) return RunCountdown(*countdown);
  // A timestamp below 1 stands for a sale without an end.
  if (const int64_t end = item.GetEndPeriodTimestamp(); end >= 1)
    return FormatDuration(TimeHelper::GetTimeRemainingUntilEvent(end));
  return std::nullopt;
}

}  // namespace

std::string ShopItemCellData::GetId() const {
  return shopItemConfig ? shopItemConfig->name : "";
}

// --- what stays

void ShopItemCell::Populate(std::shared_ptr<CellData> cellData) {
  // The argument is moved away here, so the item is read back through shopItemConfig() from now
  // on.
  BaseCell::Populate(std::move(cellData));
  const auto item = shopItemConfig();
  if (!item) return;

  PopulateCost(item->resourceCost);
  PopulatePictures(*item);
  PopulateTexts(*item);
  PopulateRewards(*item);
  PopulateInfoCells(*item);
  RefreshCostText();
  PopulateCostIcon(*item);
  // This comes last because it also decides whether the filled cell is shown.
  Refresh();
}

void ShopItemCell::PopulatePictures(const ShopItemConfig& item) {
  if (backgroundImage) {
    const auto background = item.LoadBackground();
    if (background) backgroundImage->SetSprite(background);
    // Without a background of its own the item hides the image, so no sprite from the template or
    // an earlier item shows.
    SetActive(backgroundImage, bool(background));
  }
  if (!icon) return;
  icon->SetSprite(item.LoadIcon());
  // An empty rectangle means that the item asks for no special place, and the icon stays where the
  // template puts it.
  if (!data->resizeIcon || item.iconRect == Rect()) return;
  icon->Place().SetAnchoredPosition({item.iconRect.x, item.iconRect.y});
  icon->Place().SetSize(item.iconRect.Size());
}

void ShopItemCell::PopulateTexts(const ShopItemConfig& item) {
  if (nameText) nameText->SetText(item.LocalizeName());
  if (descriptionText) descriptionText->SetText(item.LocalizeDescription());
  if (badgeText && item.HasBadge()) badgeText->SetText(item.LocalizeBadge());
  if (badgeImage) SetActive(badgeImage, item.HasBadge());
  if (infoButton) SetActive(infoButton, item.HasInfo());
}

void ShopItemCell::PopulateRewards(ShopItemConfig& item) {
  const Rewards& rewards = item.GetRewards();
  if (rewards.empty()) return;
  if (rewardCell) rewardCell->Populate(rewards.front());
  // The layout gets what the single cell does not show. Of three rewards it takes the last two
  // when there is a rewardCell, and all three when there is none.
  if (rewardCellLayout)
    rewardCellLayout->PopulateCells({rewards.begin() + (rewardCell ? 1 : 0), rewards.end()});
}

void ShopItemCell::PopulateInfoCells(ShopItemConfig& item) {
  // Items without info rows leave the cells as the template has them, unless they are sold for
  // money: those list their rewards instead.
  if (infoCells.empty() || (!item.cellInfos && item.purchaseType != IAP)) return;
  const auto rows = item.cellInfos && !item.cellInfos->empty()
                        ? IconizedListHelper::GetCellDatas(*item.cellInfos)
                        : IconizedListHelper::GetCellDatas(item.GetRewards());
  // The shorter list sets the end. Five rows in three cells show the first three; two rows leave
  // the third cell untouched.
  for (size_t i = 0; i < std::min(rows.size(), infoCells.size()); ++i) {
    if (!infoCells[i]) continue;
    infoCells[i]->Populate(rows[i]);
    infoCells[i]->SetActive(true);  // so that a template can keep spare ones out of sight
  }
}

void ShopItemCell::PopulateCostIcon(const ShopItemConfig& item) {
  if (!costIcon) return;
  const bool costsWebCurrency = item.purchaseType == IAP && Quorvane::PlatformUtil::isWeb();
  if (item.purchaseType == Resource) costIcon->SetSprite(item.GetResourceCostIcon());
  if (costsWebCurrency) costIcon->SetSprite(SpriteManager::instance().LoadSprite("zorb_single"));
  // Other kinds of purchase have no currency to picture, so the icon is hidden for them.
  SetActive(costIcon, item.purchaseType == Resource || costsWebCurrency);
}

// --- what changes

void ShopItemCell::Refresh() {
  const auto item = shopItemConfig();
  const bool isOnOffer = ShopManager::instance().IsShopItemActive(item);
  // The parts are renewed only while the item is on offer. The cell is switched on after that, so
  // it does not reappear with old contents.
  if (isOnOffer) {
    RefreshBuyButton();
    RefreshCostText();  // the store may have named its prices only now
    // The mark hangs on the badge corner, or on the cell itself if there is none. A count of 0 is
    // passed on too, so that a collected gift loses its mark. OnDestroyed releases what m_badge
    // holds.
    BadgeHelper::TryRefreshBadge(badgeCorner ? badgeCorner : Owner(),
                                 ShopManager::instance().IsGiftToCollect(*item) ? 1 : 0, m_badge);
    RefreshTimer(*item);
    RefreshPurchaseLimit(*item);
  }
  SetActive(isOnOffer);
}

/// Whether the player can pay is found out after the confirmation, where the way to more gems is offered.
void ShopItemCell::RefreshBuyButton() {
  const auto item = shopItemConfig();
  const bool canBeBought = item && ShopManager::instance().IsWithinLimits(*item);
  if (buyButton) buyButton->SetInteractable(canBeBought);
  if (backgroundButton) backgroundButton->SetInteractable(canBeBought);
}

void ShopItemCell::RefreshCostText() {
  const auto item = shopItemConfig();
  if (!item || !costText) return;
  costText->SetText(LocalizePrice(*item));
  SetActive(costText, true);
}

std::string ShopItemCell::LocalizePrice(const ShopItemConfig& item) const {
  const auto& texts = LocalizationManager::instance();
  const ShopItemPurchaseType type = item.purchaseType;
  if (type == IAP) return IAPManager::instance().GetFormattedProductPrice(item.iapBundleName);
  // This has to precede the check for a missing cost, or an ability group without one would be
  // labelled as free.
  if (type == AbilityGroup) return texts.GetText("Buy");
  // A resource item without a cost is free as well, so LocalizeCostAmount is not reached without
  // one.
  if (type == CollectPeriodically || type == Free || type == OfferWall || !cost) return texts.GetText("Free");
  return type == Resource ? LocalizeCostAmount() : "";
}

void ShopItemCell::RefreshTimer(ShopItemConfig& item) {
  if (!timerPanel || !timerText) return;

  std::optional<std::string> text;
  // The wait for the next collection goes first. Once less than a second is left, the text stays
  // unset and the general timers get their turn.
  if (item.purchaseType == CollectPeriodically) {
    const int64_t seconds = ShopManager::instance().GetCollectPeriodicallyTimeRemaining(item);
    if (seconds >= 1) text = FormatDuration(seconds);
  }
  if (!text) text = GetTimerText(item);
  timerText->SetText(text.value_or(""));
  timerPanel->SetActive(text.has_value());
}

void ShopItemCell::RefreshPurchaseLimit(const ShopItemConfig& item) {
  if (!purchaseLimitText) return;
  const bool refills = item.GetPurchaseCountRefillLimit() > 0;
  // A refill limit takes precedence over the total limit, and the count below must come from the
  // same source. With a refill limit of 3 and a total limit of 10, the label shows 3 and the
  // purchases since the refill.
  const int limit = refills ? item.GetPurchaseCountRefillLimit() : item.GetPurchaseLimit();
  // A limit below 1 means there is none to show.
  SetActive(purchaseLimitText, limit >= 1);
  if (limit < 1) return;

  const int count =
      refills ? PurchasableItemConfigHelper::GetPurchaseRefillCounter(item) : item.GetPurchaseLimitCount();
  purchaseLimitText->SetText(OwnText(*this, refills ? "RefillLimit" : "PurchaseLimit",
                                     {{"limit", std::to_string(limit)}, {"count", std::to_string(count)}}));
}

void ShopItemCell::OnDestroyed() {
  // The badge was obtained through BadgeHelper in Refresh and is given back here.
  BadgeHelper::ReleaseBadge(m_badge);
}

// --- taps

void ShopItemCell::OnBuyButtonClick() {
  if (!data) return;
  // A purchase may close the dialog around this cell, long before it ends.
  const auto self = std::static_pointer_cast<ShopItemCell>(shared_from_this());
  // The listener runs before the purchase begins, and it may close the dialog that holds this
  // cell, as ShopInterstitialDialog does.
  if (data->purchaseStartListener) data->purchaseStartListener(*this);
  // The callback holds the shared pointer and not just this, so the cell still exists when the
  // purchase completes.
  ShopManager::instance().PurchaseShopItem(data->shopItemConfig, data->context,
                                           [self](const auto& item) { self->OnPurchaseComplete(*item); });
  if (data->shopItemConfig) TrackClick("BuyButton");
}

void ShopItemCell::OnPurchaseComplete(ShopItemConfig& item) {
  // The event is sent here and not in Celebrate, because the info dialog's listener also calls
  // Celebrate for a purchase that was made there.
  ShopManager::SendShopItemPurchasedPlayerEvent(item);
  Celebrate();
}

void ShopItemCell::Celebrate() {
  // The listener comes before the check for the tween, so it hears of the purchase even if the
  // template has nothing to celebrate with. Without a tween there is no sound, no particles and no
  // flight of rewards.
  if (data && data->purchaseCompleteListener) data->purchaseCompleteListener(*this);
  if (!cheerTween) return;
  AudioManager::instance().PlayEffect("Purchase_Upgrade");
  cheerTween->StartTween();
  if (cheerParticles) cheerParticles->Play();
  // What was bought for money is shown in a window of its own. The shop of a level covers the counters.
  const auto item = shopItemConfig();
  if (item && item->purchaseType != IAP && !GetComponentInAncestors<BaseDialog>())
    RewardFlights::Launch(item->GetRewards(), cheerTween->Owner());
}

void ShopItemCell::OnInfoClick() {
  const auto item = shopItemConfig();
  if (!item) return;

  // With at most one reward a plain message is enough; two or more open the larger dialog. If that
  // cannot be stacked, the tap is still tracked.
  if (item->GetRewards().size() <= 1)
    DialogHelper::DisplayAlertDialog(item->LocalizeName(), item->LocalizeInfo(), nullptr);
  else if (auto* dialog =
               ViewManager::instance().StackDialog<ShopItemInfoDialog>(/*hideCurrentDialog=*/true)) {
    dialog->Populate(item, data->context);
    // A purchase made in the info dialog is celebrated on this cell too.
    dialog->SetPurchaseCompleteListener(Bound(*this, [this](ShopItemCell&) { Celebrate(); }));
  }
  TrackClick("InfoButton");
}

void ShopItemCell::TrackClick(const char* buttonName) const {
  using namespace Quorvane::AnalyticsHelper;
  // The data must be present here. Both callers make sure of it, one by checking data and the
  // other by way of the item.
  TrackNavActionEvent(GetOriginFromContext(data->context), ClassName(*this), buttonName, "clicked", GetId());
}
