/*
 * Checks when the rating prompt may appear and that it holds up the next level while open. The
 * setup satisfies the conditions on level and store page and asks for three levels in a row at 0.9
 * or better. Each test then supplies the results and takes single conditions away. Level results
 * go in through the level manager, and the ratings manager judges them when asked to show its
 * dialog.
 */
#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "economy/Economy.h"
#include "save/SessionFixture.h"
#include "services/ratings/RatingsConfig.h"
#include "services/ratings/RatingsManager.h"
#include "ui/home/Home.h"
#include "ui/narrator/NarratorRatingsDialog.h"
#include "ui/root/ViewManager.h"

namespace {

class RatingPrompt : public SessionFixture {
 protected:
  void SetUp() override {
    Home::Start(stage);
    Progress::GoToLevel(30);
    Ratings().config()->positiveUrlAndroid = "https://store.example/";
    Ratings().config()->consecutiveLevelObjectivePercentagesToRate = {0.9f, 0.9f, 0.9f};
  }
  static RatingsManager& Ratings() { return RatingsManager::instance(); }
  static void Win(std::initializer_list<float> results) {
    for (const float result : results) CrossLevelManager::instance().DidCompleteLevel(result);
  }
  // Asking has a side effect: a dialog that appears counts as a prompt. It is closed at once so
  // that it cannot get in the way of the next call.
  static bool Asks() {
    const bool asks = Ratings().TryShowRatingsDialog("Test");
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
    return asks;
  }
};

TEST_F(RatingPrompt, FollowsARunOfGoodLevelsAndComesThreeTimesAtMost) {
  Win({1, 1});
  EXPECT_FALSE(Asks());
  // The 0.8 breaks the run, so only 0.95 and 1 count. The 0.92 that follows is the third good
  // result.
  Win({0.8f, 0.95f, 1});
  EXPECT_FALSE(Asks());
  Win({0.92f});
  for (int prompts = 1; prompts <= 3; ++prompts) {
    EXPECT_TRUE(Asks());
    EXPECT_EQ(Ratings().GetPrompts(), prompts);
    // 13 days after a prompt are too few and the 14th day allows the next. After the third prompt
    // even 14 days do not help.
    SkipSeconds(13 * 86400);
    EXPECT_FALSE(Asks());
    SkipSeconds(86400);
  }
  EXPECT_FALSE(Asks());
}

TEST_F(RatingPrompt, SparesBeginnersAndWhoHasRatedAndNeedsAPageToLeadTo) {
  Win({1, 1, 1});
  Progress::GoToLevel(21);
  EXPECT_FALSE(Asks());
  Progress::GoToLevel(22);
  {
    // The override lasts for this block only; the final check needs the address back.
    const Override nowhere(Ratings().config()->positiveUrlAndroid, "");
    EXPECT_FALSE(Asks());
  }
  Ratings().SetHasRated(true);
  EXPECT_FALSE(Asks());
  Ratings().SetHasRated(false);
  EXPECT_TRUE(Asks());
}

TEST_F(RatingPrompt, HoldsTheNextLevelBackUntilItIsAnswered) {
  auto& screen = Crossword::Play(stage);
  const auto level = screen.levelConfig();
  Win({1, 1, 1});
  screen.PlayNextLevel(/*skipInterstitialAd=*/true);
  auto& dialog = stage.WaitFor<NarratorRatingsDialog>();
  // The level must not change while the dialog is open, and closing it without rating is answer
  // enough to go on.
  stage.Wait(3);
  EXPECT_EQ(screen.levelConfig(), level);
  stage.Tap(*dialog.closeButton).WaitUntil([&] { return screen.levelConfig() != level; }, "the next level");
}

}  // namespace
