/*
 * Tests how words are laid into a grid: where a single word may go, in which order a list is
 * worked off, and where challenge words end up. The generator writes into the fixture's grid, so
 * the tests read the outcome there, mostly as a text picture, and ask the generator for the words
 * left over.
 */
#include "crossword/grid/CrossGridGenerator.h"
#include "crossword/grid/GridText.h"
#include "stage/Expect.h"

namespace {

using enum CrossDirection;
using testing::ElementsAre;

class GridGeneration : public testing::Test {
 protected:
  // The default of 99 is more than these lists hold, so the whole list is tried.
  void Generate(CrossGridGenerator::Words words, int desired = 99) {
    generator.SetObjectiveWordsList(std::move(words));
    generator.GenerateCrossPuzzle(desired);
  }

  // The grid is declared first because the generator is built from it.
  CrossGrid grid{14, 14};
  CrossGridGenerator generator{grid};
};

TEST_F(GridGeneration, AWordFitsOnlyWhereItTouchesNothingButItsCrossing) {
  // The letters of STONE fill columns 4 to 8 of row 7. NOT going down from {6, 6} therefore has
  // its O on the O at {6, 7}, while from {5, 6} its O would meet the T.
  grid.PlaceWord({{4, 7}, Right}, "STONE");
  const struct {
    const char* what;
    CrossPointer head;
    const char* word;
    std::vector<CrossCell> crossings;
    bool fits;
  } cases[] = {
      {"across", {{6, 6}, Down}, "NOT", {{6, 7}}, true},
      {"across, unannounced", {{6, 6}, Down}, "NOT", {}, false},
      {"across another letter", {{5, 6}, Down}, "NOT", {{5, 7}}, false},
      {"alongside", {{4, 8}, Right}, "NOT", {}, false},
      {"a row apart", {{4, 9}, Right}, "NOT", {}, true},
      {"ending at it", {{6, 4}, Down}, "NOT", {}, false},
      {"beginning at it", {{9, 7}, Right}, "NOT", {}, false},
      {"over it the same way", {{4, 7}, Right}, "STONES", {{4, 7}}, false},
      {"up to the edge", {{11, 0}, Right}, "NOT", {}, true},
      {"out of the area", {{12, 0}, Right}, "NOT", {}, false},
      {"from beside the grid", {{0, -1}, Down}, "NOT", {}, false},
  };
  for (const auto& [what, head, word, crossings, fits] : cases)
    EXPECT_EQ(generator.CanFitWordExactly(head, word, crossings, {}, false), fits) << what;

  // The last argument opens the margin of six cells beyond the 14: columns 12 to 14 are now
  // allowed, but 18 to 20 still run past column 19.
  EXPECT_TRUE(generator.CanFitWordExactly({{12, 0}, Right}, "NOT", {}, {}, true));
  EXPECT_FALSE(generator.CanFitWordExactly({{18, 0}, Right}, "NOT", {}, {}, true));
}

TEST_F(GridGeneration, AWordWithoutAPlaceGetsAnotherTryBeforeEachLaterOne) {
  // DIG shares no letter with CAT and has to wait until TWINS brings an I. OHO shares none with
  // the other three and stays unplaced.
  Generate({"CAT", "DIG", "TWINS", "OHO"}, /*desired=*/3);

  EXPECT_EQ(grid.GetFirstWord()->GetHead(), (CrossPointer{{4, 7}, Right}));
  EXPECT_EQ(GetGridText(grid), "CAT.\n..W.\n.DIG\n..N.\n..S.\n");
  EXPECT_THAT(generator.GetUnplacedList(), ElementsAre("OHO"));
}

TEST_F(GridGeneration, ARepeatedLetterCrossesAtItsFirstPlace) {
  Generate({"CAT", "TOOT"});
  EXPECT_EQ(GetGridText(grid), "CAT\n..O\n..O\n..T\n");
}

TEST_F(GridGeneration, ChallengeWordsStartBelowFromAlternateSides) {
  Generate({"STONE"});
  // Row 14 is the first one below the area. NOTE from column 10 ends in column 13, the area's
  // last, and TEN then starts at the opposite side.
  EXPECT_EQ(generator.TryPlaceChallengeWordAtBottom("NOTE")->GetHead().cell, (CrossCell{10, 14}));
  EXPECT_EQ(generator.TryPlaceChallengeWordAtBottom("TEN")->GetHead().cell, (CrossCell{0, 14}));
  EXPECT_EQ(generator.TryPlaceChallengeWordAroundBorder("ONE")->GetHead(), (CrossPointer{{15, 5}, Down}));
  EXPECT_EQ(generator.TryPlaceChallengeWordAroundBorder("TONES"), nullptr);
}

TEST_F(GridGeneration, ChallengeWordsDrawNearButKeepTheirDistance) {
  Generate({"STONE"});
  generator.SetChallengeWordsList({"NOTE", "TEN", "ONE"});
  // The limit of 2 leaves ONE in the list. Both placed words stand one empty row or column away
  // from STONE.
  generator.TryPlaceChallengeWords(2, /*attemptToPlaceWordsAroundBorder=*/true);

  EXPECT_EQ(GetGridText(grid), "......T\nSTONE.E\n......N\n.NOTE..\n");
  EXPECT_THAT(generator.GetChallengeWordsList(), ElementsAre("ONE"));
}

}  // namespace
