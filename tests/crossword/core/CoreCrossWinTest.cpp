/*
 * Checks what a won level brings and where it leads: marks, stars, the chest and its reward, the
 * dialog, the next level or the home screen, and the reports. Most tests start the game, set marks
 * and chest, play through PlayFor with thresholds around the fixed score, and call Win, which
 * returns the dialog once its buttons are there. The win is booked before the dialog appears, so a
 * player who leaves early keeps it, and several tests leave or tap in that gap.
 */
#include "content/animation/QuorvaAnimator.h"
#include "crossword/core/CoreCrossWin.h"
#include "crossword/core/CrossLevelCompleteDialog.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "crossword/screen/CrosswordFixture.h"
#include "economy/display/ResourceCell.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "save/user/UserManager.h"
#include "services/ads/AdPlatformManager.h"
#include "services/ads/Ads.h"
#include "stage/Services.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"
#include "ui/home/HomeScreen.h"
#include "ui/widgets/ProgressBarBehaviour.h"

using testing::ElementsAre;
using testing::IsEmpty;

class CoreCrossWinning : public CrosswordFixture {
 protected:
  /// In the first stage of the third scene, with no chest in reach.
  void SetUp() override {
    // Both documents are changed, so that this holds in either style. A level adds far less than
    // 900, so a chest only fills where a test brings it close. The rewards of 7 and 11 differ to
    // show which chest has paid.
    for (const std::string document : {"ProgressionConfig", "CollectProgressionConfig"})
      stage.Amend("data/config/" + document + ".json", R"({ "rewardChestConfigs": [
      { "amountRequired": 900, "reward": { "$type": "ResourceReward", "resourceName": "Premium", "amount": 7 } },
      { "amountRequired": 900, "reward": { "$type": "ResourceReward", "resourceName": "Premium", "amount": 11 } } ] })");
  }
  /// Its five words score 15 in one streak.
  CoreCrossLevelScreen& PlayFor(std::vector<int> ranks) {
    const auto level = Crossword::Draw(LADDER);
    level->ranks = std::move(ranks);
    return Crossword::Play(stage, level);
  }
  // Finds the words that are still open, so a test may find some by itself before.
  CrossLevelCompleteDialog& Win() {
    Crossword::Solve(stage);
    auto& dialog = stage.WaitFor<CrossLevelCompleteDialog>();
    // Either container may come: the one for a video, or the one for going on.
    stage.WaitUntil(
        [&] { return dialog.continueButtonsContainer->IsActive() || dialog.adButtonsContainer->IsActive(); },
        "the buttons");
    stage.Wait(0.5f);
    return dialog;
  }
  // Reads the animators and not the marks, so a star counts only once its animation has arrived at
  // Earned.
  static int StarsShown(const CrossLevelCompleteDialog& dialog) {
    return std::ranges::count_if(
        dialog.starAnimators, [](const auto& star) { return star->animator()->CurrentState() == "Earned"; });
  }
  static Value LastEconomyRow(const std::string& type) {
    // Each match replaces the one before, which leaves the latest row, or a default Value if there
    // is none.
    Value last;
    for (const Value& row : Rows("economy_transactions"))
      if (row["type"] == Value(type)) last = row;
    return last;
  }
  static ProgressionManager& Progression() { return ProgressionManager::instance(); }
};

TEST_F(CoreCrossWinning, IsBookedShownAndLeadsToTheNextLevel) {
  AssignVariant("Ads", "All");
  Start();
  Progression().SetMarks(1, true);
  const int chest = Progression().GetRewardChestAmount();
  // A score of 15 reaches 5 and 12 but not 16, hence two marks: the one from before becomes 3, and
  // the chest gains 2.
  auto& screen = PlayFor({5, 12, 16});
  auto& dialog = Win();

  EXPECT_EQ(Progression().GetMarks(), 3);
  EXPECT_EQ(Progression().GetRewardChestAmount(), chest + 2);
  // Once the win is booked the level is no longer kept, so it cannot be won a second time.
  EXPECT_EQ(CrossLevelManager::instance().GetCoreCrossLevel(), nullptr);
  EXPECT_EQ(StarsShown(dialog), 2);
  EXPECT_EQ(dialog.stageProgressBar->currentValue(), 3);
  EXPECT_EQ(dialog.nextLevelNameText->GetText(), "Level 31");
  EXPECT_FALSE(dialog.homeButton->IsActive());

  dialog.nextLevelButton->Click();
  screen.PlayNextLevel(false);  // as good as a second tap
  stage.WaitFor("StandInInterstitial");
  stage.Wait(2);
  EXPECT_EQ(screen.state(), LevelScreenState::Playing) << "the level gets ready behind the ad";
  EXPECT_TRUE(screen.isTransitioningLevel()) << "and is not seen before its end";
  stage.WaitUntil([&] { return !screen.isTransitioningLevel(); }, "the transition to open");
  EXPECT_FALSE(AdPlatformManager::instance().IsShowingAd());
  ASSERT_EQ(Rows("ad_start").size(), 1u);
  EXPECT_EQ(Rows("ad_start")[0]["context_of_offer"], "CrosswordLevelComplete");
  // A level started twice by the double request would show here as a further row.
  EXPECT_EQ(Rows("play_starts").size(), 1u);
  EXPECT_EQ(screen.levelNameText->GetText(), "Level 31");
  // Neither the score nor the streak may be carried over from the level before.
  EXPECT_EQ(screen.score() + screen.play().streak(), 0);
  EXPECT_EQ(CrossLevelManager::instance().GetCoreCrossLevel()->levelConfig, screen.levelConfig());
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(CoreCrossWinning, ThreeStarsKeepThePlayerWaitingOnlyBriefly) {
  Start();
  auto& screen = PlayFor({1, 2, 3});
  Crossword::Solve(stage, 4);
  // Waits for the end of the last letter and not for a fixed time, so that the 2.6 seconds below
  // measure only the way to the button.
  Spell(stage, Crossword::NextWord()).WaitUntil([&] { return !screen.IsShowing(); }, "the last letter");
  stage.Wait(2.6f);
  EXPECT_TRUE(World::Find<CrossLevelCompleteDialog>()->nextLevelButton->IsActive());
}

TEST_F(CoreCrossWinning, WhoTapsAtOnceFindsTheResultReadyButHearsAThankYou) {
  Start();
  for (const bool completesStage : {false, true}) {
    SCOPED_TRACE(completesStage);
    // In the second round one mark is missing to complete the stage, and the win brings three.
    Progression().SetMarks(completesStage ? Progression().GetMarksRequired(1, 3, 1) - 1 : 0, true);
    PlayFor({1, 2, 3});
    Crossword::Solve(stage, 4);
    // The tap follows the last word at once and cuts the show short: after 0.8 seconds all three
    // stars have been earned.
    Spell(stage, Crossword::NextWord()).Tap(Vector2{20, 300}).Wait(0.8f);
    const Ref<CrossLevelCompleteDialog> dialog = *World::Find<CrossLevelCompleteDialog>();
    EXPECT_EQ(StarsShown(*dialog), 3);
    // When the stage is complete the buttons are held back for its own animation, and it takes
    // another tap to bring the home button.
    EXPECT_EQ(dialog->continueButtonsContainer->IsActive(), !completesStage);
    if (!completesStage) continue;
    EXPECT_EQ(dialog->stageCompleteAnimator->animator()->CurrentState(), "Found");
    stage.Tap(Vector2{20, 300}).Wait(0.1f);
    EXPECT_TRUE(dialog->homeButton->IsActive());
  }
}

TEST_F(CoreCrossWinning, IsReported) {
  Start();
  Progression().SetMarks(1, true);
  const auto level = Crossword::Draw(LADDER);
  level->ranks = {5, 12, 15};
  Crossword::Lock(*level, "NEST", "NOES");
  Crossword::Play(stage, level);
  // NEST is locked and NOES is its key, so NOES has to come first. TON is not on the grid and
  // becomes the one bonus word found.
  Find({"TON", "STONE", "NOES", "NEST"});
  // SENT and ONE are still open here, which makes two hints used and the two entries of
  // words_hinted.
  Crossword::UseItem(stage, "HintAllWords");
  // Makes the time spent predictable: 20 seconds here and at most five for the rest.
  stage.Wait(20);
  Win();

  const Value end = Rows("play_ends").at(0);
  const std::pair<const char*, Value> fields[] = {
      {"play_id", "drawn"},
      {"mode", "CoreCrossLevelScreen"},
      {"marks_earned", 3},
      {"hints_used", 2},
      {"bonus_words_total", 30 - 5},
      {"bonus_words_found", 1},
      {"levels_completed", 30},
      {"plate_letters", "ONSET"},
      {"board_words_total", 5},
      {"board_words_found", 5},
      {"score", 15},
      {"combo", 4},
      {"board_mechanic_count", 1},
      {"words_hinted", ValueList{"SENT", "ONE"}},
  };
  for (const auto& [name, value] : fields) EXPECT_EQ(WriteJson(end[name]), WriteJson(value)) << name;
  EXPECT_THAT(WriteJson(end["time_spent_in_mode"]), testing::MatchesRegex("2[0-5]"));
  // The pattern allows a backslash before each quote, because the details may be JSON inside a
  // JSON string.
  EXPECT_THAT(
      WriteJson(LastEconomyRow("CrossLevelWon")),
      testing::ContainsRegex(R"(world\\?":1.*scene\\?":3.*stage\\?":1.*marks\\?":1.*difficulty.*drawn)"));
}

TEST_F(CoreCrossWinning, ALowScoreIsRaisedToOneMarkThatNoExitCanLose) {
  Start();
  // The first threshold is above the 15 that the words bring. The score is raised to that
  // threshold, 20, which gives exactly one mark.
  auto& screen = PlayFor({20, 30, 40});
  Crossword::Solve(stage, 4);
  Spell(stage, Crossword::NextWord()).Wait(1);
  EXPECT_EQ(screen.score(), 20);
  EXPECT_EQ(World::Find<CrossLevelCompleteDialog>(), nullptr) << "the bar is given time to reach its star";

  screen.QuitLevel();
  stage.WaitFor<HomeScreen>();
  // Leaves a late dialog enough time to appear over the home screen, where it would be wrong.
  stage.Wait(3);
  EXPECT_EQ(Progression().GetMarks(), 1);
  EXPECT_EQ(CrossLevelManager::instance().GetCoreCrossLevel(), nullptr);
  EXPECT_EQ(World::Find<CrossLevelCompleteDialog>(), nullptr);
}

TEST_F(CoreCrossWinning, WhoLeavesJustBeforeTheDialogDoesNotMeetItOnTheWay) {
  Start();
  auto& screen = PlayFor({1, 2, 3});
  Crossword::Solve(stage, 4);
  Spell(stage, Crossword::NextWord()).WaitUntil([&] { return !screen.IsShowing(); }, "the last letter");
  stage.Wait(0.2f);
  screen.QuitLevel();
  // Waits for whichever comes first. Waiting for the home screen alone would miss a dialog that
  // was shown on the way and closed again.
  stage.WaitUntil([] { return World::Find<HomeScreen>() || World::Find<CrossLevelCompleteDialog>(); },
                  "either");
  EXPECT_EQ(World::Find<CrossLevelCompleteDialog>(), nullptr);
  EXPECT_EQ(Progression().GetMarks(), 3);
}

TEST_F(CoreCrossWinning, AStageThatIsCompleteLeadsHome) {
  Start();
  // Two marks are missing and the win brings three, so one is left over and counts for the next
  // stage.
  Progression().SetMarks(Progression().GetMarksRequired(1, 3, 1) - 2, true);
  PlayFor({1, 2, 3});
  auto& dialog = Win();
  EXPECT_EQ(dialog.stageCompleteAnimator->animator()->CurrentState(), "Found");
  EXPECT_FALSE(dialog.nextLevelButton->IsActive());
  EXPECT_EQ(Progression().GetStage(), 2);
  EXPECT_EQ(Progression().GetMarks(), 1);
  stage.Tap(*dialog.homeButton).WaitFor<HomeScreen>();
}

TEST_F(CoreCrossWinning, AFullChestPaysKeepsItsOverflowAndAVideoDoublesIt) {
  AssignVariant("Ads", "All");
  Start();
  Ads::Service().hasVideos = true;
  Progression().ResetRewardChestAmount(true);
  // The three marks bring the chest to 902 of 900: it pays the first reward of 7 and keeps 2.
  Progression().ModifyRewardChestAmount(899, true);
  const int gems = Balance("Premium");
  auto& screen = PlayFor({1, 2, 3});
  Win();
  EXPECT_EQ(Progression().GetRewardChestAmount(), 2);
  EXPECT_EQ(Balance("Premium"), gems + 7);
  EXPECT_THAT(WriteJson(LastEconomyRow("CrossLevelWon")), testing::HasSubstr("+7 Premium"));

  stage.Tap("WatchAdButton");
  Ads::WatchVideo(stage);
  stage.WaitUntil([&] { return screen.state() == LevelScreenState::Playing; }, "the next level");
  // The video adds the same 7 once more, not the 11 of the chest that comes next.
  EXPECT_EQ(Balance("Premium"), gems + 14);
  EXPECT_EQ(Rows("ad_start").size(), 1u) << "no interstitial follows a video";
}

TEST_F(CoreCrossWinning, TheCounterOfGemsDoesNotGiveTheChestAway) {
  Start();
  Progression().ResetRewardChestAmount(true);
  Progression().ModifyRewardChestAmount(899, true);
  auto& screen = PlayFor({1, 2, 3});
  // The amount that the counter on the level screen displays, which may lag behind the balance.
  const auto shown = [&] {
    return screen.progressPanel()->resourceCellLayout->GetCell("Premium")->iconAndAmount->currentAmount();
  };
  const int gems = Balance("Premium");
  Win();
  EXPECT_EQ(Balance("Premium"), gems + 7);
  // The reward is already in the balance, but the counter keeps the old amount until the next
  // level, so that it does not tell before the dialog does.
  EXPECT_EQ(shown(), gems);

  stage.Tap("NextButton");
  stage.WaitUntil([&] { return screen.state() == LevelScreenState::Playing; }, "the next level");
  EXPECT_EQ(shown(), gems + 7);
}

TEST_F(CoreCrossWinning, TheBarOfAFullChestKeepsItsMeasureThoughTheNextAsksForMore) {
  Start();
  const int required = Progression().GetTotalRewardChestAmount() + 1;
  Progression().GetRewardChestConfigs().front()->amountRequired = required;
  Progression().ResetRewardChestAmount(true);
  Progression().ModifyRewardChestAmount(required - 1, true);
  PlayFor({1, 2, 3});
  const CrossLevelCompleteDialog& dialog = Win();
  // Secures the premise: the next chest, with 900, is already the current one. The dialog must
  // therefore take its measure from the chest that was just filled.
  ASSERT_EQ(Progression().GetRewardChestConfig(/*current=*/true)->amountRequired, 900);
  EXPECT_EQ(dialog.rewardChestProgressBar->maxValue(), required);
}

TEST_F(CoreCrossWinning, WhenCollectingItIsOneMarkAndTheChestTakesTheObjectives) {
  Start(Style::Collect);
  const int chest = Progression().GetRewardChestAmount(), collected = Statistic("CrossObjective_Collected");
  const auto& screen = Crossword::Play(stage, Crossword::Draw(LADDER));
  const auto& dialog = Win();

  // With a score of 1 the single mark could not be told from the objectives, and the checks below
  // would prove nothing.
  ASSERT_GT(screen.score(), 1);
  EXPECT_EQ(Progression().GetMarks(), 1);
  EXPECT_EQ(Progression().GetRewardChestAmount(), chest + screen.score());
  EXPECT_EQ(Statistic("CrossObjective_Collected"), collected + screen.score());
  EXPECT_FALSE(dialog.starsContainer->IsActive());
  EXPECT_TRUE(CrossLevelManager::instance().DoesHaveConsecutiveLevelObjectivePercentages({1}));
}

TEST_F(CoreCrossWinning, ALevelThatWasBegunInTheOtherStyleIsWonInThisOne) {
  for (const Style style : {Style::Collect, Style::Combos}) {
    SCOPED_TRACE(style == Style::Collect ? "begun with objectives" : "begun with combos");
    Start(style);
    Crossword::Play(stage, Crossword::Draw(LADDER));
    Crossword::Solve(stage, 3);
    // Copied before the game quits, since the screen it is read from does not outlast that.
    const size_t found = Crossword::Screen().play().foundWords().size();
    stage.Quit();

    // The style changes between quitting and starting, so the level that was saved in one is
    // loaded in the other.
    AssignVariant("PlayStyle", style == Style::Collect ? "Combos" : "Collect");
    stage.Start();
    const auto& screen = Crossword::Play(stage);
    EXPECT_EQ(screen.play().foundWords().size(), found);
    const int marks = Progression().GetMarks(), chest = Progression().GetRewardChestAmount();
    Win();
    // The style at the moment of the win decides: three marks with combos, one when collecting.
    EXPECT_EQ(Progression().GetMarks(), marks + (style == Style::Collect ? 3 : 1));
    EXPECT_LE(Progression().GetRewardChestAmount(), chest + 5);  // one for each word, if at all
    stage.Quit();
  }
}

TEST_F(CoreCrossWinning, MilestonesAreReportedInOrderAndOnce) {
  Start();
  // Each pair is a number of stars and the milestones reported by then. From 9 to 35 stars two are
  // passed at once and both count. 49 adds none, 50 reaches the third, and 500 must not report any
  // of them again.
  for (const auto& [stars, reported] : {std::pair{9, 0}, {35, 2}, {49, 2}, {50, 3}, {500, 3}}) {
    Progress::GoToStars(stars);
    CoreCrossWin::TrackCPEEvents();
    EXPECT_EQ(UserManager::instance().GetCounter("CpeStars"), reported) << stars;
  }
  EXPECT_TRUE(UserManager::instance().GetFlag("CompletedFTUE"));
}
