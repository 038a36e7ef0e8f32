/*
 * Plays the crossword screen as a player would, by taps and words on a Stage, and checks the
 * tutorials, the locks, the space for a banner, the developers' buttons and the play button. The
 * long tests rest on PlayUntil, which takes turns between one MakeAMove and a short wait until its
 * condition holds. MakeAMove decides by what is on the screen, so no test has to know the order in
 * which dialogs and tutorials appear.
 */
#include "crossword/core/CoreCrossFeatureButton.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "crossword/screen/CrosswordFixture.h"
#include "engine/core/Clock.h"
#include "plate/level/LevelSettingsPanel.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/SpellPanel.h"
#include "stage/Flaws.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

using testing::IsEmpty;

class CoreCrossScreen : public CrosswordFixture {
 protected:
  // Turns the error of a tap that cannot be made into false, so that MakeAMove can try one button
  // after another.
  bool TryTap(const std::string& path) {
    try {
      stage.Tap(path);
      return true;
    } catch (const StageError&) {
      return false;
    }
  }

  /// One move of a player who knows all words, and taps through whatever else is shown.
  void MakeAMove() {
    const ViewManager& views = ViewManager::instance();
    const auto* level = World::Find<BaseCrossLevelScreen>();
    // Nothing is tapped while a screen loads or changes. The move is skipped, and PlayUntil comes
    // back after its wait.
    if (views.loadingScreen() || (level && level->isTransitioningLevel())) return;
    EXPECT_THAT(FindMissingContent(), IsEmpty());

    // Words are only spelled while no dialog is active. A level in another state than Playing is
    // left alone until the next move.
    if (level && !views.activeDialog()) {
      if (level->state() == LevelScreenState::Playing) Crossword::Solve(stage, 1);
      return;
    }
    // The first button that can be tapped ends the move. The tap in the middle of the screen is
    // the last resort, for whatever has none of these buttons.
    for (const char* button : {"NextButton", "ContinueButtons/HomeButton", "ContinueButton", "Play"})
      if (TryTap(button)) return;
    stage.Tap(World::ScreenSize() / 2);
  }

  // The limit is in unscaled seconds. The condition is checked before each move, so no move
  // follows once it holds. A failed ASSERT leaves only this function, and the calling test goes on
  // with its next step.
  void PlayUntil(const std::function<bool()>& isDone, float limit) {
    for (const double end = Clock::UnscaledTime() + limit; !isDone(); stage.Wait(0.7f)) {
      ASSERT_LT(Clock::UnscaledTime(), end) << "the player is stuck";
      MakeAMove();
    }
  }

  // Goes from the very first start to the first level of the second scene. Each part has its own
  // limit, so a player who is stuck at the beginning is noticed after 15 seconds and not after
  // 600.
  void PlayTheFirstScene() {
    stage.Start();
    PlayUntil([] { return Statistic("SpellWordCount") > 0; }, 15);
    PlayUntil(
        [] { return ProgressionManager::instance().GetScene() == 2 && !World::Find<BaseCrossLevelScreen>(); },
        600);
    PlayUntil([] { return World::Find<BaseCrossLevelScreen>() != nullptr; }, 30);

    EXPECT_TRUE(TutorialManager::instance().IsTutorialFinished("CrossSwipe"));
    EXPECT_TRUE(TutorialManager::instance().IsTutorialFinished("CrossHints"));
    EXPECT_THAT(LoggedWarnings(), IsEmpty());
  }
};

TEST_F(CoreCrossScreen, ANewPlayerSwipesThroughTheFirstScene) {
  PlayTheFirstScene();

  std::vector<std::string> steps;
  for (const Value& row : Rows("tutorial_step_ends"))
    if (row["tutorial_type"] == Value("Crosswords")) steps.push_back(WriteJson(row["step_number"]));
  // A superset, because further steps may be reported between these.
  EXPECT_THAT(steps, testing::IsSupersetOf({"2", "3", "4", "5", "6", "8", "9", "12", "20", "46"}));
  EXPECT_EQ(Rows("play_ends").size(), size_t(Statistic("CrossLevelsCompleted")));
}

TEST_F(CoreCrossScreen, ANewPlayerCollectsThroughTheFirstScene) {
  // Assigned before the start, so that the first level already follows it.
  AssignVariant("PlayStyle", "Collect");
  PlayTheFirstScene();
  // When collecting, a level is worth one mark however well it is played, so levels and marks must
  // agree.
  EXPECT_EQ(Statistic("CrossLevelsCompleted"), ProgressionManager::instance().GetTotalMarks());
}

TEST_F(CoreCrossScreen, LocksAreExplainedInEitherStyleAndAfterChallengeWords) {
  Start();
  const auto level = Crossword::Draw(LADDER);
  Crossword::Lock(*level, "NEST", "NOES");
  TutorialManager& tutorials = TutorialManager::instance();
  tutorials.SkipAllTutorials();  // those of the progression go first
  // Skipping has finished these two as well, so their flags are taken back.
  for (const char* tutorial : {"CrossChallengeWords", "CrossLockAndKey"})
    tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig(tutorial), false);

  for (const char* tutorial : {"CrossChallengeWords", "CrossLockAndKey"}) {
    // Saved again for each tutorial, because the round before has made moves on the level.
    Crossword::Save(level);
    Crossword::Play(stage);
    ASSERT_TRUE(tutorials.IsTutorialActive(tutorial));
    stage.WaitFor("NarratorRemark");
    PlayUntil([&] { return tutorials.IsTutorialFinished(tutorial); }, 20);
  }
}

TEST_F(CoreCrossScreen, ABannerLiftsGridAndWordOnlyOnce) {
  auto& screen = Play(LADDER);
  const auto heights = [&] {
    return Vector2{screen.slotPanel->Place().OffsetMin().y, screen.spellPanel->Place().OffsetMin().y};
  };
  const Vector2 before = heights();
  screen.BannerAdDisplayed();
  // The second call is the point of the test: a lift that is added per call would give 100 instead
  // of 50, and hiding the banner once would not undo it.
  screen.BannerAdDisplayed();
  EXPECT_EQ(heights(), before + Vector2(50, 50));
  screen.BannerAdHidden();
  EXPECT_EQ(heights(), before);
}

TEST_F(CoreCrossScreen, DevelopersCanTakeAllExtraWordsSkipALevelAndPlayItAgain) {
  stage.Amend("data/config/environment.json", R"({ "DevelopmentMode": true })");
  // Only levels that are laid out as they are played are kept.
  stage.Amend("data/config/CrossLevelsConfig.json", R"({ "shouldSaveLevels": true, "levelsByKey": null })");
  auto& screen = Play(LADDER);
  Progress::GoToLevel(LEVEL);
  const auto press = [&](const std::string& name) {
    screen.levelSettingsPanel->GetCell(name)->OnClick();
    Crossword::WaitUntilPlayable(stage);
  };
  press("DebugThree");
  // Every word of the plate is taken except the five that stand on the grid.
  EXPECT_EQ(screen.play().extraWords().size(), screen.plateEntry().plateConfig()->words.size() - 5);

  press("DebugTwo");
  // Compared as JSON, since the level may come back as another object with the same content.
  // DebugTwo moves on to a new level, and DebugOne returns to the one that was kept.
  const std::string skipped = WriteJson(*screen.levelConfig());
  CrossLevelManager::instance().SaveDebugLevel();
  press("DebugTwo");
  EXPECT_NE(WriteJson(*screen.levelConfig()), skipped);
  press("DebugOne");
  EXPECT_EQ(WriteJson(*screen.levelConfig()), skipped);
  Crossword::Solve(stage);
  // The levels that were skipped must not count as completed. Only the solved one brings the
  // number up to LEVEL.
  EXPECT_EQ(Statistic("CrossLevelsCompleted"), LEVEL);
}

TEST_F(CoreCrossScreen, ThePlayButtonLeadsHereUntilTheProgressionEnds) {
  stage.Start();
  auto& button = Template<CoreCrossFeatureButton>("CoreCrossFeatureButton").Copy();
  button.Refresh();
  EXPECT_EQ(button.state(), FeatureButtonState::Active);
  button.OnFeatureButtonClick();
  Crossword::WaitUntilPlayable(stage);
  EXPECT_EQ(Rows("tutorial_step_ends").at(0)["step_number"], Value(1));

  Progress::GoToLeague();
  // The button is refreshed again after the progression has moved, before its new state is read.
  button.Refresh();
  EXPECT_EQ(button.state(), FeatureButtonState::Invisible);
}
