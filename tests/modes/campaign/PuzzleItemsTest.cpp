/*
 * Checks the items that a player can use on the board. Hint and RerollPlate act at once, while
 * those that are aimed darken the screen and wait for a tap on a slot or row. Tests of the second
 * sort go through Aim, which leaves the board waiting with three items in stock, and then Hit,
 * which taps the target and waits for the turn. The stock tells the outcome: 2 after an item that
 * was used, still 3 after one that was cancelled.
 */
#include "engine/text/Label.h"
#include "modes/campaign/CampaignFixture.h"
#include "modes/campaign/board/PuzzleItemButtonPanel.h"
#include "modes/campaign/dialogs/CampaignLevelWonDialog.h"
#include "plate/plate/AlphaPlateConfig.h"

using Campaign::OFFERED_ITEM;

namespace {

struct PuzzleItems : CampaignFixture {
  static PuzzleItemButtonPanel& Bar() { return *Board().itemButtonPanel(); }
  static int Owned(const std::string& item) { return ItemManager::instance().GetItemCount(item); }

  void Use(const std::string& item) {
    Campaign::TapItem(stage, item);
    stage.Wait(0.5f);
  }
  /// The screen is dark then, and waits for the target.
  void Aim(const std::string& mechanic, std::shared_ptr<PuzzleLevelConfig> level) {
    // The level comes first, because the item is offered on the board that is open. The offer then
    // needs a moment before its button can be tapped.
    Play(std::move(level));
    Campaign::OfferItem(mechanic);
    ItemManager::instance().SetItemCount(OFFERED_ITEM, 3);
    stage.Wait(0.1f);
    Use(OFFERED_ITEM);
  }
  void Aim(const std::string& mechanic, const std::string& rows) { Aim(mechanic, Campaign::Draw(rows)); }
  void Hit(const Component& target) {
    Campaign::WaitForTurn(stage.Tap(target.Place().Position()));
    stage.Wait(0.3f);
  }
};

// --- the two that the bar offers

TEST_F(PuzzleItems, HintsSpellOutTheEasiestWordThatFillsTheRow) {
  // The o in slot 3 ends the reach of a word, so the hint comes from the words of 3 letters
  // although the row has 5 slots.
  Play("...o. ....");
  ItemManager::instance().SetItemCount("Hint", 5);
  const std::string word = Plate().plateConfig()->GetEasiestWord(3);
  for (size_t letters = 1; letters <= 3; ++letters) {
    Use("Hint");
    EXPECT_EQ(Shown(&PuzzleSlotCell::hintText), word.substr(0, letters) + std::string(5 - letters, '.'));
  }
  Use("Hint");
  // Four taps, but three letters to show: 5 - 3 = 2.
  EXPECT_EQ(Owned("Hint"), 2) << "one that has nothing to show is not taken";

  // The second letter of the word now lies in slot 0 and hides the hint there, while the slots not
  // yet covered keep theirs.
  Swipe(stage, word.substr(1, 1));
  EXPECT_EQ(Shown(&PuzzleSlotCell::hintText), "." + word.substr(1) + "..");
  stage.Release().Wait(0.1f);
  stage.Tap(*Board().tilePanel->shuffleButton).Wait(1);
  // Letting go brings the whole hint back, and shuffling the plate does not remove it.
  EXPECT_EQ(Shown(&PuzzleSlotCell::hintText), word + "..");

  Campaign::WaitForTurn(Spell(stage, word));
  EXPECT_EQ(Shown(&PuzzleSlotCell::hintText), "....");
  Use("Hint");
  // The word has used up the old hint. The empty row lets all 4 slots be filled, so the next one
  // starts a word of 4 letters.
  EXPECT_EQ(Shown(&PuzzleSlotCell::hintText), Plate().plateConfig()->GetEasiestWord(4).substr(0, 1) + "...");
  EXPECT_EQ(Board().rowPanel->GetCurrentRowIndex(), 1) << "a hint drops no row, not even an empty one";
}

TEST_F(PuzzleItems, ANewPlateIsBoughtFitsTheRowAndCostsNoMove) {
  Play("..W.o.");
  SetAmount("Premium", 500);
  // The hint is there so that the new plate has one to take away.
  Use("Hint");
  const auto before = Plate().plateConfig();
  const int gems = Gems();
  Use("RerollPlate");

  EXPECT_NE(Plate().plateConfig(), before);
  // There is a tile for each of the 6 slots, but the o in slot 4 limits words to 4 letters.
  EXPECT_EQ(Board().tilePanel->allTiles().size(), 6u);
  EXPECT_EQ(Plate().maxSpellLength, 4);
  EXPECT_EQ(Shown(&PuzzleSlotCell::hintText), "......");
  // The counter of W still shows 5, as buying a plate is no move.
  EXPECT_EQ(Shown(&PuzzleSlotCell::counterText), "..5...");
  EXPECT_EQ(Board().movesLeft(), 10);
  EXPECT_LT(Gems(), gems);
  EXPECT_EQ(Transactions("PurchaseItem").size(), 1u);
  // The item is bought and used with one tap, so none is left in stock.
  EXPECT_EQ(Owned("RerollPlate"), 0);
}

TEST_F(PuzzleItems, NoneCanBeUsedWhileTheLastWordTakesEffect) {
  const auto level = Campaign::Draw("FFFF", "CollectGoals", 4);
  level->moves = 1;
  Play(level);
  for (const char* item : {"Hint", "RerollPlate"}) ItemManager::instance().SetItemCount(item, 1);

  Spell(stage, Campaign::FindWord(4));
  // The one word wins the level, but the state changes only when it has taken effect. Until then
  // every button is clicked in each frame, and both items must still be owned afterwards.
  while (Board().state() == LevelScreenState::Playing) {
    for (const auto& button : Bar().GetCells()) Bar().OnItemButtonClick(*button);
    stage.Frame();
  }
  stage.WaitFor("CampaignLevelWonDialog");
  EXPECT_EQ(Owned("Hint") + Owned("RerollPlate"), 2);
  EXPECT_EQ(Lives(), ALL_LIVES);
  EXPECT_FALSE(Bar().GetCell("Hint")->IsActive());
}

// --- those that are aimed

TEST_F(PuzzleItems, AnAimedOneDoesToEachMechanicWhatThatAllows) {
  struct Case {
    std::string row, rowAfter;
    int movesLeft;
    std::string statistic;
    int collected;
  };
  // The item hits slot 2. The F in slot 4 keeps the row from being cleared, so it does not drop
  // and can be read afterwards. P brings 2 goals and + 2 moves, - and X go without doing harm, and
  // S and G stay where they are.
  for (const Case& test : {Case{"..P.F", "....F", 10, "CollectGoals", 2},
                           {"..S.F", "..S.F", 10, "CollectGoals", 0},
                           {"..+.F", "....F", 12, "CollectGoodBalloons", 1},
                           {"..-.F", "....F", 10, "CollectBadBalloons", 0},
                           {"..X.F", "....F", 10, "CollectBadBalloons", 0},
                           {"..o.F", "....F", 10, "CollectStones", 1},
                           {"..g.F", "....F", 10, "CollectPointGates", 1},
                           {"..G.F", "..G.F", 10, "CollectPointGates", 0}}) {
    SCOPED_TRACE(test.row);
    Aim("TriggerSlot", test.row);
    const auto plate = Plate().plateConfig();
    Hit(Slot(2));
    EXPECT_EQ(Campaign::CurrentRow(), test.rowAfter);
    EXPECT_EQ(Board().movesLeft(), test.movesLeft);
    EXPECT_EQ(Collected(test.statistic), test.collected);
    // Taking the o or g away lets longer words into the row; the limit has to follow while the
    // plate stays the same.
    EXPECT_EQ(Plate().maxSpellLength, Row(0).GetMaxSpellLength());
    EXPECT_EQ(Plate().plateConfig(), plate);
    EXPECT_EQ(Board().state(), LevelScreenState::Playing);
    // The item is spent even on S and G, which are still standing.
    EXPECT_EQ(Owned(OFFERED_ITEM), 2);
  }
  // This reads the board of the last case, whose G still shows its 100.
  EXPECT_EQ(Shown(&PuzzleSlotCell::mechanicValueText), "..100..");
  EXPECT_EQ(Board().pointsObstacleDelta(), 0);
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

TEST_F(PuzzleItems, AnEmptySlotIsNoTargetAndOneOutOfReachCancels) {
  Aim("TriggerSlot", "F.. F.. F.. F.. F..");
  Hit(Slot(1));
  // Tapping an empty slot neither spends the item nor ends the aiming.
  EXPECT_TRUE(Bar().currentItemButton());
  // Row 4 lies above the four rows that are shown, so this tap cancels and the stock stays at 3.
  Hit(Slot(0, 4));
  EXPECT_FALSE(Bar().currentItemButton());
  EXPECT_EQ(Owned(OFFERED_ITEM), 3);

  // With nothing aimed any more, a tap on a goal does nothing; only the word collects it.
  Hit(Slot(0));
  EXPECT_EQ(Collected("CollectGoals"), 0);
  Move(3);
  EXPECT_EQ(Collected("CollectGoals"), 1);
}

TEST_F(PuzzleItems, ARowDropsOnlyWhenTheItemHasClearedItAsTheCurrentOne) {
  Aim("TriggerRow", "... FSo+. F.oF ......");
  EXPECT_EQ(Bar().targetPromptText->GetText(), "Pick a target");
  Hit(Row(1));
  // F, o and + go off at once, one for each statistic, while the S withstands the first hit.
  EXPECT_EQ(Collected("CollectGoals") + Collected("CollectStones") + Collected("CollectGoodBalloons"), 3);
  EXPECT_EQ(Campaign::CurrentRow(), "...");
  Move(3);
  EXPECT_EQ(Campaign::CurrentRow(), ".S...");
  Use(OFFERED_ITEM);
  // The second hit removes the S. The row is now the current one and empty, so it drops, and the
  // next brings a plate of 4 tiles, with the o in slot 2 limiting words to 2 letters.
  Hit(Row(0));
  EXPECT_EQ(Campaign::CurrentRow(), "F.oF");
  EXPECT_EQ(Board().tilePanel->allTiles().size(), 4u);
  EXPECT_EQ(Plate().maxSpellLength, 2);
}

TEST_F(PuzzleItems, AnOldTargetDoesNotMakeAHintDropItsRow) {
  Aim("TriggerRow", "... F... .....");
  // The item empties a row that is not yet the current one, so that row stays and comes down empty
  // after the next word.
  Hit(Row(1));
  Move(3);
  Use("Hint");
  stage.Wait(1);
  EXPECT_EQ(Campaign::CurrentRow(), "....");
}

TEST_F(PuzzleItems, ARowThatWiltsAwayAfterAnItemBringsANewPlate) {
  Aim("TriggerSlot", "...oW ......");
  // A second tap on the item puts it away again, so that words can be spelled before it is aimed
  // anew.
  Use(OFFERED_ITEM);
  for (int word = 0; word < 4; ++word) Move(2);
  Use(OFFERED_ITEM);
  // The o is hit by the item and the W goes by itself. With both gone the row drops, and the next
  // one needs 6 tiles instead of 5.
  Hit(Slot(3));
  EXPECT_EQ(Campaign::CurrentRow(), "......");
  EXPECT_EQ(Board().tilePanel->allTiles().size(), 6u);
}

TEST_F(PuzzleItems, OneCanWinTheLevel) {
  Aim("TriggerRow", Campaign::Draw("F.F", "CollectGoals", 2));
  // The second tap comes before the first has taken effect, and still only one item is spent.
  stage.Tap(Row(0).Place().Position()).Tap(Row(0).Place().Position());
  stage.WaitFor("CampaignLevelWonDialog");
  EXPECT_EQ(Owned(OFFERED_ITEM), 2);
  // All 10 moves are left and give 1,500 points. The two goals add none, as it was an item that
  // took them.
  EXPECT_EQ(Board().score(), 10 * PER_EXTRA_MOVE);
}

TEST_F(PuzzleItems, OneThatHasWonDropsNoRowOfTheNextAttempt) {
  const auto level = Campaign::Draw("F.F ......", "CollectGoals", 2);
  level->moves = 1;
  Aim("TriggerRow", level);
  stage.Tap(Row(0).Place().Position());
  // Retrying as soon as the dialog is there starts the new attempt right after the item has
  // cleared the old row. A drop carried over would show the row of 6 slots instead.
  stage.WaitFor<CampaignLevelWonDialog>().OnRetryClick();
  stage.Wait(2);
  EXPECT_EQ(Campaign::CurrentRow(), "F.F");
}

}  // namespace
