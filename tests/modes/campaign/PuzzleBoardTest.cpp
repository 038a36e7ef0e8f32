/*
 * Plays small drawn boards and checks the swipe, the dropping rows, the end of a level, the
 * objectives and what a faulty document leads to. Rows are written as text from the bottom up,
 * with one character for each slot and a dot for an empty one, and the current row is read back in
 * the same signs. A test draws a level, changes its moves or ranks where needed, plays it and
 * spells words of a chosen length. What matters about a word here is how many slots it covers and
 * where it ends.
 */
#include "engine/drawing/Image.h"
#include "modes/campaign/CampaignFixture.h"
#include "modes/campaign/board/PuzzleObjectiveCell.h"
#include "modes/campaign/board/PuzzleProgressPanel.h"

using enum LevelScreenState;

namespace {

struct PuzzleBoard : CampaignFixture {
  static float HeightOf(const Component& part) { return part.Place().Position().y; }
  /// The colours of the current row: ! for a mechanic that would go off, a for armor that would be worn.
  static std::string Highlights() {
    std::string signs;
    for (const auto& slot : Row(0).GetCells()) {
      const Color color = slot->backgroundImage->GetColor();
      // The colour is compared with the two that the slot itself holds for these cases, so any
      // other colour reads as a dot.
      signs += color == slot->canTriggerMechanicColor  ? '!'
               : color == slot->canDecrementArmorColor ? 'a'
                                                       : '.';
    }
    return signs;
  }
};

// --- the swipe

TEST_F(PuzzleBoard, TheSwipeShowsInTheRowWithWhatItWouldHit) {
  Play("FS+g.");
  EXPECT_EQ(Highlights(), ".....");
  const PlateTiles tiles = Board().tilePanel->allTiles();
  const auto letter = [&](int index) { return std::string(1, tiles[index]->alphaEntry()->letter); };

  stage.Press(*tiles[0]).Enter(*tiles[1]).Enter(*tiles[2]);
  EXPECT_EQ(Shown(&PuzzleSlotCell::spellText), letter(0) + letter(1) + letter(2) + "..");
  // The gate in slot 3 lights up although no letter lies on it. It does so for two letters as
  // well, while the + goes dark as soon as the word no longer reaches it.
  EXPECT_EQ(Highlights(), "!a!!.");
  stage.Enter(tiles[3]->Place().Position());
  EXPECT_EQ(Plate().GetSpelledWordLength(), 3) << "no word gets past the gate";

  // Going back over the tile before takes the last letter off again.
  stage.Enter(*tiles[2]).Enter(*tiles[1]);
  EXPECT_EQ(Shown(&PuzzleSlotCell::spellText), letter(0) + letter(1) + "...");
  EXPECT_EQ(Highlights(), "!a.!.");

  stage.Enter(*tiles[0]).Release().Wait(0.1f);  // one letter is no word
  EXPECT_EQ(Shown(&PuzzleSlotCell::spellText), ".....");
  EXPECT_EQ(Highlights(), ".....");
  EXPECT_EQ(Board().movesLeft(), 10);
  Move(2);
  EXPECT_EQ(Board().movesLeft(), 9);
}

// --- the rows

TEST_F(PuzzleBoard, OneRowDropsForEachWordAndComesBackAtTheTop) {
  Play("... ..... F... .......");
  const int rowCount = Board().rowPanel->totalRows;
  const float floor = HeightOf(Row(0));
  // The names are the rows that come down after the first one, in the order in which they were
  // drawn.
  for (int dropped = 1; const std::string row : {".....", "F...", "......."}) {
    const PuzzleRowCell& before = Row(0);
    Move(3);
    EXPECT_EQ(Campaign::CurrentRow(), row);
    EXPECT_EQ(Board().tilePanel->allTiles().size(), row.size());
    EXPECT_NEAR(HeightOf(Row(0)), floor, 0.1f);
    // The row that has left the bottom is the same object that now stands on top; it is moved, not
    // replaced.
    EXPECT_EQ(&Row(rowCount - 1), &before);
    // Its index goes on counting instead of starting over: of N rows, the first to drop comes back
    // with index N.
    EXPECT_EQ(before.index(), rowCount - 1 + dropped++);
    // Four rows can be seen; the fifth is there but switched off.
    EXPECT_TRUE(Row(3).isActive() && !Row(4).isActive());
  }
}

TEST_F(PuzzleBoard, RowsNeverJumpAndSlotsComeOutOfThePoolAsNew) {
  Play("FFF");
  stage.Wait(1);
  const float fullSize = Slot(0).backgroundImage->Place().Scale().x;

  const PuzzleRowCell& second = Row(1);
  float height = HeightOf(second);
  Spell(stage, Campaign::FindWord(3));
  stage.WaitUntil(
      [&] {
        // exchange stores the new height and returns the one of the check before, so fall is the
        // way covered in between. It may neither rise noticeably nor cover half a row at once.
        const float fall = std::exchange(height, HeightOf(second)) - HeightOf(second);
        EXPECT_TRUE(fall > -0.1f && fall < PuzzleRowPanel::ROW_HEIGHT / 2) << fall;
        return Board().GetTurn() == BasePuzzleLevelScreen::Turn::Word;
      },
      "the drop");

  // One row has already dropped for the word above. The remaining totalRows - 1 bring the cells
  // that started at the bottom back to the bottom.
  for (int drop = 1; drop < Board().rowPanel->totalRows; ++drop) Move(3);
  stage.Wait(1);
  // The row has its three mechanics again, and neither letters nor highlights are left of its
  // first use.
  EXPECT_EQ(Campaign::CurrentRow() + Shown(&PuzzleSlotCell::spellText) + Highlights(), "FFF......");
  for (const auto& slot : Row(0).GetCells()) {
    EXPECT_TRUE(slot->backgroundImage->IsActive());
    EXPECT_EQ(slot->backgroundImage->Place().Scale().x, fullSize);
    // A mechanic left over from the earlier use would be a second child here.
    ASSERT_EQ(slot->mechanicHolder->ChildCount(), 1);
    EXPECT_EQ(slot->mechanicHolder->Child(0).Find("Body")->GetComponent<Group>()->alpha, 1);
  }
}

TEST_F(PuzzleBoard, RowsLeaveOutWhatMayNotStandThere) {
  // The + in slot 0 and the o in slot 1 may not stand there, so their slots stay empty and each is
  // logged.
  Play("+o+-X");
  EXPECT_EQ(Campaign::CurrentRow(), "..+-X");
  EXPECT_TRUE(HasLogged("AddMovePuzzleSlotMechanic is not allowed in slot index 0"));
  EXPECT_TRUE(HasLogged("ObstaclePuzzleSlotMechanic is not allowed in slot index 1"));
  Move(2);
  EXPECT_EQ(Campaign::CurrentRow(), "...-X") << "a repeated row gives no moves";
}

// --- winning and losing

TEST_F(PuzzleBoard, AWordThatMeetsTheObjectivesWinsWhateverElseItDoes) {
  struct Case {
    std::string row;
    int moves;
    LevelScreenState state;
  };
  // A word of 3 ends on slot 2, and two goals are wanted. With both hit, the level is won even on
  // the last move or with an X under the last letter. With one hit, the + gives a move back and
  // play goes on, the - takes the second of 2 moves, and the X loses at once although moves are
  // left.
  for (const Case& test : {Case{"F.F.", 1, Won},
                           {"F..F", 1, Lost},
                           {"F.+F", 1, Playing},
                           {"F.-F", 2, Lost},
                           {"FFX.", 5, Won},
                           {"F.XF", 5, Lost}}) {
    SCOPED_TRACE(test.row);
    const auto level = Campaign::Draw(test.row, "CollectGoals", 2);
    level->moves = test.moves;
    Play(level);
    Move(3);
    EXPECT_EQ(Board().state(), test.state);
    EXPECT_GE(Board().movesLeft(), 0);
  }
}

TEST_F(PuzzleBoard, WithoutObjectivesTheFirstWordWinsAndOneOfNothingIsNeverMet) {
  // An objective of 0 does not count as met, so even a word that hits a goal leaves the level in
  // play.
  Play("F..", "CollectGoals", 0);
  Move(3);
  EXPECT_EQ(Board().state(), Playing);

  // The list of the running level is emptied; with nothing left to meet, any word wins.
  Board().levelConfig()->objectives.clear();
  Move(3);
  EXPECT_EQ(Board().state(), Won);
}

TEST_F(PuzzleBoard, SpareMovesTurnIntoPointsOneByOne) {
  const auto level = Campaign::Draw("F..", "CollectGoals", 1);
  level->moves = 4;
  Play(level);
  // Worked out before the move, while FindWord still finds the word that Move is about to spell.
  const int earned = PointsOf(Campaign::FindWord(3)) + PER_GOAL;
  // One of 4 moves is used, so 3 * 150 = 450 points are added. That reaches the second rank
  // exactly and misses the third by one point.
  level->ranks = {1, earned + 3 * PER_EXTRA_MOVE, earned + 3 * PER_EXTRA_MOVE + 1};
  Move(3);
  // The first spare move has been counted when Move returns, and another follows every half
  // second.
  for (int counted = 1; counted <= 3; ++counted, stage.Wait(0.5f)) {
    EXPECT_EQ(Board().score(), earned + counted * PER_EXTRA_MOVE);
    EXPECT_EQ(Board().progressPanel()->movesLeftText->GetText(), std::to_string(3 - counted));
  }
  stage.WaitFor("CampaignLevelWonDialog");
  EXPECT_EQ(Board().rank(), 2);
}

TEST_F(PuzzleBoard, AReplayForgetsTheLastAttemptEvenInMidWord) {
  Play("F.X. .....");
  Spell(stage, Campaign::FindWord(3));
  // The replay has to come while the row is still falling, so that a drop of the old attempt is
  // under way.
  stage.WaitUntil([] { return Board().rowPanel->isDroppingRow(); }, "the drop");
  Board().ReplayCurrentLevel();
  stage.Wait(2);
  EXPECT_EQ(Campaign::CurrentRow(), "F.X.");
  EXPECT_EQ(Board().score() + Collected("CollectGoals"), 0);

  // A word of 4 passes over the X in slot 2 and does not end on it, so play goes on. The 9 moves
  // left are 10 less this one: the word of the first attempt is not counted.
  Move(4);
  EXPECT_EQ(Board().state(), Playing);
  EXPECT_EQ(Board().movesLeft(), 9);
}

// --- the top of the screen

TEST_F(PuzzleBoard, ObjectivesStandInTheirOrderAndCountDownToATick) {
  // The goals are added second but shown first, so the order on the screen is not that of the
  // document.
  const auto level = Campaign::Draw("PP..", "SpellWordLength_4", 12'500);
  level->objectives.push_back(Campaign::Draw("", "CollectGoals", 3)->objectives.front());
  const auto shown = [] {
    std::string text;
    for (const auto& cell : Board().progressPanel()->objectiveLayout->GetCells())
      text +=
          cell->objectiveAmountText->GetText() + (cell->objectiveCompletedImage->IsActive() ? "done " : " ");
    return text;
  };
  Play(level);
  EXPECT_EQ(shown(), "3 12,500 ");
  Move(4);
  // A finished objective shows its tick and no number. The word of 4 letters takes one from the
  // other amount, which keeps the level in play.
  EXPECT_EQ(shown(), "done 12,499 ");
  EXPECT_EQ(Board().state(), Playing);
}

// --- faulty documents

struct FaultyLevel : PuzzleBoard, testing::WithParamInterface<std::pair<const char*, const char*>> {};

TEST_P(FaultyLevel, GivesOneErrorThatNamesTheFileAndCanBeLeft) {
  const auto& [rows, fault] = GetParam();
  // The document is replaced before the game starts, under the name of the level that is opened
  // below.
  stage.Provide("data/config/campaign_levels/Garden_01.json",
                std::string(R"({ "moves": 5, "ranks": [1, 2, 3], "rows": )") + rows + "}");
  Begin();
  ExpectError(std::string("campaign_levels/Garden_01.json is faulty: ") + fault);
  // The replay needs the same document again, yet the count at the end allows a single error for
  // both.
  Campaign::Play(stage, 0, 0).ReplayCurrentLevel();
  stage.Wait(0.5f);
  LeaveByTheMenu();
  stage.Wait(1);
  stage.Tap("AcceptButton");
  WaitForHome();
  EXPECT_EQ(CountLogged("Garden_01.json"), 1);
}

// Rows of 3 to 7 slots are played in the tests above, so 2 and 8 lie just outside. The errors
// count rows from 1.
INSTANTIATE_TEST_SUITE_P(
    Campaign, FaultyLevel,
    testing::Values(std::pair{"[]", "it has no rows"}, std::pair{R"([["", ""]])", "row 1 has 2 slots"},
                    std::pair{R"([["", "", ""], ["", "", "", "", "", "", "", ""]])", "row 2 has 8 slots"},
                    std::pair{R"([["", "Thistle", ""]])", "row 1 names the unknown mechanic Thistle"}),
    [](const auto& test) { return std::to_string(test.index); });

}  // namespace
