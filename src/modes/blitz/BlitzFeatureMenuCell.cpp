/*
 * Fills the menu card of the blitz from BlitzManager and starts a run from it. Populate sets what
 * is fixed, then the milestones, and ends in Refresh, which updates the time left, the level, the
 * score and the leaderboard button. Milestones are not part of Refresh: they are redrawn when the
 * card is populated or the period changes. Records are looked up by the start of the current
 * period, so a new period shows its own progress.
 */
#include "modes/blitz/BlitzFeatureMenuCell.h"

#include "content/texts/OwnText.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/BlitzRewards.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardFeatureButton.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(BlitzMilestoneRewardPanel)
REGISTER_TYPE(BlitzFeatureMenuCellLockPanel)
REGISTER_TYPE(BlitzFeatureMenuCell)

using Quorvane::StringUtil::FormatInt;

void BlitzMilestoneRewardPanel::Populate(const MilestoneRewards& milestoneRewards) {
  const BlitzManager& blitz = BlitzManager::instance();
  PopulateMilestones(milestoneRewards, blitz.GetHighLevel(blitz.currentPeriodStartTime()));
}

FeatureLockHelper::Config BlitzFeatureMenuCellLockPanel::GetFeatureLockConfig() const {
  // The same name whose lock state BlitzManager refreshes when it builds its state.
  return FeatureLockHelper::GetFeatureLockConfigByName(BlitzManager::FEATURE_LOCK_NAME);
}

void BlitzFeatureMenuCell::OnCreate() {
  BaseModeMenuCell::OnCreate();
  // A new period has its own high level, so the milestones reached in the old one must not stay on
  // show.
  BlitzManager::periodModifiedEvent.Add(*this, &BlitzFeatureMenuCell::PopulateMilestones);
}

void BlitzFeatureMenuCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseModeMenuCell::Populate(std::move(cellData));
  ShowTitle();
  SetSprite(scoreCollectionIcon, BlitzPointsReward().GetIcon());
  PopulateMilestones();
  Refresh();
}

void BlitzFeatureMenuCell::PopulateMilestones() {
  if (milestonePanel) milestonePanel->Populate(BlitzManager::instance().GetMilestoneRewards());
}

void BlitzFeatureMenuCell::Refresh() {
  // A disabled blitz hides the card before anything is read for it; a later Refresh shows it again
  // once enabled.
  if (!BlitzManager::instance().IsEnabled()) return SetActive(false);

  ShowTimeLeft(BlitzManager::instance().GetTimeRemainingUntilPeriodExpiration());
  RefreshLevelAndScore();
  if (leaderboardButton) leaderboardButton->Refresh();
  SetActive(true);
}

void BlitzFeatureMenuCell::RefreshLevelAndScore() {
  const BlitzManager& blitz = BlitzManager::instance();
  // Read once, so that level and score come from the same period.
  const int64_t period = blitz.currentPeriodStartTime();
  const int highLevel = blitz.GetHighLevel(period);
  // A high level of 0 means no record yet or one that was reset, and takes the "NoRun" text.
  if (highLevelLabel)
    highLevelLabel->SetText(
        OwnText(*this, highLevel > 0 ? "HighLevel" : "NoRun", {{"highLevel", FormatInt(highLevel)}}));
  if (totalScoreLabel) totalScoreLabel->SetText(FormatInt(blitz.GetTotalScore(period)));
}

void BlitzFeatureMenuCell::OnInfoButtonClick() {
  DialogHelper::DisplayGameHelpDialog("Blitz", /*disablePagination=*/true);
}

void BlitzFeatureMenuCell::OnFeatureMenuButtonClick() {
  // The run is given the period that is current at the click.
  auto run =
      std::make_shared<BlitzLevelScreen::ScreenData>(BlitzManager::instance().currentPeriodStartTime());
  ViewManager::instance().LoadScreen<BlitzLevelScreen>(std::move(run), /*playTransition=*/true,
                                                       /*showTransitionElements=*/false);
}
