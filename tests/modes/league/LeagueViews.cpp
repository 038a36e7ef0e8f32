/*
 * Registers two views of the league, a grid partly filled and the dialog after a win, both reached
 * through PlayLeague.
 */
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "stage/Script.h"
#include "ui/home/Home.h"

namespace {

void PlayLeague(Stage& stage) {
  Home::SkipOpening(stage);
  Progress::GoToLeague();
  // Home loads after the progress is set, since the League button shows up only then.
  Home::Load(stage);
  Crossword::WaitUntilPlayable(stage.Tap("League"));
}

const StageView g_screen("LeagueCrossLevelScreen", [](Stage& stage) {
  PlayLeague(stage);
  // Two words leave the grid unfinished, so no dialog covers it.
  Crossword::Solve(stage, 2);
  stage.Wait(1);
});
const StageView g_won("LeagueCrossLevelCompleteDialog", [](Stage& stage) {
  PlayLeague(stage);
  Crossword::Solve(stage);
  stage.WaitFor("NextButton");
});

}  // namespace
