/*
 * Shows the current offer of a channel as a button, counts down the time it has left and starts
 * its purchase. Populate looks up the channel and takes its offer if the conditions and duration
 * allow. Refresh drops an offer that has run out and hides the button, so showing it takes a call
 * to TryAnimateIn. The timer, the interstitial test and the click all depend on m_offer, which a
 * click empties.
 */
#include "shop/views/ShopChannelItemButton.h"

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/conditions/features/ShopItemActivePrerequisite.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/util/EnumUtil.h"
#include "save/analytics/AnalyticsHelper.h"
#include "shop/core/ShopChannelConfig.h"
#include "shop/core/ShopManager.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(ShopChannelItemButton)

// --- its offer

void ShopChannelItemButton::Populate() {
  if (shopChannelName.empty())
    Log::Warning("Cannot populate shop channel item button; shop channel name is null or empty.", this);
  else
    m_channel = ShopManager::instance().GetShopChannelConfig(shopChannelName);
  if (!m_channel) return;

  TakeCurrentOffer();
  Refresh();
}

// An offer that is refused leaves the earlier m_offer in place; the Refresh that follows drops
// that one if it is no longer current.
void ShopChannelItemButton::TakeCurrentOffer() {
  const auto& shop = ShopManager::instance();
  const auto offer = m_channel->GetShopChannelItemConfig(shop.GetChannelSeenTag(m_channel->name));
  if (!offer ||
      !PrerequisiteHelper::CheckPrerequisites(offer->prereqs, {typeid(ShopItemActivePrerequisite)}) ||
      !shop.CheckCurrentChannelItemAndDuration(offer.get()))
    return;

  m_offer = offer;
  if (iconImage) iconImage->SetSprite(offer->LoadIcon());
  if (nameText) nameText->SetText(offer->LocalizeName());
}

void ShopChannelItemButton::Refresh() {
  if (!m_channel) return;
  if (m_offer && !ShopManager::instance().CheckCurrentChannelItemAndDuration(m_offer.get())) m_offer.reset();
  TryAnimateOut();
}

bool ShopChannelItemButton::TryShowInterstitial() const {
  // A channel without interstitialPrereqs never qualifies: their absence isn't read as having no
  // conditions.
  if (!m_offer || !m_channel || !m_channel->interstitialPrereqs ||
      !PrerequisiteHelper::CheckPrerequisites(*m_channel->interstitialPrereqs))
    return false;
  const auto item = m_offer->GetShopItemConfig();
  return item && !item->confirmInfos.empty() &&
         (item->purchaseType == ShopItemPurchaseType::IAP ||
          item->purchaseType == ShopItemPurchaseType::Resource);
}

// --- coming and going

bool ShopChannelItemButton::TryAnimateIn() {
  // The exchange sets the flag and tells whether it was set already, so repeated calls don't fire
  // the trigger again.
  if (std::exchange(m_shown, true)) return false;
  Trigger(ANIMATE_IN_TRIGGER_NAME);
  RefreshTimer();
  return false;
}

bool ShopChannelItemButton::TryAnimateOut() {
  if (!std::exchange(m_shown, false)) return false;
  Trigger(ANIMATE_OUT_TRIGGER_NAME);
  SetTimerState(TimerState::Default);
  return false;
}

void ShopChannelItemButton::Trigger(const char* name) {
  if (!contentAnimator) return;
  // Both triggers are reset first, so an earlier request that hasn't played yet can't compete with
  // the new one.
  contentAnimator->ResetTrigger(ANIMATE_IN_TRIGGER_NAME);
  contentAnimator->ResetTrigger(ANIMATE_OUT_TRIGGER_NAME);
  contentAnimator->SetTrigger(name);
}

bool ShopChannelItemButton::IsHidden() const {
  // m_shown turns false as soon as the exit begins, so the animator must also have reached its
  // hidden state. Without an animator this is false.
  return !m_shown && contentAnimator && contentAnimator->CurrentState() == HIDDEN_STATE_NAME;
}

void ShopChannelItemButton::OnDialogGridIndexChanged(int) {
  if (m_offer) TryAnimateOut();
}

// --- the countdown

void ShopChannelItemButton::RefreshTimer() {
  if (!m_offer) return SetTimerState(TimerState::Default);
  if (!timerText) return;

  // The time runs from when the player saw the offer: seen at 1000 with a duration of 3600, it
  // ends at 4600.
  const int64_t end = ShopManager::instance().GetChannelItemSeenTimer(m_offer->name) + m_offer->duration;
  const int64_t seconds = TimeHelper::GetTimeRemainingUntilEvent(end);
  timerText->SetText(LocalizationManager::instance().FormatTime(seconds, /*numSignificantUnits=*/2));

  const auto isWithin = [seconds](int threshold) { return threshold > 0 && seconds <= threshold; };
  // A threshold of 0 or less is off. Imminent is tested first, because a time may be within both:
  // with thresholds of 60 and 300, 45 gives Imminent and 200 gives Expectant.
  if (isWithin(m_channel->imminentThreshold))
    SetTimerState(TimerState::Imminent);
  else
    SetTimerState(isWithin(m_channel->expectantThreshold) ? TimerState::Expectant : TimerState::Default);
}

void ShopChannelItemButton::SetTimerState(TimerState state) {
  // Repeating a state doesn't restart its animation. Starting from None lets the first Default
  // count as a change and play.
  if (std::exchange(m_timerState, state) == state || !timerAnimator) return;

  const std::string name = EnumUtil::GetName(state == TimerState::None ? TimerState::Default : state);
  if (timerAnimator->HasState(0, Animator::Hash(name)))
    timerAnimator->Play(name);
  else
    Log::Warning("Cannot play timer animation; Animator does not have state " + name + '.', this);
}

// --- buying

void ShopChannelItemButton::OnClick() {
  if (!m_offer || !ViewManager::exists() || ViewManager::instance().activeDialog()) return;

  // Emptied before the purchase starts, so a second click finds nothing to buy. The local pointer
  // keeps the offer alive for the tracking below.
  const auto offer = std::exchange(m_offer, nullptr);
  const auto item = offer->GetShopItemConfig();
  if (!item) return;
  ShopManager::instance().PurchaseShopItem(
      item, {{"origin", ClassName(*this)}, {"shopChannelName", shopChannelName}},
      [button = Ref(*this)](const auto& bought) { OnPurchaseComplete(button, *bought); });
  Quorvane::AnalyticsHelper::TrackNavActionEvent("", ClassName(*this), shopChannelName, "clicked",
                                                 offer->name);
}

void ShopChannelItemButton::OnPurchaseComplete(const Ref<ShopChannelItemButton>& button,
                                               ShopItemConfig& item) {
  AudioManager::instance().PlayEffect("Purchase_Upgrade");
  ShopManager::SendShopItemPurchasedPlayerEvent(item);
  // The sound and the player event belong to the purchase and happen without the button; only the
  // rest needs it.
  if (!button) return;
  // Populate may have taken an offer again while the purchase was under way.
  button->m_offer.reset();
  button->Refresh();
}
