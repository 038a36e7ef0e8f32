#pragma once

#include <memory>
#include <string>

#include "modes/campaign/board/CampaignLevelScreen.h"
#include "stage/Stage.h"

/// Playing the campaign on the stage, in a game that is ready.
///
///   Campaign::Play(stage, Campaign::Draw("F.o. .+F", "CollectGoals", 2));
///   Campaign::Move(stage, 2);
namespace Campaign {

inline constexpr char WORLD[] = "Garden";

/// Rows from the bottom up, with blanks between them and a sign for each slot:
///   . plain   F flower   P pair   S shielded   W wilting   + - X good, bad and grim balloon
///   o O stone, hard one   g G gate, strong one   2 3 multipliers   C crate   * wand
/// It has 10 moves, and stars at 10, 100 and 300.
std::shared_ptr<PuzzleLevelConfig> Draw(const std::string& rows,
                                        const std::string& objective = "CollectGoals", int amount = 99);

CampaignLevelScreen& Play(Stage& stage, int stageIndex, int levelIndex);
CampaignLevelScreen& Play(Stage& stage, std::shared_ptr<PuzzleLevelConfig> level);  ///< as the selected one
CampaignLevelScreen& Screen();

/// Until the player may move again, or the level has ended.
void WaitForTurn(Stage& stage);
/// A word of that length, from a plate that is exchanged until it has one.
std::string FindWord(int length);
std::string Move(Stage& stage, int length);  ///< spells it, and waits for the next turn
/// Plays as somebody who knows the common words and reads the current row; buys nothing. True for a win.
bool PlayToEnd(Stage& stage);

/// The current row, in the signs of Draw.
std::string CurrentRow();

/// Fills the item bar with an item of that screen mechanic, of which the player then has three.
/// The game's own bar offers none that is aimed.
void OfferItem(const std::string& screenMechanicName);
inline constexpr char OFFERED_ITEM[] = "HintChooseSlot";
void TapItem(Stage& stage, const std::string& itemName);

}  // namespace Campaign
