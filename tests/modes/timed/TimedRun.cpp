/*
 * Takes a timed run through its stages for tests and views: pays for it, waits for its clock and
 * lets the time run out. Begin comes first, WaitForTheClock follows it and each finished grid, and
 * RunOutOfTime needs a running clock. The views registered at the end are built from the same
 * steps.
 */
#include "modes/timed/TimedRun.h"

#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Clock.h"
#include "modes/timed/TimedCrossLevelScreen.h"
#include "stage/Script.h"
#include "ui/features/FeatureLockHelper.h"
#include "ui/home/CharacterHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

namespace TimedRun {

TimedCrossLevelScreen& Begin(Stage& stage, int tickets) {
  Progress::GoToStars(80);
  // The run's button is on the character page, so that feature is unlocked by hand and not left to
  // the star count.
  FeatureLockHelper::SetFeatureLockState(FeatureLockHelper::GetFeatureLockConfigByName("Characters"),
                                         FeatureLockHelper::LockState::Unlocked);
  // Sets the amount and does not add to it, so tickets left from an earlier run are gone.
  ResourceManager::instance().SetResourceAmount("TimedCrossToken", tickets);
  Home::Open<CharacterHomeScreenPanel>(stage);
  return stage.Tap("TimedRunButton").WaitFor<TimedCrossLevelScreen>();
}

TimedCrossLevelScreen& WaitForTheClock(Stage& stage) {
  stage.WaitUntil(
      [] {
        // Looked up anew at each poll, because playing again replaces the screen; while there is
        // none, the wait goes on.
        const auto* screen = World::Find<TimedCrossLevelScreen>();
        return screen && screen->clock().isTiming() && !ViewManager::instance().activeDialog();
      },
      "the clock to run");
  return stage.WaitFor<TimedCrossLevelScreen>();
}

void RunOutOfTime(Stage& stage) {
  // Longer than any run the tests set up, of which the longest lasts 300 seconds.
  Clock::Advance(600);
  stage.WaitFor("TimedCrossLevelOverDialog");
  stage.Wait(0.5f);
}

}  // namespace TimedRun

namespace {

void RunAWhile(Stage& stage, int tickets) {
  TimedRun::Begin(Home::SkipOpening(stage), tickets);
  TimedRun::WaitForTheClock(stage);
  Crossword::Solve(stage);
  // The clock stands while the next grid loads; solving before it runs again would be too early.
  TimedRun::WaitForTheClock(stage);
  stage.Wait(0.5f);
  Crossword::Solve(stage, 1);
}

void AskToPlayAgain(Stage& stage, int tickets) {
  RunAWhile(stage, tickets);
  TimedRun::RunOutOfTime(stage);
  stage.Tap("AcceptButton").WaitFor("TimedCrossLevelPlayAgainDialog");
}

const StageView g_screen("TimedCrossLevelScreen", [](Stage& stage) {
  RunAWhile(stage, 1);
  Clock::Advance(15);
  stage.Wait(1);
});
const StageView g_over("TimedCrossLevelOverDialog", [](Stage& stage) {
  RunAWhile(stage, 1);
  TimedRun::RunOutOfTime(stage);
});
// Begin spends one ticket, so two leave one to play again with, and one leaves none for the view
// below.
const StageView g_again("TimedCrossLevelPlayAgainDialog", [](Stage& stage) { AskToPlayAgain(stage, 2); });
const StageView g_noTicket("TimedCrossLevelPlayAgainDialog_NoTicket",
                           [](Stage& stage) { AskToPlayAgain(stage, 1); });

}  // namespace
