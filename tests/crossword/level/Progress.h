#pragma once

#include "crossword/level/ProgressionManager.h"

/// Puts the player at a point of the progression as if they had played there: stars, the number of the level,
/// the opening levels used, the chest and the map all agree. No level is in progress and no comic waits. The
/// game must be ready; a screen that is open shows the change once it is loaded again.
///
///   Progress::GoTo({.world = 2, .scene = 3, .stage = 1});
namespace Progress {

void GoTo(ProgressionPosition position);
void GoToStars(int totalMarks);
void GoToLevel(int level);  ///< the next one to be played, counted from 1
void GoToLeague();          ///< all stages are full

}  // namespace Progress
