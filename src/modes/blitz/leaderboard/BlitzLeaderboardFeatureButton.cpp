/*
 * Opens the blitz leaderboard, or tells the player which level unlocks it. Whether the button is
 * visible and unlocked is asked of BlitzLeaderboardManager each time, so no state is kept here.
 * Both kinds of click are reported to analytics.
 */
#include "modes/blitz/leaderboard/BlitzLeaderboardFeatureButton.h"

#include "engine/core/Describe.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardDialog.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(BlitzLeaderboardFeatureButton)

using Quorvane::AnalyticsHelper::TrackNavActionEvent;

bool BlitzLeaderboardFeatureButton::IsVisible() const {
  return BlitzLeaderboardManager::instance().IsEnabled();
}

bool BlitzLeaderboardFeatureButton::IsUnlocked() const {
  return BlitzLeaderboardManager::instance().IsUnlocked();
}

void BlitzLeaderboardFeatureButton::OnFeatureButtonClick() {
  // The click is tracked even if no dialog comes up. The dialog starts on the periodic board.
  if (auto* dialog = ViewManager::instance().StackDialog<BlitzLeaderboardDialog>(/*hideCurrentDialog=*/true))
    dialog->Populate(/*isAllTime=*/false, ClassName(*this));
  TrackNavActionEvent("", ClassName(*this), "FeatureButton", "clicked");
}

void BlitzLeaderboardFeatureButton::OnLockButtonClick() {
  const std::string level = std::to_string(BlitzLeaderboardManager::instance().GetUnlockLevel());
  // The level is filled into the text, so a changed config needs no new wording.
  const std::string message =
      LocalizationManager::instance().GetText("AlertMessage_BlitzLeaderboardLocked", {{"level", level}});
  DialogHelper::DisplayNarratorAlertDialog(message, /*narratorOptions=*/nullptr, /*onAccept=*/{},
                                           /*hideCurrentDialog=*/false);
  TrackNavActionEvent("", ClassName(*this), "LockButton", "clicked");
}
