#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/widgets/Button.h"
#include "foundation/startup/GameManager.h"
#include "foundation/startup/KeyboardShortcuts.h"
#include "modes/campaign/Campaign.h"
#include "modes/daily/Daily.h"
#include "plate/level/IForceableLevel.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/dialogs/IBlockForceEscapableDialog.h"
#include "ui/home/Home.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/BaseTutorial.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/tutorials/TutorialsConfig.h"

namespace {

// It resists Back because of the interface it implements, whatever its name suggests.
struct EscapableDialog : BaseDialog, IBlockForceEscapableDialog {
  BOOST_DESCRIBE_CLASS(EscapableDialog, (BaseDialog), (), (), ())
};

// Joins a screen with one kind of level interface and records calls as words in one string, so
// order and number are checked together. A call without forceResolve leaves "?" in place of its
// word, so the expected "win" and "lose" also prove that the flag was passed.
template <class Level>
struct ForcedScreen : BaseScreen, Level {
  std::string calls;
  void ForceWin(bool forceResolve) override { calls += forceResolve ? "win " : "? "; }
  void ForceLose(bool forceResolve) override { calls += forceResolve ? "lose " : "? "; }
  void ForceOutOfMoves() override { calls += "moves "; }
};

struct ForcedPuzzleScreen : ForcedScreen<IForceablePuzzleLevel> {
  void SetScoreToRank(int rank) override { calls += "rank" + std::to_string(rank) + ' '; }
  BOOST_DESCRIBE_CLASS(ForcedPuzzleScreen, (BaseScreen), (), (), ())
};

struct ForcedDailyScreen : ForcedScreen<IForceableDailyChallengeLevel> {
  BOOST_DESCRIBE_CLASS(ForcedDailyScreen, (BaseScreen), (), (), ())
};

struct Shortcuts : testing::Test {
  Stage stage;

  static ViewManager& Views() { return ViewManager::instance(); }
  // The second of waiting gives dialogs time to open or close before a test looks at them.
  void Back() { stage.Key(Key::Escape).Wait(1); }

  template <class Screen>
  Screen& Show() {
    const std::string& name = NameOf<Screen>();
    // Writes a minimal template named after the type, whose single component is that type, so the
    // screen can be loaded without a real layout.
    stage.Provide("data/templates/" + name + ".json", R"({ "components": { ")" + name + R"(": {} } })");
    Views().LoadScreen<Screen>(nullptr, /*playTransition=*/false, /*showTransitionElements=*/false);
    // Loading takes time, and the search below needs the new screen to be in place.
    stage.WaitUntil([] { return !Views().loadingScreen(); }, name);
    return *World::Find<Screen>();
  }
  /// How many of them acted.
  int ForceEverything() {
    auto& keys = stage.WaitFor<KeyboardShortcuts>();
    // All six are called whatever the others return, and the braces fix their order from left to
    // right, which the recorded strings depend on.
    const bool acted[] = {
        keys.ForceWinCurrentPuzzleLevel(2),         keys.ForceLoseCurrentPuzzleLevel(),
        keys.ForceOutOfMovesCurrentPuzzleLevel(),   keys.ForceWinCurrentDailyChallengeLevel(),
        keys.ForceLoseCurrentDailyChallengeLevel(), keys.ForceOutOfMovesCurrentDailyChallengeLevel()};
    return int(std::ranges::count(acted, true));
  }
};

}  // namespace

// Templates refer to components by name, so these types are registered under theirs.
REGISTER_TYPE(EscapableDialog)
REGISTER_TYPE(ForcedPuzzleScreen)
REGISTER_TYPE(ForcedDailyScreen)

TEST_F(Shortcuts, BackAsksBeforeItLeavesTheGame) {
  stage.Start();
  Back();
  EXPECT_TRUE(Views().IsActiveDialog<NarratorConfirmDialog>());
  // A second press dismisses the question and must not count as consent to quit.
  Back();
  EXPECT_FALSE(Views().activeDialog());
  EXPECT_FALSE(World::IsQuitRequested());

  Back();
  auto& question = stage.WaitFor<NarratorConfirmDialog>();
  EXPECT_EQ(question.options.messageText, LocalizationManager::instance().GetText("ConfirmMessage_ExitGame"));
  // Quitting isn't finished when the tap returns, so the test waits for it before it looks at the
  // flag.
  stage.Tap(*question.acceptButton).WaitUntil(World::HasQuit, "the game to quit");
  EXPECT_TRUE(GameManager::quitting);
}

TEST_F(Shortcuts, BackAsksNothingInABrowser) {
  // The device has to be chosen before the game starts. With no dialog open, the same key brings
  // up the exit question in the test above.
  stage.Use({.platform = "WebGLPlayer"});
  stage.Start();
  Back();
  EXPECT_FALSE(Views().activeDialog());
}

TEST_F(Shortcuts, BackClosesDialogsDownToOneThatMustStay) {
  stage.Provide("data/templates/EscapableDialog.json", R"({"components": {"EscapableDialog": {}}})").Start();
  Views().StackDialog<EscapableDialog>(false);
  DialogHelper::DisplayConfirmDialog({.messageText = "One"}, false);
  DialogHelper::DisplayConfirmDialog({.messageText = "Two"}, true);
  // After a single press neither confirm dialog is active any more, and the one beneath them has
  // become the active dialog.
  Back();
  EXPECT_TRUE(Views().IsActiveDialog<EscapableDialog>());
  Back();
  EXPECT_TRUE(Views().IsActiveDialog<EscapableDialog>());
  // The refusal is counted over both presses and must have been logged once in total.
  EXPECT_EQ(
      CountLogged("Cannot close EscapableDialog dialog; dialog extends IBlockForceEscapableDialog interface"),
      1);
}

TEST_F(Shortcuts, BackIsDeadInATutorialAndDuringARestart) {
  stage.Start();
  TutorialManager::instance().TryActivateTutorial("TimedCross");
  stage.Wait(0.5f);
  Back();
  EXPECT_TRUE(Views().IsActiveDialog("NarratorDialog"));

  // With no tutorial dialog left, Back would normally ask about leaving the game. During a restart
  // it must not open that question either.
  GameManager::instance().StartRoutine(GameManager::instance().PreRestart());
  Back();
  EXPECT_FALSE(Views().activeDialog());
}

class BrokenTutorial : public BaseTutorial {
  // The key handler asks this of the running tutorial, so the exception is thrown in the middle of
  // handling Back.
  bool IsInescapable() const override { throw std::runtime_error("Oops"); }

  BOOST_DESCRIBE_CLASS(BrokenTutorial, (BaseTutorial), (), (), ())
};
REGISTER_TYPE(BrokenTutorial)

TEST_F(Shortcuts, AnExceptionBehindAKeyIsOnlyAWarning) {
  stage.Start();
  // The type is swapped before activation, so the familiar tutorial is created as the broken one.
  TutorialManager::instance().GetTutorialConfig("TimedCross")->typeName = "BrokenTutorial";
  TutorialManager::instance().TryActivateTutorial("TimedCross");
  Back();
  EXPECT_TRUE(HasLogged("warning: Exception with KeyboardShortcuts. Usually not a big deal: Oops"));
}

TEST_F(Shortcuts, ForceOnlyTheKindOfLevelThatIsPlayed) {
  stage.Start();
  // On the home screen there is no level to force, so each call must report that it did nothing.
  EXPECT_EQ(ForceEverything(), 0);

  const auto& puzzle = Show<ForcedPuzzleScreen>();
  EXPECT_EQ(ForceEverything(), 3);
  // Winning a puzzle first sets the score for the requested rank and only then forces the win.
  EXPECT_EQ(puzzle.calls, "rank2 win lose moves ");

  const auto& daily = Show<ForcedDailyScreen>();
  EXPECT_EQ(ForceEverything(), 3);
  // The daily level has no rank to set, and the puzzle shortcuts no longer find a target.
  EXPECT_EQ(daily.calls, "win lose moves ");
}

namespace {

struct ForcedEnd {
  const char* name;
  bool isDaily;
  // Takes a lambda or a pointer to a member function; the latter is called on the object passed
  // in.
  std::function<bool(KeyboardShortcuts&)> force;
  const char* nextView;
};

struct ShortcutsInALevel : Shortcuts, testing::WithParamInterface<ForcedEnd> {};

}  // namespace

TEST_P(ShortcutsInALevel, BringItToThatEnd) {
  const auto& [name, isDaily, force, nextView] = GetParam();
  Home::Start(stage);
  if (isDaily) {
    // The daily challenge has to be unlocked before it can be played.
    Daily::Unlock(stage);
    Daily::Play(stage);
  } else {
    Campaign::Play(stage, 0, 0);
  }
  EXPECT_TRUE(force(stage.WaitFor<KeyboardShortcuts>()));
  stage.WaitFor(nextView);
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

// Winning a campaign level needs a rank, hence the lambda. Losing and running out of moves lead to
// the same dialog there, while a lost daily challenge goes straight back to the home screen.
INSTANTIATE_TEST_SUITE_P(
    Modes, ShortcutsInALevel,
    testing::Values(
        ForcedEnd{"CampaignWon", false, [](auto& keys) { return keys.ForceWinCurrentPuzzleLevel(2); },
                  "CampaignLevelWonDialog"},
        ForcedEnd{"CampaignLost", false, &KeyboardShortcuts::ForceLoseCurrentPuzzleLevel,
                  "CampaignLevelLostDialog"},
        ForcedEnd{"CampaignOutOfMoves", false, &KeyboardShortcuts::ForceOutOfMovesCurrentPuzzleLevel,
                  "CampaignLevelLostDialog"},
        ForcedEnd{"DailyWon", true, &KeyboardShortcuts::ForceWinCurrentDailyChallengeLevel,
                  "DailyChallengeLevelCompleteDialog"},
        ForcedEnd{"DailyLost", true, &KeyboardShortcuts::ForceLoseCurrentDailyChallengeLevel, "HomeScreen"}),
    [](const auto& info) { return info.param.name; });
