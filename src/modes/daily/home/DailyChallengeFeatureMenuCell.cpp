/*
 * Runs the daily challenge's entry in the mode menu: the cell that starts or replays today's
 * levels, its lock, and the badge that counts what is left. While active, cell and badge listen to
 * the manager's events. The cell remembers the day it shows and rebuilds its day panel and buttons
 * when that day is no longer today; events for the shown day refresh them in between.
 */
#include "modes/daily/home/DailyChallengeFeatureMenuCell.h"

#include "economy/costs/ICost.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/time/TimeHelper.h"
#include "modes/daily/DailyChallengeLeaderboardManager.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/daily/calendar/DailyChallengeFunnelHelper.h"
#include "modes/daily/home/DailyChallengeDatePanel.h"
#include "modes/daily/level/DailyChallengeLevelScreen.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(DailyChallengeFeatureMenuCell)
REGISTER_TYPE(DailyChallengeFeatureMenuCellLockPanel)
REGISTER_TYPE(DailyChallengeFeatureBadge)

static DateTime Today() {
  // Cut to the date, two readings on the same day compare equal.
  return TimeHelper::GetStudioDateTime().Date();
}

// --- the cell

void DailyChallengeFeatureMenuCell::OnActivated() {
  for (auto* event :
       {&DailyChallengeManager::progressModifiedEvent, &DailyChallengeManager::maxProgressModifiedEvent,
        &DailyChallengeManager::replayDayEvent})
    event->Add(*this, &DailyChallengeFeatureMenuCell::OnDayModified);
}

void DailyChallengeFeatureMenuCell::OnDeactivated() {
  DailyChallengeManager::progressModifiedEvent.Remove(*this);
  DailyChallengeManager::maxProgressModifiedEvent.Remove(*this);
  DailyChallengeManager::replayDayEvent.Remove(*this);
  // An empty date differs from today, so the next Refresh repopulates the panel and the play
  // button with whatever changed meanwhile.
  m_date = {};  // it hears nothing while it is hidden
}

void DailyChallengeFeatureMenuCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseModeMenuCell::Populate(std::move(cellData));
  ShowTitle();
  Refresh();
}

void DailyChallengeFeatureMenuCell::Refresh() {
  if (!DailyChallengeManager::instance().IsReady()) return SetActive(false);

  // Only a new day, or the first refresh after being hidden, needs the rebuild; the time left and
  // the leaderboard button below are updated on each refresh that gets this far.
  if (m_date != Today()) {
    m_date = Today();
    if (datePanel) datePanel->Populate(m_date);
    RefreshPlayButton();
  }
  ShowTimeLeft(DailyChallengeManager::GetTimeRemainingUntilDailyExpiration());
  SetInteractable(playButton, true);
  SetActive(leaderboardButton, DailyChallengeLeaderboardManager::instance().IsEnabledAndUnlocked());
  SetActive(true);
}

void DailyChallengeFeatureMenuCell::RefreshPlayButton() {
  const DailyChallengeManager& calendar = DailyChallengeManager::instance();
  const bool isComplete = calendar.HasCompletedDay(m_date);
  // Just one of three shows: play while levels are left, replay when the finished day has a cost,
  // and the complete text when it has none.
  const auto replayCost = isComplete ? calendar.GetReplayCost() : nullptr;
  SetActive(playButton, !isComplete);
  SetActive(completeText, isComplete && !replayCost);
  SetActive(replayButton, replayCost != nullptr);
  if (!replayCost) return;
  SetSprite(replayCostIcon, replayCost->GetIcon());
  SetText(replayCostText, replayCost->LocalizeAmount(1));
}

void DailyChallengeFeatureMenuCell::OnDayModified(DateTime date) {
  if (date != m_date) return;
  if (datePanel) datePanel->Refresh();
  RefreshPlayButton();
}

void DailyChallengeFeatureMenuCell::OnInfoButtonClick() {
  DialogHelper::DisplayGameHelpDialog(DailyChallengeManager::FEATURE, /*disablePagination=*/true);
}

void DailyChallengeFeatureMenuCell::OnPlayButtonClick() {
  // Takes the clock's day and not m_date, so a press after midnight starts the new day's level
  // even if the cell still shows yesterday. With 2 levels won, it starts level 3.
  const DateTime now = TimeHelper::GetStudioDateTime();
  const int level = DailyChallengeManager::instance().GetProgressForDay(now) + 1;
  ViewManager::instance().LoadScreen<DailyChallengeLevelScreen>(
      std::make_shared<DailyChallengeLevelScreen::ScreenData>(now, level), /*playTransition=*/true,
      /*showTransitionElements=*/false);
  DailyChallengeFunnelHelper::TrackDailyChallengeFunnelEvent(
      {.level = level, .playerPressedPlayButton = true});
}

void DailyChallengeFeatureMenuCell::OnReplayButtonClick() {
  if (m_date != Today()) return Refresh();  // midnight has just passed: the new day needs no replay
  DailyChallengeManager::instance().DisplayReplayDayConfirmationDialog(m_date);
}

// --- its lock and its badge

FeatureLockHelper::Config DailyChallengeFeatureMenuCellLockPanel::GetFeatureLockConfig() const {
  return FeatureLockHelper::GetFeatureLockConfigByName(DailyChallengeManager::FEATURE);
}

void DailyChallengeFeatureBadge::OnActivated() {
  // The count depends on progress alone, so changes of the highest progress aren't listened to.
  DailyChallengeManager::progressModifiedEvent.Add(*this, &DailyChallengeFeatureBadge::OnDayModified);
  DailyChallengeManager::replayDayEvent.Add(*this, &DailyChallengeFeatureBadge::OnDayModified);
}

void DailyChallengeFeatureBadge::OnDeactivated() {
  DailyChallengeManager::progressModifiedEvent.Remove(*this);
  DailyChallengeManager::replayDayEvent.Remove(*this);
}

Routine DailyChallengeFeatureBadge::RefreshBadgeCount() {
  const DailyChallengeManager& calendar = DailyChallengeManager::instance();
  const auto lock = FeatureLockHelper::GetFeatureLockConfigByName(DailyChallengeManager::FEATURE);
  // With 5 levels and 2 won the count is 3. It stays at its last value while the feature is locked
  // or not ready, and the lower bound covers progress above the number of levels.
  if (calendar.IsReady() && FeatureLockHelper::IsUnlocked(lock))
    m_refreshBadgeCount = std::max(0, calendar.GetNumLevels() - calendar.GetProgressForDay(Today()));
  co_await NextFrame();
}
