#pragma once

#include "stage/Stage.h"

class TimedCrossLevelScreen;

/// Playing the timed run on the stage; its grids are played with Crossword.
namespace TimedRun {

/// In a game that is ready: gives the player that many tickets and spends one on the friends' page.
TimedCrossLevelScreen& Begin(Stage& stage, int tickets);
TimedCrossLevelScreen& WaitForTheClock(Stage& stage);  ///< until it runs and the plate is free
void RunOutOfTime(Stage& stage);                       ///< until the dialog that says so has opened

}  // namespace TimedRun
