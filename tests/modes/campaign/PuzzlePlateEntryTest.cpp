/*
 * Checks how a plate of letters is drawn for a row: by its size, by the word length it must offer
 * and by a range of difficulty. The catalogue is shared and keeps a list of unused plates for each
 * key; a draw takes its plate out of that list. Some tests overwrite the list with a few known
 * plates, so they can tell exactly which ones may come.
 */
#include <set>

#include "modes/campaign/CampaignFixture.h"
#include "plate/plate/AlphaPlateManager.h"

namespace {

struct PuzzlePlates : CampaignFixture {
  static AlphaPlateManager& Catalogue() { return AlphaPlateManager::instance(); }
  // A reference into the catalogue, so that assigning to it replaces what the next draws choose
  // from.
  static AlphaPlates& UnusedOfFive() {
    return *Catalogue().GetUnusedPlates(AlphaPlateManager::GetSizeHasLengthKey(5, 5));
  }
  /// So many easy, middling and hard plates of five letters: up to difficulty 1, up to 2, and beyond.
  static AlphaPlates Ladder(std::array<int, 3> counts) {
    AlphaPlates ladder;
    for (const auto& plate : *Catalogue().GetPlates(AlphaPlateManager::GetSizeHasLengthKey(5, 5))) {
      const float grade = plate->GetMinDifficulty(5);
      // Grades run at a tenth of the difficulty, so 0.1 stands for 1. The counts may drop below
      // zero, which just means that the group is full. Plates keep the catalogue's order, and the
      // test below relies on the easier ones coming first.
      if (counts[grade <= 0.1f ? 0 : grade <= 0.2f ? 1 : 2]-- > 0) ladder.push_back(plate);
    }
    return ladder;
  }
  static std::shared_ptr<AlphaPlateConfig> DrawOfFive(float min = 0, float max = 10) {
    return PuzzlePlateEntry::GetRandomPlate(5, 5, min, max, /*requireAllWordLengths=*/true);
  }
};

TEST_F(PuzzlePlates, ANarrowRangeIsWidenedToTenEasierPlates) {
  // With ten or more plates in range it stays as it is: 6 easy and 15 middling ones give 5 to 20.
  // With 21 and 2 it would hold just 20 to 22, so the ten below it, 10 to 19, are used. Near the
  // bottom the start stops at 0, and a ladder of four gives all four.
  Begin();
  // The range from 1 to 2 begins with the last easy plate.
  for (const auto [easy, middling, hard, first, last] : {std::array{6, 15, 4, 5, 20},
                                                         {13, 9, 3, 12, 21},
                                                         {21, 2, 2, 10, 19},
                                                         {4, 2, 19, 0, 9},
                                                         {2, 1, 1, 0, 3}}) {
    const AlphaPlates ladder = Ladder({easy, middling, hard});
    ASSERT_EQ(std::ssize(ladder), easy + middling + hard);

    std::set<int> drawn;
    for (int draw = 0; draw < 200; ++draw) {
      // Each draw uses up a plate, so the list is filled again. With 200 even draws, a given one
      // of sixteen plates is missed about 2.5 times in a million.
      UnusedOfFive() = ladder;
      // A plate from outside the ladder, or none at all, gives the ladder's size, which is beyond
      // any expected last index.
      drawn.insert(int(std::ranges::find(ladder, DrawOfFive(1, 2)) - ladder.begin()));
    }
    EXPECT_EQ(std::pair(*drawn.begin(), *drawn.rbegin()), std::pair(first, last)) << easy << " easy ones";
  }
}

TEST_F(PuzzlePlates, NoneComesTwiceUntilAllAreUsed) {
  Begin();
  // A copy, because the draws below empty the list itself.
  const AlphaPlates few = UnusedOfFive() = Ladder({1, 1, 1});
  EXPECT_THAT((AlphaPlates{DrawOfFive(), DrawOfFive(), DrawOfFive()}),
              testing::UnorderedElementsAreArray(few));
  EXPECT_TRUE(UnusedOfFive().empty());
  // With the list used up, the next draw has to fill it again rather than come back with nothing.
  EXPECT_TRUE(DrawOfFive());
}

TEST_F(PuzzlePlates, TheLevelsRangeHoldsUnlessBothBoundsAreGiven) {
  // At x = 0 the line gives difficulty 2, and a range 2 wide around it runs from 1 to 3.
  stage.Provide("data/config/CampaignAlphaPlateDifficultyConfig.json",
                R"({ "stageAlphaPlateDifficulty": { "Garden": {
    "0": { "difficultyRange": 2, "difficultyByLevelInterpolation": {
      "$type": "LinearInterpolation", "points": [{ "x": 0, "y": 2 }, { "x": 5, "y": 4 }] } } } } })");
  Play("...o.");
  EXPECT_TRUE(HasLogged("plate of size 5 with a 3-letter word in difficulty range (1-3)"));
  // A minimum of -1 counts as not given, and then the maximum of 2 is dropped as well.
  for (const auto& [min, max, range] : {std::tuple{0.f, 2.f, "(0-2)"}, {-1.f, 2.f, "(1-3)"}}) {
    ForgetLogged();
    Plate().TryRerollPlate(4, 4, 4, min, max);
    EXPECT_TRUE(HasLogged(range));
  }

  // A reroll that finds nothing must leave the current plate in place.
  const auto before = Plate().plateConfig();
  ExpectError("Unused plate not found");
  EXPECT_FALSE(Plate().TryRerollPlate(9, 9, 9));
  EXPECT_EQ(Plate().plateConfig(), before);
}

TEST_F(PuzzlePlates, OneOfThreeLettersHasAWordOfTwoOnlyWhereThatWouldHitSomething) {
  // In ".F." a word of two reaches the flower and in "..o" it ends just before the stone, but in
  // "..F" it would touch empty slots only.
  for (const auto& [row, needsWordOfTwo] : {std::pair{".F.", true}, {"..o", true}, {"..F", false}}) {
    Play(row);
    bool hasWordOfTwo = true;
    for (int deal = 0; deal < 60; ++deal) {
      Plate().TryRerollPlate(Plate().maxSpellLength, Plate().bestSpellLength, 3);
      // One plate without such a word turns this false for good. So the first two rows need it in
      // all sixty deals, and the last needs a single deal without it.
      hasWordOfTwo &= Plate().plateConfig()->GetWordCountWithLength(2) > 0;
    }
    EXPECT_EQ(hasWordOfTwo, needsWordOfTwo) << row;
  }
}

TEST_F(PuzzlePlates, EveryRowThatCanBeBuiltGetsOne) {
  Begin();
  for (int size = AlphaPlateManager::PLATE_SIZE_MIN; size <= AlphaPlateManager::PLATE_SIZE_MAX; ++size)
    for (int length = 2; length <= size; ++length) {
      const auto plate = PuzzlePlateEntry::GetRandomPlate(size, length, 0, 3, /*requireAllWordLengths=*/true);
      // Asserted rather than expected, because the next lines use the plate.
      ASSERT_TRUE(plate) << size << " slots, blocked after " << length;
      EXPECT_EQ(plate->GetLetterCount(), size);
      EXPECT_GT(plate->GetWordCountWithLength(length), 0);
    }
}

}  // namespace
