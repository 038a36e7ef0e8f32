/*
 * Shows the current video offer as a button and leads the player from the click through a confirm
 * dialog to the video and the message about the reward. AdHocVideoRewardManager holds the offer
 * and its clocks; the button keeps the entry it last heard of and replaces it when the status
 * event fires. A click starts the offer's time, the open dialog keeps its text up to date, and
 * accepting hands the kept entry to the manager, which answers through two static callbacks.
 */
#include "services/ads/AdHocVideoRewardFeatureButton.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "services/ads/AdHocVideoRewardManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(AdHocVideoRewardFeatureButton)

namespace {

AdHocVideoRewardManager& Offers() {
  return AdHocVideoRewardManager::instance();
}

std::string DescribeOffer() {
  const auto& texts = LocalizationManager::instance();
  return texts.GetPrefixedText("ConfirmMessage_", "AdHocVideoReward",
                               {{"reward", Offers().GetLocalizedAdVideoReward()},
                                {"time", texts.FormatTime(Offers().GetRemainingOfferTime())}});
}

}  // namespace

void AdHocVideoRewardFeatureButton::OnCreate() {
  AdHocVideoRewardManager::onActiveAdHocRewardStatusChange.Add(
      *this, &AdHocVideoRewardFeatureButton::OnActiveAdHocRewardStatusChange);
  m_lastFidgetTime = Clock::GameTime();
}

void AdHocVideoRewardFeatureButton::OnStart() {
  BaseFeatureButton::OnStart();
  // The event tells only of changes, so an offer that already stands is fetched once by hand.
  OnActiveAdHocRewardStatusChange();
}

void AdHocVideoRewardFeatureButton::OnActiveAdHocRewardStatusChange() {
  m_activeLootOdds = Offers().GetActiveLootOdds();
  Refresh();
}

bool AdHocVideoRewardFeatureButton::IsVisible() const {
  return Offers().HasActiveLootOdds();
}

void AdHocVideoRewardFeatureButton::Refresh() {
  BaseFeatureButton::Refresh();
  if (!timerText) return;
  // The time runs only from the first look at the offer. Before that there is no countdown to
  // show, and no fidget either, since that call comes last.
  const bool isRunning = Offers().GetAdHocVideRewardOfferViewed();
  timerText->Owner().SetActive(isRunning);
  if (!isRunning) return;
  const int64_t secondsLeft = Offers().GetRemainingOfferTime();
  // The remaining time can reach zero or less before the manager's next update ends the offer, so
  // the text is emptied instead.
  timerText->SetText(secondsLeft < 1 ? "" : LocalizationManager::instance().FormatTime(secondsLeft, 1));
  FidgetNowAndThen();
}

void AdHocVideoRewardFeatureButton::FidgetNowAndThen() {
  if (!fidgetAnimator || !IsActive()) return;
  // With a delay of 30 and the last fidget at game time 100, the next one comes at 130 or later.
  // Without a config the manager gives the largest float as the delay, so the button keeps still.
  if (Clock::GameTime() - m_lastFidgetTime < Offers().GetFeatureButtonFidgetDelayTime()) return;
  fidgetAnimator->SetTrigger("Fidget");
  m_lastFidgetTime = Clock::GameTime();
}

// --- watching

void AdHocVideoRewardFeatureButton::OnFeatureButtonClick() {
  // Has to come before DescribeOffer, which would otherwise show a time counted from the start of
  // an earlier offer. On later clicks it changes nothing, so opening the dialog again does not
  // prolong the offer.
  Offers().StartOfferTimeReward();
  NarratorConfirmDialog::Options options;
  options.messageText = DescribeOffer();
  options.acceptButtonText = LocalizationManager::instance().GetText("WatchNow");
  options.acceptButtonIconSprite = SpriteManager::instance().LoadPrefixedSprite("", "AdIcon");
  options.acceptButtonCallback = Bound(*this, [this] { OnConfirmAdHocVideRewardWatch(); });
  options.updateInterval = 1;
  options.updateCallback = Bound(*this, [this](ConfirmDialog& dialog) { OnUpdateAdHocVideoReward(dialog); });
  DialogHelper::DisplayNarratorConfirmDialog(std::move(options), /*hideCurrentDialog=*/true);
  // The player has just been here, so the next fidget is a full delay away.
  m_lastFidgetTime = Clock::GameTime();
}

void AdHocVideoRewardFeatureButton::OnUpdateAdHocVideoReward(ConfirmDialog& confirmDialog) {
  // The entry turns null through the status event when the manager ends the offer; the time covers
  // the moments before that update.
  if (!m_activeLootOdds || Offers().GetRemainingOfferTime() < 1)
    confirmDialog.Close(false);
  else
    confirmDialog.messageText->SetText(DescribeOffer());
}

void AdHocVideoRewardFeatureButton::OnConfirmAdHocVideRewardWatch() {
  if (!m_activeLootOdds) return OnAdHocRewardVideoFailed("Expired");
  // Both callbacks are static and hold no button, so they do not depend on it still being there
  // when the video ends. If the manager returns false, the failure is reported from here.
  if (!Offers().TryWatchAdHocVideForReward(m_activeLootOdds, OnVideoRewardGrantSuccess,
                                           OnAdHocRewardVideoFailed))
    OnAdHocRewardVideoFailed("NoAds");
}

void AdHocVideoRewardFeatureButton::OnVideoRewardGrantSuccess(const Rewards& appliedRewards) {
  if (!ViewManager::MayTakeTime()) return;  // it has come late, and is in the save
  std::string lines;
  for (const auto& reward : RewardHelper::CombineRewards(appliedRewards))
    lines = Quorvane::StringUtil::AppendWithCustomSeparator(std::move(lines), reward->Localize(1), "\n");

  const auto& texts = LocalizationManager::instance();
  NarratorConfirmDialog::Options options;
  options.messageText =
      texts.GetPrefixedText("ConfirmMessage_", "AdHocVideReward_RewardGrant", {{"rewards", lines}});
  options.acceptButtonText = texts.GetText("Ok");
  options.narratorOptions = CommonNarrator::DEFAULT_HAPPY;
  DialogHelper::DisplayNarratorAlertDialog(std::move(options), /*hideCurrentDialog=*/false);
}

// The reason is the end of a text key, as in "AdHocVideoRewardFailed_NoAds". "Expired" and "NoAds"
// come from this button and "RewardGrant" from the manager; a new reason needs a text of its own.
void AdHocVideoRewardFeatureButton::OnAdHocRewardVideoFailed(const std::string& reason) {
  DialogHelper::DisplayNarratorAlertDialog(
      LocalizationManager::instance().GetPrefixedText("AlertMessage_", "AdHocVideoRewardFailed_" + reason),
      CommonNarrator::DEFAULT_SAD, /*onAccept=*/{}, /*hideCurrentDialog=*/false);
}
