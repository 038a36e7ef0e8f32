#pragma once

#include <memory>
#include <string>

#include "crossword/level/CrossLevelConfig.h"
#include "stage/Stage.h"

class BaseCrossLevelScreen;
class CoreCrossLevelScreen;
class CrossSlotCell;

/// Playing crosswords on the stage, in any of their modes.
///
///   auto& screen = Crossword::Play(stage, Crossword::Draw("STONE/..N../.NET."));
///   Crossword::Find(stage, "ONE");
///   Crossword::Solve(stage);
namespace Crossword {

/// A level from a picture whose rows are parted by "/": every run of letters is a word, those across first.
/// One that crosses no other is a challenge word, and the first objective is the first word.
std::shared_ptr<CrossLevelConfig> Sketch(const std::string& picture);
/// With the plate of its longest word and the supply's ranks. The game must be ready.
std::shared_ptr<CrossLevelConfig> Draw(const std::string& picture);
/// Locks the word with the key of that number, which lies on the head of `keyWord`.
void Lock(CrossLevelConfig& level, const std::string& word, const std::string& keyWord, int key = 1);
/// Puts it into the player save as the core level in progress.
void Save(std::shared_ptr<CrossLevelConfig> level);

/// Loads the core screen, with the saved level or a new one, and waits until it can be played.
CoreCrossLevelScreen& Play(Stage& stage);
/// With that level, and with no tutorial to get in the way.
CoreCrossLevelScreen& Play(Stage& stage, std::shared_ptr<CrossLevelConfig> level);

BaseCrossLevelScreen& Screen();  ///< the one that is open
void WaitUntilPlayable(Stage& stage);
void WaitUntilSettled(Stage& stage);  ///< no letter is appearing, and no lock opening
CrossSlotCell& Cell(const std::string& word, int index = 0);

/// Swipes the word, and waits for all that comes of it.
void Find(Stage& stage, const std::string& word);
/// A word of the grid that is neither found nor locked; empty when there is none.
std::string NextWord();
/// Finds that many words, or all.
void Solve(Stage& stage, int words = -1);

/// Goes on after a win. The next level is there then, but still behind the clouds.
void OpenNextLevel(Stage& stage);

/// Gives the player the item and uses it: "Hint" or "HintAllWords".
void UseItem(Stage& stage, const std::string& itemName);
void HintAt(Stage& stage, CrossSlotCell& cell);

/// The grid as Draw takes it: found letters are large, hinted ones small; "_" is a blank, "#" a lock, "k" a
/// key and "$" any other mechanic.
std::string Picture();

}  // namespace Crossword
