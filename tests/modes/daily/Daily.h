#pragma once

#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "stage/Stage.h"

class DailyChallengeFeatureMenuCell;
class DailyChallengeLevelScreen;

/// Playing the daily challenge on the stage.
///
///   Daily::Unlock(stage);
///   Daily::Play(stage);
///   Daily::Win(stage);
namespace Daily {

DateTime Today();             ///< at the studio
void Unlock(Stage& stage);    ///< in a game that is ready; skips the tutorials too
void SkipToLevel(int level);  ///< today's; those before it count as won
DailyChallengeFeatureMenuCell& OpenCell(Stage& stage);
DailyChallengeLevelScreen& Play(Stage& stage);  ///< today's next level, from its card
DailyChallengeLevelScreen& WaitUntilPlayable(Stage& stage);

DailyChallengeLevelScreen& Screen();
std::vector<std::string> WordsLeft();  ///< that count; the most points first
void Win(Stage& stage);                ///< with the best words, up to the dialog's buttons
/// Spells the poorest words until no move is left, and takes their points away so that they never win.
void RunOutOfMoves(Stage& stage);

}  // namespace Daily
