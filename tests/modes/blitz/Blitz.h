#pragma once

#include <cstdint>
#include <string>

class BlitzFeatureMenuCell;
class BlitzLevelCompleteDialog;
class BlitzLevelScreen;
class Stage;

/// Playing the blitz on the stage. The game must be ready.
///
///   auto& screen = Blitz::Play(stage);
///   Blitz::FinishPlates(stage, 3);
///   Blitz::EndRun(stage);
namespace Blitz {

int64_t Period();                              ///< the start of the current one
BlitzFeatureMenuCell& OpenCard(Stage& stage);  ///< unlocked, and in view on the page of the modes

void Enter(Stage& stage);              ///< loads the screen, with no tutorial to get in the way
BlitzLevelScreen& Play(Stage& stage);  ///< the same, and waits until the clock runs
BlitzLevelScreen& WaitUntilPlaying(Stage& stage);
BlitzLevelScreen& Screen();  ///< the one that is open

void Find(Stage& stage, std::string word);  ///< swipes it, and waits for all that comes of it
void WaitForWords(Stage& stage);            ///< until those that were spelled have paid
void FinishPlates(Stage& stage, int count);
void UseItem(Stage& stage, const std::string& itemName);  ///< gives the player one, and taps its button

void EmptyClock(Stage& stage);  ///< in one long frame
/// Empties the clock, declines the offer and waits until the dialog has its buttons.
BlitzLevelCompleteDialog& EndRun(Stage& stage);

}  // namespace Blitz
