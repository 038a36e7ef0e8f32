/*
 * Asks the player to confirm paying for another go at a day: it fills a dialog with the price and
 * hands an acceptance on to OnReplayDayConfirmation.
 */
#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/costs/ICost.h"
#include "foundation/time/TimeHelper.h"
#include "modes/daily/DailyChallengeManager.h"
#include "ui/dialogs/DialogHelper.h"

void DailyChallengeManager::DisplayReplayDayConfirmationDialog(DateTime date) {
  const auto cost = GetReplayCost();
  if (!cost) return Log::Warning("Cannot confirm replay day; replayCost is null.", this);

  NarratorConfirmDialog::Options options;
  options.messageText = LocalizationManager::instance().GetPrefixedText("ConfirmMessage_", REPLAY_DAY);
  options.acceptButtonBackgroundSprite = SpriteManager::instance().LoadSprite("ButtonOrange");
  options.acceptButtonPurpose = LocalizationManager::instance().GetText("DailyChallenge_PlayAgain");
  options.acceptButtonText = cost->LocalizeAmount(1);
  options.acceptButtonIconSprite = cost->GetIcon();
  // Who answers after midnight would pay for a day that can't be played any more.
  options.acceptButtonCallback = Bound(*this, [this, date, askedOn = TimeHelper::GetStudioDateTime().Date()] {
    // The captured askedOn keeps the day on which the dialog was built, while this call reads the
    // clock on acceptance: asked at 23:59 and accepted at 00:01, the dates differ and the answer
    // is dropped.
    if (TimeHelper::GetStudioDateTime().Date() == askedOn) OnReplayDayConfirmation(date);
  });
  DialogHelper::DisplayNarratorConfirmDialog(std::move(options), /*hideCurrentDialog=*/true);
}
