/*
 * Checks the timed run, first its clock and the fitting of its music as plain arithmetic, then
 * whole runs on the stage. In the fixture, Run begins a run and waits for its clock, SolveGrid
 * finishes a grid and waits for the clock again, and EndRun lets the time run out and goes on to
 * the play-again dialog. The number of tickets given to Run includes the one it spends, so Run(2)
 * leaves one. The longer tests follow that ticket, and the gems earned, through leaving, killing
 * and playing again.
 */
#include "content/audio/AudioManager.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/screen/Crossword.h"
#include "engine/core/Clock.h"
#include "engine/text/Label.h"
#include "modes/ModeFixture.h"
#include "modes/timed/TimedCrossFeatureBadge.h"
#include "modes/timed/TimedCrossLevelOverDialog.h"
#include "modes/timed/TimedCrossLevelPlayAgainDialog.h"
#include "modes/timed/TimedCrossLevelScreen.h"
#include "modes/timed/TimedRun.h"
#include "modes/timed/TimedRunMusic.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/CharacterHomeScreenPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

using testing::IsEmpty;

// --- the rules

TEST(TimedRunClock, ChargesTheTimeAwayAndGivesBackTheTimeOfALoad) {
  TimedRunClock clock(60);
  double now = 100;
  // Moves the ticks and the time of day together, four frames to the second. A quarter is exact in
  // binary, so the sums come out whole and can be compared for equality.
  const auto play = [&](int seconds) {
    for (int frame = 0; frame < seconds * 4; ++frame) clock.Tick(0.25f, now += 0.25);
    return clock.secondsRemaining();
  };
  EXPECT_EQ(play(5), 60) << "not started";
  clock.Start(now);
  EXPECT_EQ(play(10), 50);

  clock.Pause();
  EXPECT_EQ(play(3), 50);
  // Resume is told how long the load took. Those three seconds went by on `now` during the pause
  // and are forgiven, so one more second of play gives 50 - 1 = 49.
  clock.Resume(3);
  EXPECT_EQ(play(1), 49);

  // Time passes here without a tick, as when the app is away, and the next tick charges it: 49 -
  // 20 - 1 = 28.
  now += 20;
  EXPECT_EQ(play(1), 28);
  EXPECT_EQ(play(27), 1);
  EXPECT_EQ(play(1), 0);
  // Seconds given back after the end must not bring the clock to life again.
  clock.Resume(5);
  EXPECT_FALSE(clock.isTiming());
}

TEST(TimedRunMusic, TheIntrosLastRoundEndsWhereTheOutroBegins) {
  const auto fit = [](float run, float intro) {
    const auto music = TimedRunMusic::Fit(run, /*overhang=*/4, intro, /*outroLength=*/20);
    return std::tuple(music.introStart, music.introTime, music.outroStart);
  };
  // The run and its overhang make 64 seconds; less 20 for the outro, 44 are left to the intro.
  // Begun 4 seconds in, it plays 12 + 16 + 16 = 44, so a round ends exactly where the outro
  // starts.
  EXPECT_EQ(fit(60, 16), std::tuple(4, 44, 0));
  // 10 + 4 - 20 is below zero, so no intro fits. The outro is entered at its length less the run,
  // 20 - 10 = 10, and in the case below, which has no intro, at 20 - 60 = -40.
  EXPECT_EQ(fit(10, 16), std::tuple(0, 0, 10)) << "too short for the intro";
  EXPECT_EQ(fit(60, 0), std::tuple(0, 0, -40));
}

// --- a run

class TimedRunScreen : public ModeFixture {
 protected:
  TimedCrossLevelScreen& Run(int tickets) {
    TimedRun::Begin(Home::Start(stage), tickets);
    return TimedRun::WaitForTheClock(stage);
  }
  // Needs a running clock. The dialog with the result comes first, and its AcceptButton leads to
  // the one returned.
  TimedCrossLevelPlayAgainDialog& EndRun() {
    TimedRun::RunOutOfTime(stage);
    auto& dialog = stage.Tap("AcceptButton").WaitFor<TimedCrossLevelPlayAgainDialog>();
    stage.Wait(0.5f);
    return dialog;
  }
  std::string ClockShown() { return stage.Find<Label>("Hud/Timer/Text").GetText(); }
  static int Tickets() { return AmountOf("TimedCrossToken"); }

  /// Solves grids until one has a word to spare, and gives it; `cells` counts theirs.
  std::string FindExtraWord(int& cells) {
    // A grid that uses every word of its plate has none to spare, so it is solved and the next one
    // is searched. Its cells earn gems too, which is why they are added for the caller.
    while (true) {
      const auto& screen = Crossword::Screen();
      for (const std::string& word : screen.plateEntry().plateConfig()->GetWordsWithMinLength(3))
        if (!screen.slotPanel->grid().GetWord(word)) return word;
      cells += SolveGrid();
    }
  }
  int SolveGrid() {
    // Counted first, because by the time the clock runs again the panel shows the next grid.
    const int cells = int(Crossword::Screen().slotPanel->GetCells().size());
    Crossword::Solve(stage);
    TimedRun::WaitForTheClock(stage);
    stage.Wait(0.4f);
    return cells;
  }
};

TEST_F(TimedRunScreen, BeginsAfterQuillAndTheCountdownAndLastsItsSeconds) {
  stage.Amend("data/config/CrossLevelsConfig.json", R"({ "timedCrossLevelSeconds": 8 })");
  Home::Start(stage);
  TutorialManager& tutorials = TutorialManager::instance();
  // Makes the explanation due, so that it comes before the countdown.
  tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig("TimedCross"), false);
  auto& screen = TimedRun::Begin(stage, 1);
  Home::HearQuillOut(stage);
  stage.WaitFor("TimedCountdownDialog");
  // Well into the countdown the clock still stands at the full eight seconds; it must start within
  // one second more.
  stage.Wait(3.3f);
  EXPECT_FALSE(screen.clock().isTiming());
  EXPECT_EQ(ClockShown(), "0:08");

  stage.WaitUntil([&] { return screen.clock().isTiming(); }, "the start", 1);
  const double start = Clock::GameTime();
  stage.WaitFor<TimedCrossLevelOverDialog>();
  // The start and the end are noticed only at a frame, hence the tolerance.
  EXPECT_NEAR(Clock::GameTime() - start, 8, 0.1);
  EXPECT_EQ(ClockShown(), "0:00");
  EXPECT_EQ(Statistic("TimeCrossMode_LevelStarted"), 1);
}

TEST_F(TimedRunScreen, CellsAndExtraWordsPayOnceAndTheEndOnlyReportsThem) {
  // Five minutes, so that the search for an extra word cannot run out of time over several grids.
  stage.Amend("data/config/CrossLevelsConfig.json",
              R"({ "timedCrossLevelExtraWordResourceAmount": 5, "timedCrossLevelSeconds": 300 })");
  auto& screen = Run(1);
  const int gems = Gems();
  int cells = SolveGrid();
  SkipSeconds(400 * 24 * 3600);  // the run goes by real seconds, whatever the calendar says
  const std::string extraWord = FindExtraWord(cells);
  Crossword::Find(stage, extraWord);
  // The second time must pay nothing; it would add another 5 to the sum below.
  Crossword::Find(stage, extraWord);
  Crossword::UseItem(stage, "Hint");
  // The cells of the solved grids, 5 for the extra word and 1 for the cell the hint opens.
  const int earned = cells + 5 + 1;
  EXPECT_EQ(AudioManager::instance().activeMusicName, MusicName::TimedLevelIntro);

  TimedRun::RunOutOfTime(stage);
  EXPECT_EQ(stage.WaitFor<TimedCrossLevelOverDialog>().scoreText->GetText(), std::to_string(earned));
  // The gems were paid during play. A dialog that paid its total once more would double the gain.
  EXPECT_EQ(Gems(), gems + earned);
  EXPECT_EQ(Statistic("Resource_Premium_TimeCrossMode_Earned"), earned);
  // Stops the test if there is no such row, since the next check indexes it; the same goes for the
  // rows below.
  ASSERT_EQ(Transactions("TimedCrossLevelWon").size(), 1u);
  EXPECT_EQ(Transactions("TimedCrossLevelWon")[0]["hard_currency_change"], Value(earned));
  ASSERT_EQ(Rows("play_starts").size(), 1u);
  ASSERT_EQ(Rows("play_ends").size(), 1u);
  EXPECT_EQ(Rows("play_ends")[0]["play_id"], Rows("play_starts")[0]["play_id"]);
  EXPECT_EQ(Rows("play_ends")[0]["levels_completed"], Value(screen.levelsCompleted()));
  // The length of the run and no more, although the clock was moved on by 600 seconds to end it.
  EXPECT_EQ(Rows("play_ends")[0]["time_spent_in_mode"], Value(300));
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(TimedRunScreen, AnotherRunCostsATicketAndWithoutOneTheWayLeadsToTheFriends) {
  // The Ref turns empty when its screen is destroyed, which is how the wait below tells the next
  // run from this one.
  const Ref<TimedCrossLevelScreen> first = Run(2);
  SolveGrid();
  EndRun();
  stage.Tap("InfoButton").WaitFor("GameHelpDialog");
  stage.Wait(0.5f);
  stage.Tap("GameHelpDialog/CloseButton").Wait(1);

  stage.Tap("PlayAgainButton");
  stage.WaitUntil([&] { return !first; }, "the next run");
  EXPECT_EQ(TimedRun::WaitForTheClock(stage).levelsCompleted(), 0);
  EXPECT_EQ(ClockShown(), "1:00");
  // One ticket went to the first run and one to the second, and so the next dialog has its play
  // button disabled.
  EXPECT_EQ(Tickets(), 0);

  EXPECT_FALSE(EndRun().playButton->IsInteractable());
  stage.Tap("HomeButton");
  WaitForHome();
  stage.Tap("TimedRunButton");  // it is on the page in view
  EXPECT_EQ(Funnel("CharacterSystem"), "6 7 8 9 7 8 10 11 12 14 7 8 10 11 12 13");
}

TEST_F(TimedRunScreen, TheBackKeyLeadsHomeAndSpendsNothing) {
  Run(2);
  EndRun();
  stage.Key(Key::Escape);
  WaitForHome();
  // Two tickets less the one for the run: the key on the play-again dialog goes home without
  // buying another.
  EXPECT_EQ(Tickets(), 1);
}

TEST_F(TimedRunScreen, TheBackKeySkipsNeitherTheCountdownNorTheResult) {
  const auto& screen = TimedRun::Begin(Home::Start(stage), 1);
  stage.WaitFor("TimedCountdownDialog");
  stage.Wait(0.5f);
  // A countdown cut short would have the clock running at once. The wait below shows that the run
  // still starts in its turn.
  stage.Key(Key::Escape);
  EXPECT_FALSE(screen.clock().isTiming());

  TimedRun::WaitForTheClock(stage);
  // Open when the time runs out, so the result has to take its place, and it must not come back
  // once the player is home.
  DialogHelper::DisplayShopDialog({}, "", /*hideCurrentDialog=*/true, /*closeAfterSuccessfulPurchase=*/true);
  TimedRun::RunOutOfTime(stage);
  stage.WaitFor<TimedCrossLevelOverDialog>();
  stage.Wait(0.5f);
  // The key leaves the result open; otherwise there would be no AcceptButton to tap.
  stage.Key(Key::Escape).Tap("AcceptButton").WaitFor<TimedCrossLevelPlayAgainDialog>();
  stage.Wait(0.5f);
  stage.Tap("HomeButton");
  WaitForHome();
  EXPECT_EQ(ViewManager::instance().activeDialog(), nullptr) << "the shop must not open by itself";
}

TEST_F(TimedRunScreen, LeavingDuringALoadOrInTheLastSecondLeavesNothingBehind) {
  auto& screen = Run(1);
  const auto solved = screen.levelConfig();
  screen.ForceWin(/*forceResolve=*/true);
  // The config changes while the move to the next grid is still going on, which is the moment to
  // leave at; the assertion makes sure it was not missed.
  stage.WaitUntil([&] { return screen.levelConfig() != solved; }, "the next grid");
  ASSERT_TRUE(screen.isTransitioningLevel());
  Home::Load(stage);

  TimedRun::Begin(stage, 1);
  TimedRun::WaitForTheClock(stage);
  SolveGrid();
  LeaveByTheMenu();
  stage.WaitFor("NarratorConfirmDialog");
  stage.Wait(0.5f);
  stage.Tap("AcceptButton");
  // The time runs out after the player has agreed to leave but before home is there. No result may
  // open and no win may be booked.
  Clock::Advance(600);
  WaitForHome();
  EXPECT_EQ(ViewManager::instance().activeDialog(), nullptr);
  EXPECT_THAT(Transactions("TimedCrossLevelWon"), IsEmpty());
}

TEST_F(TimedRunScreen, ATapOnHomeDoesNotCostTheRunUnasked) {
  auto& screen = Run(2);
  LeaveByTheMenu();
  stage.WaitFor("NarratorConfirmDialog");
  stage.Wait(0.5f);
  // Declining closes the question and the same run goes on, clock and grid alike.
  stage.Tap("CancelButton").Wait(1);
  EXPECT_TRUE(screen.clock().isTiming());
  SolveGrid();

  LeaveByTheMenu();
  // The time runs out while the question is being asked. The end of the run takes over, and the
  // question must not be waiting at home.
  EndRun();
  stage.Tap("HomeButton");
  WaitForHome();
  EXPECT_EQ(ViewManager::instance().activeDialog(), nullptr) << "there was nothing left to ask";
}

TEST_F(TimedRunScreen, AKillKeepsTheGemsButNotTheRun) {
  Run(2);
  const int gems = Gems() + SolveGrid();
  KillAndRelaunch();
  EXPECT_EQ(Gems(), gems);
  // The clock had started, so the kill does not give the ticket back: 2 - 1 = 1.
  EXPECT_EQ(Tickets(), 1);
}

TEST_F(TimedRunScreen, AKillAfterItsEndKeepsWhatItHasCounted) {
  stage.Amend("data/config/CrossLevelsConfig.json", R"({ "timedCrossLevelSeconds": 30 })");
  Run(1);
  const int earned = SolveGrid();
  TimedRun::RunOutOfTime(stage);
  // RunOutOfTime returns once the result is open, so the kill comes after the earnings are
  // counted.
  KillAndRelaunch();
  EXPECT_EQ(Statistic("Resource_Premium_TimeCrossMode_Earned"), earned);
}

TEST_F(TimedRunScreen, ATicketIsSpentWhenTheClockStartsAndNeverComesBackTwice) {
  for (const bool playsAgain : {false, true}) {
    SCOPED_TRACE(playsAgain ? "paid for after a run" : "paid for on the friends' page");
    const auto pay = [&] {
      // Three tickets when a whole run is played first, else two, so that both ways hold two just
      // before the run under test is paid.
      TimedRun::Begin(Home::SkipOpening(stage), playsAgain ? 3 : 2);
      if (!playsAgain) return;
      const Ref<TimedCrossLevelScreen> first = TimedRun::WaitForTheClock(stage);
      EndRun();
      stage.Tap("PlayAgainButton");
      stage.WaitUntil([&] { return !first; }, "the next run");
    };
    Start();
    pay();
    KillInThisFrame();  // before the level is there
    EXPECT_EQ(Tickets(), 2);

    pay();
    // The ticket has already left the balance during the countdown, though it is not yet lost for
    // good.
    stage.WaitFor("TimedCountdownDialog");
    EXPECT_EQ(Tickets(), 1);
    // The first kill gives the ticket back. The second must find nothing to give back, or the
    // balance would be 3.
    for (int kills = 0; kills < 2; ++kills) {
      KillInThisFrame();
      EXPECT_EQ(Tickets(), 2);
    }

    pay();
    TimedRun::WaitForTheClock(stage);
    // From the start of the clock on, the ticket stays spent.
    KillInThisFrame();
    EXPECT_EQ(Tickets(), 1);
    stage.Quit();
  }
}

TEST_F(TimedRunScreen, TheBadgeCountsTheRunsThatCanBePaid) {
  stage.Amend("data/config/CrossLevelsConfig.json", R"({ "costToPlayTimedLevel": { "amount": 3 } })");
  Home::Start(stage);
  const auto& page = Home::Open<CharacterHomeScreenPanel>(stage);
  // At 3 tickets a run, 7 pay for two, 4 for one and 2 for none; the remainder is not counted.
  for (const auto& [tickets, runs] : {std::pair{7, 2}, {4, 1}, {2, 0}}) {
    SetAmount("TimedCrossToken", tickets);
    stage.Wait(0.2f);
    EXPECT_EQ(page.playButtonBadge->badgeCount(), runs);
  }
}

TEST_F(TimedRunScreen, TheNextGridCostsNoTime) {
  auto& screen = Run(1);
  for (int grid = 0; grid < 4; ++grid) {
    screen.ForceWin(/*forceResolve=*/true);
    // Lets the win take hold, since the wait below could otherwise be satisfied by the clock of
    // the grid just won.
    stage.Wait(0.1f);
    TimedRun::WaitForTheClock(stage);
  }
  stage.Wait(1.1f);
  // Four changes of grid and more than a second of play together may take at most one second off
  // the sixty.
  EXPECT_GE(screen.clock().secondsRemaining(), 59);
}
