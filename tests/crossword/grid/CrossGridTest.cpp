/*
 * Tests the grid that is built from a level: cell ids, its bounds, crossings, entries it must
 * leave out, and clearing a word. Most tests write a small level as JSON, build the grid from it
 * and compare either its picture or the words it returns.
 */
#include "crossword/grid/CrossGrid.h"
#include "crossword/grid/GridText.h"
#include "crossword/level/CrossLevelConfig.h"
#include "engine/core/Json.h"
#include "stage/Expect.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::shared_ptr<CrossLevelConfig> LevelWith(const std::string& words) {
  return ReadJson<CrossLevelConfig>(R"({ "width": 10, "height": 10, "objectiveWords": [)" + words + "] }");
}

// STONE runs from {1, 3} to {5, 3} and NOTE from {3, 2} down to {3, 5}, so they share the O at {3,
// 3}. The 4 shows that a direction may also come as a number, here for Down.
constexpr const char* STONE_AND_NOTE = R"(
  { "word": "STONE", "head": { "cellId": "0103", "direction": "Right" } },
  { "word": "NOTE", "head": { "cellId": "0302", "direction": 4 } })";

// The column comes first, then the row: 10 and 3 give 0A and 03. Text of another length, in lower
// case, or with a sign or a space is refused rather than read halfway.
TEST(CrossCell, IdsAreTwoPairsOfUpperCaseHexDigits) {
  EXPECT_EQ((CrossCell{10, 3}.GetId()), "0A03");
  EXPECT_EQ(CrossCell::FromId("1F0B"), (CrossCell{31, 11}));
  for (const char* id : {"", "0a03", "A03", "0A03 ", "-103", "XYZW", "FFFFFFFFFF"})
    EXPECT_EQ(CrossCell::FromId(id), std::nullopt) << id;
}

TEST(CrossGrid, HasSixCellsMoreThanItsLevelEachWay) {
  const CrossGrid grid(10, 8);
  EXPECT_TRUE(grid.Contains({15, 13}));
  EXPECT_TRUE(grid.IsCellWithinConfigSize({9, 7}));
  for (const CrossCell cell : {CrossCell{16, 0}, {0, 14}, {-1, 0}, {0, -1}})
    EXPECT_FALSE(grid.Contains(cell));
  for (const CrossCell cell : {CrossCell{10, 0}, {0, 8}}) EXPECT_FALSE(grid.IsCellWithinConfigSize(cell));
  // An absurd size is cut down instead of being allocated.
  EXPECT_EQ(CrossGrid(2'000'000'000, -5).GetWidth(), CrossLevelConfig::MAX_SIZE);
}

TEST(CrossGrid, CrossingWordsShareACell) {
  const CrossGrid grid(*LevelWith(STONE_AND_NOTE));
  const auto stone = grid.GetWord("STONE"), note = grid.GetWord("NOTE");

  EXPECT_EQ(GetGridText(grid), "..N..\nSTONE\n..T..\n..E..\n");
  EXPECT_THAT(grid.GetAllWordsWithCell({3, 3}), ElementsAre(stone, note));
  EXPECT_THAT(grid.GetAllWordsWithHead({3, 2}), ElementsAre(note));
  // The middle of STONE is at {3, 3} and that of NOTE at {3, 3.5}, half a cell apart.
  EXPECT_EQ(note->GetDisplacementToWord(*stone), Vector2(0, 0.5f));
}

TEST(CrossGrid, LeavesOutWhatHasNoPlaceAndCutsWordsAtTheEdge) {
  // Entries that are null or lack a head or a word are skipped, and so is TEN, whose 10 is
  // hexadecimal for column 16, one past the last. STONE starts in column 13 and keeps the three
  // letters that fit up to column 15.
  const CrossGrid grid(
      *LevelWith(R"(null, { "word": "ONE" }, { "head": { "cellId": "0000", "direction": "Down" } },
    { "word": "TEN", "head": { "cellId": "1000", "direction": "Down" } },
    { "word": "NET", "head": { "cellId": "", "direction": "Down" } },
    { "word": "STONE", "head": { "cellId": "0D00", "direction": "Right" } })"));

  ASSERT_EQ(grid.GetAllCrossWords().size(), 1u);
  EXPECT_EQ(GetGridText(grid), "STO\n");
  EXPECT_EQ(grid.GetWord("STONE")->GetCells().size(), 3u);
}

// Challenge words are matched by identity: a copy with equal contents does not count, the shared
// entry itself does.
TEST(CrossGrid, KnowsAChallengeWordOnlyByTheVerySameEntry) {
  const auto level = LevelWith(STONE_AND_NOTE);
  level->challengeWords = {std::make_shared<CrossWordConfig>(*level->objectiveWords[1])};
  EXPECT_THAT(CrossGrid(*level).GetChallengeCrossWords(), IsEmpty());

  level->challengeWords = {level->objectiveWords[1]};
  const CrossGrid grid(*level);
  EXPECT_THAT(grid.GetChallengeCrossWords(), ElementsAre(grid.GetWord("NOTE")));
}

TEST(CrossGrid, AClearedWordLeavesItsCrossings) {
  CrossGrid grid(*LevelWith(STONE_AND_NOTE));
  grid.ClearWord(*grid.GetWord("STONE"));
  EXPECT_EQ(GetGridText(grid), "N\nO\nT\nE\n");
  // The T belonged to STONE alone, while the O at {3, 3} stays for NOTE.
  EXPECT_FALSE(grid.HasLetter({2, 3}));
}

}  // namespace
