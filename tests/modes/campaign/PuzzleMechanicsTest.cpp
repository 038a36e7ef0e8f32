/*
 * Plays rows of coded slots on the campaign board and checks what the words leave behind: the row,
 * the moves, the score and the statistics. A row is a string with one character per slot, and the
 * groups after a space are the rows above it. Move spells a word of the given length in one go,
 * while Swipe holds the word until stage.Release, so a test can read the preview in between.
 * Mechanics belong to a shared manager, so a crate's content is set there once the game has begun.
 */
#include "engine/drawing/Image.h"
#include "modes/campaign/CampaignFixture.h"
#include "modes/campaign/board/PuzzlePlateScorePanel.h"
#include "modes/campaign/mechanics/ContainerPuzzleSlotMechanic.h"
#include "plate/mechanics/MechanicManager.h"

using testing::IsEmpty;

namespace {

// Index 2 is the third slot, so a word of three letters ends exactly on it and one of two letters
// stops just before it. Any still needs a letter: length 0 does not hit.
TEST(PuzzleSlotEvaluation, EachTypeIsHitByItsOwnLengths) {
  using enum PuzzleSlotEvaluationType;
  for (const auto& [type, lengths] : {std::pair{Exactly, "3"},
                                      {JustAfter, "2"},
                                      {Within, "345"},
                                      {Without, "012"},
                                      {Any, "12345"},
                                      {None, ""}}) {
    // The lengths that hit are joined as digits, so one comparison catches a missing hit as well
    // as a wrong one.
    std::string hits;
    for (int length = 0; length <= 5; ++length)
      if (PuzzleSlotEvaluationUtil::Evaluate(length, /*slotIndex=*/2, type)) hits += std::to_string(length);
    EXPECT_EQ(hits, lengths) << int(type);
  }
}

struct PuzzleMechanics : CampaignFixture {
  template <class Mechanic>
  static Mechanic& SlotMechanic(const std::string& name) {
    // Casting to a reference throws std::bad_cast when the mechanic is of another type, so a test
    // stops here instead of going on with a null pointer.
    return dynamic_cast<Mechanic&>(*MechanicManager::instance().GetPuzzleSlotMechanic(name));
  }
  static std::string EnchantedLetters() {
    std::string letters;
    for (const auto& tile : Board().tilePanel->allTiles())
      if (tile->GetAppliedMechanic()) letters += tile->alphaEntry()->letter;
    // Sorted because a shuffle moves the tiles: the same enchanted letters must give the same
    // string wherever they lie.
    std::ranges::sort(letters);
    return letters;
  }

  /// From now on the crates hold that.
  void PackCrates(const std::string& content) {
    // All three tables go in at once, since the document is amended only before the game is ready.
    // A second call in the same test just switches the table's name.
    if (!GameManager::IsReady())
      stage.Amend("data/config/LootsConfig.json", R"({ "lootTables": [
        { "name": "Stone", "lootOdds": [{ "odds": 1, "loot": { "$type": "MechanicLoot", "mechanicName": "Stone" } }] },
        { "name": "Wilting", "lootOdds": [{ "odds": 1, "loot": { "$type": "MechanicLoot", "mechanicName": "FlowerWilting" } }] },
        { "name": "Hint", "lootOdds": [{ "odds": 1, "loot": { "$type": "ItemLoot", "name": "Hint", "count": 1 } }] }] })");
    Begin();
    SlotMechanic<ContainerPuzzleSlotMechanic>("Crate").lootTableName = content;
  }
};

TEST_F(PuzzleMechanics, WordsSetOffWhatTheyHit) {
  struct Case {
    std::string row;
    std::vector<int> words;  // their lengths
    std::string rowAfter;    // "FFF" is the one above
    // Ten at the start, less one per word. Hitting '+' gives two back (10 - 1 + 2 = 11), hitting
    // '-' takes two more (10 - 1 - 2 = 7).
    int movesLeft;
    std::string statistic;
    int collected;
  };
  // F is hit by words that reach its slot, a balloon only by one that ends on it, and a stone by
  // one that ends just before it. So "..+.F" keeps its balloon after words of 2 and 4, while 'o'
  // in slot 3 goes with a word of 3. P counts as two flowers, S and 'O' need two hits, and W wilts
  // uncollected with the fifth word.
  const Case cases[] = {
      {"F.F.F", {3}, "....F", 9, "CollectGoals", 2},
      {"P..F", {4}, "FFF", 9, "CollectGoals", 3},
      {"S..F", {3}, "S..F", 9, "CollectGoals", 0},
      {"S..F", {3, 3}, "...F", 8, "CollectGoals", 1},
      {"...W", {3, 3, 3, 3}, "...W", 6, "CollectGoals", 0},
      {"...W", {3, 3, 3, 3, 3}, "FFF", 5, "CollectGoals", 0},
      {"..+.F", {3}, "....F", 11, "CollectGoodBalloons", 1},
      {"..+.F", {2, 4}, "..+.F", 8, "CollectGoodBalloons", 0},
      {"..-.F", {3}, "....F", 7, "CollectBadBalloons", 1},
      {"..X.F", {2, 4}, "..X.F", 8, "CollectBadBalloons", 0},
      {"...oF", {2}, "...oF", 9, "CollectStones", 0},
      {"...oF", {3}, "....F", 9, "CollectStones", 1},
      {"...OF", {3}, "...OF", 9, "CollectStones", 0},
      {"...OF", {3, 3}, "....F", 8, "CollectStones", 1},
      {"..o.o", {2, 4}, "FFF", 8, "CollectStones", 2},
      {"2..3F", {3}, "...3F", 9, "SpellWordLength_3", 1},
      {"..+-X2C", {2}, "FFF", 9, "CollectCrates", 0},  // none of them holds its row
  };
  for (const Case& test : cases) {
    SCOPED_TRACE(test.row + " after " + testing::PrintToString(test.words));
    // The second row keeps the level going once the first is cleared, and shows up as "FFF" when
    // that has happened.
    Play(test.row + " FFF");
    for (const int length : test.words) Move(length);
    EXPECT_EQ(Campaign::CurrentRow(), test.rowAfter);
    EXPECT_EQ(Board().movesLeft(), test.movesLeft);
    EXPECT_EQ(Collected(test.statistic), test.collected);
    EXPECT_EQ(Board().state(), LevelScreenState::Playing);
  }
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(PuzzleMechanics, AWordScoresItsLettersAndTheSlotsThatItCovers) {
  Play("3PS2F");
  const std::string first = Campaign::FindWord(3);
  // The '3' counts the first letter three times: once within the word and twice more here. P
  // scores two goals and the hit on the shield of S one, which makes three.
  const int firstPoints = PointsOf(first) + 2 * PointsOf(first.substr(0, 1)) + 3 * PER_GOAL;
  Swipe(stage, first);
  // The word is still held, so this is the preview; after the release the score has to come to the
  // same sum.
  EXPECT_EQ(Board().scorePanel()->plateScoreText->GetText(), "+" + std::to_string(firstPoints));
  EXPECT_TRUE(Plate().HasSpelledWordBonusMultiplier());
  Campaign::WaitForTurn(stage.Release());
  EXPECT_EQ(Board().score(), firstPoints);

  // The multiplier is spent; the flower whose shield took the hit scores once more.
  const std::string second = Campaign::FindWord(3);
  Swipe(stage, second);
  EXPECT_FALSE(Plate().HasSpelledWordBonusMultiplier());
  Campaign::WaitForTurn(stage.Release());
  EXPECT_EQ(Board().score(), firstPoints + PointsOf(second) + PER_GOAL);
}

TEST_F(PuzzleMechanics, AGateLosesThePointsOfEachWordUntilItOpens) {
  Play("F..GF");
  // The number of words depends on their letters, so the loop runs until 200 points are made. What
  // is left is worked out from the whole score, so the points of the flower in slot 0 count
  // against the gate too.
  for (int left = 200; left > 0; left = 200 - Board().score()) {
    EXPECT_EQ(Shown(&PuzzleSlotCell::mechanicValueText), "..." + std::to_string(left) + ".");
    EXPECT_EQ(Plate().maxSpellLength, 3);
    Move(3);
  }
  EXPECT_EQ(Campaign::CurrentRow(), "....F");
  EXPECT_EQ(Shown(&PuzzleSlotCell::mechanicValueText), ".....");
  EXPECT_EQ(Collected("CollectPointGates"), 1);
  EXPECT_EQ(Collected("CollectStones"), 0);
  EXPECT_EQ(Plate().maxSpellLength, 5);
  EXPECT_EQ(Board().pointsObstacleDelta(), 0);
}

TEST_F(PuzzleMechanics, CountdownsRunOnlyInTheFourLowestRows) {
  // Rows count from 0 at the bottom. After one word the flowers in rows 0 and 3 have gone from 5
  // to 4, and the one in row 4 still has 5.
  Play("S..W ... ... W.. W..");
  EXPECT_EQ(Shown(&PuzzleSlotCell::armorText), "1...");
  Move(3);
  EXPECT_EQ(Shown(&PuzzleSlotCell::armorText), "....");
  EXPECT_EQ(Shown(&PuzzleSlotCell::counterText), "...4");
  EXPECT_EQ(Slot(0, 3).mechanicApplicator()->counter(), 4);
  EXPECT_EQ(Slot(0, 4).mechanicApplicator()->counter(), 5);
}

TEST_F(PuzzleMechanics, WhatACrateHoldsTakesItsSlotIfItMayStandThere) {
  PackCrates("Stone");
  Play("CCC.F");
  Move(3);
  // Three crates open, but a stone appears only in slot 2, where a word of two letters still fits
  // in front of it.
  EXPECT_EQ(Campaign::CurrentRow(), "..o.F");
  EXPECT_EQ(Collected("CollectCrates"), 3);
  EXPECT_EQ(Plate().maxSpellLength, 2);
  stage.Wait(1);
  EXPECT_EQ(Slot(2).mechanicHolder->ChildCount(), 1) << "the opened crate has gone back to its pool";

  PackCrates("Wilting");
  // The crate is alone here, so without the flower that comes out of it the word would clear the
  // row.
  Play("C...");
  Move(3);
  EXPECT_EQ(Shown(&PuzzleSlotCell::counterText), "4...") << "it holds the row, and counts the same word";
  EXPECT_EQ(Collected("CollectGoals"), 0);

  PackCrates("Hint");  // which is no mechanic
  Play("C..F");
  Move(3);
  EXPECT_EQ(Campaign::CurrentRow(), "...F");
  EXPECT_TRUE(HasLogged("Cannot roll for contained mechanic; loot is null."));
}

TEST_F(PuzzleMechanics, EachWandEnchantsOtherTilesOfTheNextPlateAlone) {
  // A wand enchants three tiles and two wands pick different ones, which makes six; a plate of
  // five letters has room for five.
  for (const auto& [row, enchanted] : {std::pair{"*...F", 3u}, {"**....F", 6u}, {"**..F", 5u}}) {
    SCOPED_TRACE(row);
    Play(row);
    Move(3);
    stage.Wait(0.1f);
    const std::string letters = EnchantedLetters();
    EXPECT_EQ(letters.size(), enchanted);
    EXPECT_THAT(Board().mechanicApplicators(), IsEmpty());

    stage.Tap(*Board().tilePanel->shuffleButton).Wait(1);
    // The shuffle may move the enchanted tiles but must not pass the enchantment to other letters.
    EXPECT_EQ(EnchantedLetters(), letters);
    Move(3);
    EXPECT_EQ(EnchantedLetters(), "");
  }
}

TEST_F(PuzzleMechanics, AnEnchantedTileDoublesTheFlowersUnderIt) {
  Play("**.. P2.F");
  // Two wands would enchant six tiles and the next row has four letters, so all are enchanted and
  // it doesn't matter which word is found.
  Move(3);
  stage.Wait(0.1f);
  const int before = Board().score();
  const std::string word = Campaign::FindWord(3);
  Swipe(stage, word);
  EXPECT_TRUE(Slot(0).tileMechanicImage->IsActive());
  EXPECT_FALSE(Slot(1).tileMechanicImage->IsActive());
  Campaign::WaitForTurn(stage.Release());
  // P is worth two flowers and the tile above it doubles them: 2 * 2 = 4. The '2' in slot 1 is no
  // flower, so it just counts its letter twice, as usual.
  EXPECT_EQ(Collected("CollectGoals"), 4);
  EXPECT_EQ(Board().score() - before, PointsOf(word) + PointsOf(word.substr(1, 1)) + 4 * PER_GOAL);
}

TEST_F(PuzzleMechanics, AWandOfTheLastWordDoesNotReachTheNextAttempt) {
  // One flower is the whole goal, so the word that sets off the wand also ends the level, and its
  // enchantment is still waiting when the replay deals a plate.
  Play("*F.", "CollectGoals", 1);
  Move(3);
  Board().ReplayCurrentLevel();
  Campaign::WaitForTurn(stage);
  EXPECT_EQ(EnchantedLetters(), "");
}

}  // namespace
