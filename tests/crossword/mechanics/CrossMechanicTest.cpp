/*
 * Plays small crosswords whose words carry locks, keys and resources, and checks when these are
 * set off. A test draws a level, attaches mechanics to it before play begins, then finds words or
 * uses hints and compares the grid with a text picture, where rows are split by slashes, # is a
 * locked cell, k a key and $ a resource.
 */
#include <set>

#include "crossword/mechanics/CrossMechanicPlacement.h"
#include "crossword/mechanics/ICrossMechanicApplicator.h"
#include "crossword/screen/CrosswordFixture.h"
#include "engine/text/Label.h"

using testing::ElementsAre;
using testing::IsEmpty;

class CrossMechanic : public CrosswordFixture {
 protected:
  std::shared_ptr<CrossLevelConfig> DrawLadder() {
    Start();
    return Crossword::Draw(LADDER);
  }
};

TEST_F(CrossMechanic, ALockedWordIsRefusedUntilItsKeyIsSpelledOver) {
  const auto level = DrawLadder();
  Crossword::Lock(*level, "NEST", "NOES");
  auto& screen = Crossword::Play(stage, level);
  // The locked word is tried twice, yet the statistic and the streak count STONE alone, and
  // neither try breaks the streak.
  Find({"STONE", "NEST", "NEST"});
  EXPECT_EQ(Crossword::Picture(), "STONE/_._../k___./_..../...../.####");
  EXPECT_EQ(screen.feedbackText->GetText(), "NEST is still locked");
  EXPECT_EQ(Statistic("SpellWordCount"), 1);
  EXPECT_EQ(screen.play().streak(), 1);

  // SENT crosses the first cell of NOES, where the key lies. Filling that cell is enough; NOES
  // itself need not be found.
  Find({"SENT"});
  EXPECT_TRUE(IsHeard("Mechanic_Triggered_KeyCrossMechanic"));
  EXPECT_EQ(Crossword::Picture(), "STONE/E._../N___./T..../...../.____");
  Find({"NEST"});
  EXPECT_THAT(screen.play().spelledWords(), ElementsAre("STONE", "SENT", "NEST"));
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(CrossMechanic, ALockAlsoHoldsTheWordsThatCrossItAndAHintTurnsTheKey) {
  const auto level = DrawLadder();
  Crossword::Lock(*level, "SENT", "NEST");
  auto& screen = Crossword::Play(stage, level);
  // STONE shares its S with the locked SENT, so it is held as well.
  Find({"STONE"});
  EXPECT_THAT(screen.play().spelledWords(), IsEmpty());

  Crossword::HintAt(stage, Crossword::Cell("NEST"));
  EXPECT_EQ(Crossword::Picture(), "_____/_._../____./_..../...../.n___");
}

TEST_F(CrossMechanic, AKeySetsOffWhateverLiesOnItsWord) {
  const auto level = DrawLadder();
  level->objectiveWords[0]->mechanicName = "Resource_Premium1";
  // Column 2 of row 5 is a cell of NEST, though the mechanic is entered with another word.
  level->objectiveWords[0]->mechanicSlotIds = {CrossCell{2, 5}.GetId()};
  Crossword::Lock(*level, "NEST", "NOES");
  Crossword::Play(stage, level);
  EXPECT_THAT(Crossword::Picture(), testing::EndsWith(".#$##"));

  const int gems = Balance("Premium");
  Find({"NOES"});
  EXPECT_EQ(Balance("Premium"), gems + 1);
}

TEST_F(CrossMechanic, EachResourceCellPaysOnce) {
  const auto level = DrawLadder();
  CrossMechanicPlacement::AddResourceMechanicToSlots(*level, CrossGrid(*level), "LeaguePoint", 1);
  Crossword::Play(stage, level);

  Crossword::UseItem(stage, "Hint");
  EXPECT_EQ(Balance("LeaguePoint"), 1);
  Find({"STONE", "SENT"});
  // STONE and SENT share the S, so they cover 8 cells. The cell that the hint paid for is one of
  // them and is not paid again.
  EXPECT_EQ(Balance("LeaguePoint"), 5 + 3);
  EXPECT_EQ(Crossword::Picture(), "STONE/E.$../N$$$./T..../...../.$$$$");
}

TEST_F(CrossMechanic, AnUnknownOneLeavesItsCellsPlainAndNoneIsAppliedTwice) {
  const auto level = DrawLadder();
  Crossword::Lock(*level, "NEST", "NOES", /*key=*/99);
  Crossword::Lock(*level, "ONE", "STONE");
  Crossword::Play(stage, level);
  EXPECT_EQ(Crossword::Picture(), "k_#__/_.#../__#_./_..../...../.____");
  EXPECT_TRUE(HasLogged("mechanic not found Key99"));

  // The applicator is already applied when play begins, and it is removed through its cell before
  // the direct call. The second apply and the second removal are each refused with a line in the
  // log.
  const auto lock = Crossword::Cell("ONE").mechanicApplicator();
  lock->Apply();
  EXPECT_TRUE(HasLogged("Cannot apply; already applied."));
  Crossword::Cell("ONE").RemoveMechanic(/*releaseAsset=*/true);
  lock->Remove();
  EXPECT_TRUE(HasLogged("Cannot remove; not applied."));
}

TEST_F(CrossMechanic, KeysLieOnDistinctHeadsOffTheFirstObjectiveAsFarAsThereAreAny) {
  Start();
  // SENT and ONE begin on STONE; NOES and SOT are left, for three challenge words.
  for (int round = 0; round < 20; ++round) {
    const auto level = Crossword::Draw("STONE/E.N../NOES./T..O./...T./...../NEST./...../TON../...../SET..");
    CrossMechanicPlacement::PlaceKeys(*level, CrossGrid(*level));

    std::vector<std::string> names;
    std::multiset<std::string> cellIds;
    for (const auto& challenge : level->challengeWords) {
      names.push_back(challenge->mechanicName);
      cellIds.insert(challenge->mechanicSlotIds.begin(), challenge->mechanicSlotIds.end());
    }
    // Two heads are left for three words, so the last gets no key. The ids are column and row:
    // 0002 is the N of NOES and 0302 the S of SOT. A multiset would show a cell that was used
    // twice.
    ASSERT_THAT(names, ElementsAre("Key1", "Key2", ""));
    ASSERT_THAT(cellIds, ElementsAre("0002", "0302"));
  }
}
