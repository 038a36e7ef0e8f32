/*
 * Checks what the reward chest's button and dialog show for a given number of stars, and that the
 * configured chests add up with the worlds. A test starts the stage, with chests of its own or the
 * configured ones, brings up a button at some star count and may tap it to reach the dialog.
 */
#include "crossword/core/RewardChestDialog.h"
#include "crossword/core/RewardChestFeatureButton.h"
#include "crossword/level/Progress.h"
#include "engine/text/Label.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

namespace {

class RewardChest : public testing::Test {
 protected:
  // The config is amended before the stage starts, so that the managers load the chests given
  // here.
  void Start(const std::string& chests) {
    stage.Amend("data/config/ProgressionConfig.json", R"({ "rewardChestConfigs": )" + chests + "}").Start();
  }

  // Closes what an earlier round has left open, then sets the stars before Refresh, which brings
  // the new copy up to date with them.
  RewardChestFeatureButton& ShowButtonAt(int stars) {
    ViewManager::instance().CloseAllDialogs(false);
    Progress::GoToStars(stars);
    auto& button =
        Template<RewardChestFeatureButton>("RewardChestFeatureButton").Copy(&stage.Find("ScreenPanel"));
    button.Refresh();
    return button;
  }

  RewardChestDialog& Open(RewardChestFeatureButton& button) {
    stage.Tap(button).Wait(1);
    return stage.WaitFor<RewardChestDialog>();
  }

  Stage stage;
};

TEST_F(RewardChest, TellsWhatIsMissingToTheChestBeingFilled) {
  Start(R"([{ "amountRequired": 5 }, { "amountRequired": 15 }])");
  // The first chest uses up 5 stars, so 15 stars leave 10 in the second one and 5 of its 15 are
  // missing. With 19 it is one, and the text turns to the singular.
  for (const auto& [stars, text] : {std::pair{15, "Earn 5 more stars,"}, {19, "Earn 1 more star,"}}) {
    auto& button = ShowButtonAt(stars);
    auto& dialog = Open(button);
    EXPECT_THAT(dialog.infoText->GetText(), testing::StartsWith(text));
    for (const auto& bar : {button.progressBar, dialog.progressBar}) {
      EXPECT_EQ(bar->currentValue(), stars - 5);
      EXPECT_EQ(bar->maxValue(), 15);
    }
  }
}

TEST_F(RewardChest, ShowsNoBarWithoutChests) {
  Start("[]");
  auto& button = ShowButtonAt(10);
  EXPECT_FALSE(button.progressBar->IsActive());
  EXPECT_FALSE(Open(button).progressBar->IsActive());
}

TEST_F(RewardChest, TheLastStarOpensTheLastOne) {
  stage.Start();
  const ProgressionManager& progression = ProgressionManager::instance();
  int left = 0;
  for (const auto& world : progression.GetConfig()->GetWorlds()) left += world.GetTotalMarksRequired();
  // What the listed chests leave over must divide evenly by the last chest's amount. With chests
  // of 5 and 15, a total of 50 leaves 30 and fits, while 40 leaves 20 and does not.
  for (const auto& chest : progression.GetRewardChestConfigs()) left -= chest->amountRequired;
  EXPECT_EQ(left % progression.GetRewardChestConfigs().back()->amountRequired, 0);
}

TEST_F(RewardChest, HasNoButtonBeforeTheFirstStageIsWonOrAfterTheLast) {
  stage.Start();
  for (const auto& [stars, isShown] : {std::pair{0, false}, {3, true}, {9999, false}})
    EXPECT_EQ(ShowButtonAt(stars).state() == FeatureButtonState::Active, isShown) << stars;
}

}  // namespace
