/*
 * Builds crossword levels from pictures and plays them through the real screen. Sketch turns a
 * picture into a level, Draw adds the plate and ranks that the game needs, and Save and Play put
 * it into the player save and open the screen on it. From then on the functions look up the open
 * screen anew on each call, act by taps and swipes, and wait until the grid is at rest before they
 * return. Picture reads the grid back in the notation that the levels are drawn in.
 */
#include "crossword/screen/Crossword.h"

#include <algorithm>
#include <sstream>

#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/mechanics/ICrossMechanicApplicator.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "economy/items/ItemManager.h"
#include "engine/widgets/Button.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/Spelling.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

namespace {

class Drawing {
 public:
  explicit Drawing(const std::string& picture) {
    std::istringstream rows(picture);
    for (std::string row; std::getline(rows, row, '/');) m_rows.push_back(row);
  }

  int Height() const { return int(m_rows.size()); }
  // Rows may differ in length, and the longest one counts. There has to be at least one row, as
  // std::ranges::max takes no empty range.
  int Width() const { return int(std::ranges::max(m_rows, {}, &std::string::size).size()); }

  /// The word that begins there; empty where none does.
  std::string WordAt(CrossPointer head) const {
    // A letter before the head means that the word began earlier: in STONE only the S is a head. A
    // letter that stands alone is no word in this direction.
    if (LetterAt(head.GetPrevious())) return "";
    std::string word;
    for (; LetterAt(head.cell); head.MoveNext()) word += LetterAt(head.cell);
    return word.size() > 1 ? word : "";
  }

 private:
  char LetterAt(CrossCell cell) const {
    const bool isInside =
        cell.y >= 0 && cell.y < Height() && cell.x >= 0 && cell.x < std::ssize(m_rows[cell.y]);
    return isInside && m_rows[cell.y][cell.x] != '.' ? m_rows[cell.y][cell.x] : 0;
  }

  std::vector<std::string> m_rows;
};

std::string FindPlate(const std::string& word) {
  // The plate must have exactly the letters of the word, in any order, so only plates of its size
  // are searched.
  for (const auto& plate :
       *AlphaPlateManager::instance().GetPlates(AlphaPlateManager::GetSizeKey(int(word.size()))))
    if (std::ranges::is_permutation(plate->letters, word)) return plate->letters;
  throw StageError("there is no plate with the letters of " + word);
}

CrossWordConfig& EntryOf(CrossLevelConfig& level, const std::string& word) {
  for (const auto& entry : level.objectiveWords)
    if (entry->word == word) return *entry;
  throw StageError("the level has no word " + word);
}

char SymbolOf(const CrossSlotCell* cell) {
  if (!cell) return '.';
  // A mechanic is asked for first, so it hides any letter, found or hinted, that its cell may
  // show.
  if (const auto& applicator = cell->mechanicApplicator())
    return applicator->mechanic()->IsBlocking() ? '#' : applicator->mechanic()->IsKey() ? 'k' : '$';
  if (cell->IsLetterVisible()) return cell->letter();
  return cell->IsHintLetterVisible() ? char(std::tolower(cell->letter())) : '_';
}

void TapItem(Stage& stage, const std::string& itemName) {
  // The item is added first so that the player has one to spend, whatever the count was before.
  ItemManager::instance().AddItem(itemName, 1);
  stage.Tap(*Crossword::Screen().itemButtonPanel()->GetCell(itemName));
}

}  // namespace

// --- making levels

std::shared_ptr<CrossLevelConfig> Crossword::Sketch(const std::string& picture) {
  const Drawing drawing(picture);
  auto level = std::make_shared<CrossLevelConfig>();
  level->width = drawing.Width();
  level->height = drawing.Height();
  for (CrossDirection direction : {CrossDirection::Right, CrossDirection::Down}) {
    // Cells are visited row by row, which fixes the order of the words. With a width of 5, i = 26
    // is column 1 of row 5, where NEST begins in a picture like
    // "STONE/E.N../NOES./T..../...../.NEST".
    for (int i = 0; i < level->width * level->height; ++i) {
      const CrossPointer head{{i % level->width, i / level->width}, direction};
      const std::string word = drawing.WordAt(head);
      if (!word.empty())
        level->objectiveWords.push_back(CrossWordConfig::Of(CrossWord(head, word, int(word.size()))));
    }
  }
  level->firstObjective = level->objectiveWords.front()->word;

  const CrossGrid grid(*level);
  const auto isShared = [&](CrossCell cell) { return grid.GetAllWordsWithCell(cell).size() > 1; };
  // The first word is left out even if it stands alone. A challenge word stays among the objective
  // words too.
  for (const auto& word : grid.GetAllCrossWords())
    if (word != grid.GetFirstWord() && std::ranges::none_of(word->GetCells(), isShared))
      level->challengeWords.push_back(word->config);
  return level;
}

std::shared_ptr<CrossLevelConfig> Crossword::Draw(const std::string& picture) {
  const auto level = Sketch(picture);
  // The plate has only the letters of this word, so every other word of the picture has to be
  // spelled from them. Of several longest words the first is taken.
  const auto longest =
      std::ranges::max(level->objectiveWords, {}, [](const auto& entry) { return entry->word.size(); });
  level->plate = FindPlate(longest->word);
  CrossLevelManager::instance().SetLevelRanksForConfig(*level);
  return level;
}

void Crossword::Lock(CrossLevelConfig& level, const std::string& word, const std::string& keyWord, int key) {
  // The entry of the locked word carries the key: its name gives the number, and its slot the cell
  // where the key lies, on the other word.
  EntryOf(level, word).mechanicName = "Key" + std::to_string(key);
  EntryOf(level, word).mechanicSlotIds = {EntryOf(level, keyWord).head->cellId};
}

void Crossword::Save(std::shared_ptr<CrossLevelConfig> level) {
  auto model = std::make_shared<CrossLevelModel>();
  model->version = CrossLevelModel::MODEL_VERSION;
  model->playId = "drawn";
  model->levelConfig = std::move(level);
  CrossLevelManager::instance().SetCoreCrossLevel(std::move(model), /*saveUser=*/true);
}

// --- opening them

CoreCrossLevelScreen& Crossword::Play(Stage& stage) {
  // A load that is still under way has to end before the next one begins.
  stage.WaitUntil([] { return !ViewManager::instance().loadingScreen(); }, "the last screen to load");
  ViewManager::instance().LoadScreen<CoreCrossLevelScreen>(nullptr, /*playTransition=*/false,
                                                           /*showTransitionElements=*/false);
  WaitUntilPlayable(stage);
  return stage.WaitFor<CoreCrossLevelScreen>();
}

CoreCrossLevelScreen& Crossword::Play(Stage& stage, std::shared_ptr<CrossLevelConfig> level) {
  TutorialManager::instance().SkipAllTutorials();
  Save(level);
  CoreCrossLevelScreen& screen = Play(stage);
  // Compares the pointers, not the contents: an equal level from elsewhere would not do.
  if (screen.levelConfig() != level)
    throw StageError("the game does not take this level: has the plate all its words?");
  return screen;
}

BaseCrossLevelScreen& Crossword::Screen() {
  if (auto* screen = World::Find<BaseCrossLevelScreen>()) return *screen;
  throw StageError("no crossword is open");
}

void Crossword::WaitUntilPlayable(Stage& stage) {
  stage.WaitUntil(
      [] {
        // Unlike Screen(), this bears with a missing screen, as there may be none while it loads.
        const auto* screen = World::Find<BaseCrossLevelScreen>();
        return screen && !ViewManager::instance().loadingScreen() && !screen->isTransitioningLevel();
      },
      "the crossword to load");
}

void Crossword::WaitUntilSettled(Stage& stage) {
  stage.WaitUntil([] { return !Screen().IsBusy(); }, "the grid to come to rest");
}

CrossSlotCell& Crossword::Cell(const std::string& word, int index) {
  const CrossSlotPanel& panel = *Screen().slotPanel;
  if (const auto found = panel.grid().GetWord(word)) return *panel.GetCells(*found).at(index);
  throw StageError("the grid has no word " + word);
}

// --- playing them

void Crossword::Find(Stage& stage, const std::string& word) {
  WaitUntilSettled(Spell(stage, word));
}

std::string Crossword::NextWord() {
  const CrosswordPlay& play = Screen().play();
  // The first such word in the order of the grid. An empty answer can also mean that the words
  // left are all locked.
  for (const auto& word : play.grid().GetAllCrossWords())
    if (!play.IsFound(*word) && play.CanSpell(*word)) return word->word;
  return "";
}

void Crossword::Solve(Stage& stage, int words) {
  const auto level = Screen().levelConfig();  // some modes go on to the next one by themselves
  // A count of -1 moves away from 0 as it falls, so then only the level or the lack of a next word
  // ends the loop. The level is compared first, so that no word of a following one is played.
  for (; words != 0 && Screen().levelConfig() == level && !NextWord().empty(); --words) {
    const std::string word = NextWord();
    Find(stage, word);
    // The same word coming up again was not taken, and the loop would swipe it forever.
    if (Screen().levelConfig() == level && NextWord() == word)
      throw StageError("the grid does not take " + word);
  }
}

void Crossword::OpenNextLevel(Stage& stage) {
  const auto last = Screen().levelConfig();
  stage.WaitFor("NextButton");
  stage.Wait(0.1f);  // until it is large enough to be hit
  stage.Tap("NextButton").WaitUntil([&] { return Screen().levelConfig() != last; }, "the next level");
}

void Crossword::UseItem(Stage& stage, const std::string& itemName) {
  TapItem(stage, itemName);
  // The grid is also at rest before the item has begun to act, so waiting for that alone could end
  // too early.
  stage.Wait(0.3f);
  WaitUntilSettled(stage);
}

void Crossword::HintAt(Stage& stage, CrossSlotCell& cell) {
  TapItem(stage, "HintChooseSlot");
  stage.Wait(0.3f);
  // The first tap chooses the cell, and the second confirms it and spends the item.
  stage.Tap(*cell.button).Tap(*cell.confirmButton).Wait(0.3f);
  WaitUntilSettled(stage);
}

std::string Crossword::Picture() {
  const CrossSlotPanel& panel = *Screen().slotPanel;
  // Covers only the part of the grid that has slots, so empty rows and columns around a drawing do
  // not come back.
  const CrossGrid::MinMax box = panel.grid().GetSlotsMinMax();
  std::string picture;
  for (int y = box.minY; y <= box.maxY; ++y) {
    if (y > box.minY) picture += '/';
    for (int x = box.minX; x <= box.maxX; ++x) picture += SymbolOf(panel.GetCell(CrossCell{x, y}));
  }
  return picture;
}
