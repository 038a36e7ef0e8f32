/*
 * Shows the two dialogs around a reward video: the offer, whose accept button goes on to
 * TryDisplayRewardVideo, and the alert that follows when no video can be started. The offer also
 * keeps the player's timer of declined offers, which is set before the dialog opens.
 */
#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "foundation/time/TimeManager.h"
#include "save/user/UserManager.h"
#include "services/ads/RewardVideoManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

void RewardVideoManager::OfferRewardVideo(const std::string& rewardVideoName, const std::string& message) {
  // It counts as declined until it is accepted, since the dialog can be left in many ways.
  const std::string timer = DECLINED_PREFIX + rewardVideoName;
  UserManager::instance().SetTimer(timer, TimeManager::instance().GetServerTime());

  NarratorConfirmDialog::Options options;
  options.messageText = message;
  options.acceptButtonText = LocalizationManager::instance().GetText("WatchNow");
  options.acceptButtonIconSprite = SpriteManager::instance().LoadPrefixedSprite("", "AdIcon");
  // Name and timer key are captured by value, since the button is pressed after this call and its
  // references are gone.
  options.acceptButtonCallback = Bound(*this, [=, this] {
    // Reset before the video is tried, so an accepted offer doesn't count as declined even when no
    // video comes.
    UserManager::instance().SetTimer(timer, 0);
    if (!TryDisplayRewardVideo(rewardVideoName)) DisplayNoAdsAlert();
  });
  DialogHelper::DisplayNarratorAcceptDialog(std::move(options), /*hideCurrentDialog=*/false);
}

void RewardVideoManager::DisplayNoAdsAlert() {
  if (!ViewManager::MayTakeTime()) return;  // the player has gone on meanwhile
  DialogHelper::DisplayNarratorAlertDialog(
      LocalizationManager::instance().GetPrefixedText("AlertMessage_", "AdHocVideoRewardFailed_NoAds"),
      CommonNarrator::DEFAULT_SAD, /*onAccept=*/{}, /*hideCurrentDialog=*/false);
}
