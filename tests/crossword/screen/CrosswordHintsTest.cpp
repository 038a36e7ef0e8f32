/*
 * Tests the hint items on the open crossword screen: which cells they show, when they are spent,
 * when their buttons can be tapped, and when a video is offered instead. Each test draws a level
 * through the fixture, sets the item counts it needs, taps, and then compares the picture of the
 * grid, the counts and the score.
 */
#include "crossword/level/CrossLevelModel.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "crossword/screen/CrosswordFixture.h"
#include "economy/abilities/AbilityManager.h"
#include "economy/items/ItemManager.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "services/ads/Ads.h"
#include "ui/root/TransitionPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;

class CrosswordHints : public CrosswordFixture {
 protected:
  static ItemButtonCell& Item(const std::string& name) {
    return *Crossword::Screen().itemButtonPanel()->GetCell(name);
  }
};

TEST_F(CrosswordHints, TheSingleOneStaysWithAWordUntilItIsSpelledAndScored) {
  auto& screen = Play(LADDER);
  Find({"SENT", "ONE"});
  Crossword::UseItem(stage, "Hint");
  Crossword::UseItem(stage, "Hint");
  // SENT and ONE have given STONE its S and O, so the two hints show T and N, both in the same
  // word.
  EXPECT_EQ(Crossword::Picture(), "StOn_/E.N../N_E_./T..../...../.____");
  EXPECT_EQ(screen.play().hintsUsed(), 2 * 3) << "each counts for every word that is left";

  Crossword::UseItem(stage, "Hint");
  EXPECT_EQ(Crossword::Picture(), "STONE/E.N../N_E_./T..../...../.____");
  // The third hint fills in the E, and STONE counts like a swiped word: third in the streak, so
  // worth 3.
  EXPECT_EQ(screen.score(), 1 + 2 + 3);
  EXPECT_EQ(Statistic("SpellWordCount"), 3);
  EXPECT_THAT(screen.GetHintingWord()->word, testing::AnyOf("NOES", "NEST"));
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(CrosswordHints, ACrossingWordThatFillsTheLastGapCompletesTheHintedOne) {
  auto& screen = Play(LADDER);
  for (int index : {1, 2}) Crossword::HintAt(stage, Crossword::Cell("ONE", index));
  Find({"STONE"});
  // STONE brings the O that the two hinted letters of ONE were missing, so ONE follows it without
  // a swipe.
  EXPECT_THAT(screen.play().spelledWords(), ElementsAre("STONE", "ONE"));
}

TEST_F(CrosswordHints, TheOneForAllWordsGivesEachACellOfItsOwn) {
  Play(LADDER);
  Crossword::UseItem(stage, "HintAllWords");
  // SENT gets its E, because its S is already shown for STONE.
  EXPECT_EQ(Crossword::Picture(), "s_o__/e._../n___./_..../...../.n___");
}

TEST_F(CrosswordHints, TheChosenCellTakesTwoTapsAndOnlyBlankCellsTakeAny) {
  Play(LADDER);
  Find({"SENT"});
  ItemManager::instance().SetItemCount("HintChooseSlot", 1);
  CrossSlotCell &first = Crossword::Cell("NEST", 1), &second = Crossword::Cell("NEST", 2);

  stage.Tap(Item("HintChooseSlot")).Wait(0.3f);
  // Tapping another cell moves the choice there, and only the last one offers to confirm.
  stage.Tap(first).Tap(second);
  EXPECT_FALSE(first.IsConfirmButtonVisible());
  EXPECT_TRUE(second.IsConfirmButtonVisible());

  stage.Tap(Crossword::Cell("SENT").Place().Position()).Wait(0.3f);  // lies in the dark: cancels
  EXPECT_FALSE(second.IsConfirmButtonVisible());
  EXPECT_FALSE(second.button->IsActive());
  // Choosing and cancelling cost nothing; the item is spent on the confirming tap below.
  EXPECT_EQ(ItemManager::instance().GetItemCount("HintChooseSlot"), 1);

  stage.Tap(Item("HintChooseSlot")).Wait(0.3f);
  stage.Tap(second);
  EXPECT_TRUE(second.IsBlank());
  stage.Tap(second).Wait(0.3f);
  EXPECT_EQ(Crossword::Picture(), "S____/E._../N___./T..../...../.__s_");
  EXPECT_EQ(ItemManager::instance().GetItemCount("HintChooseSlot"), 0);
}

TEST_F(CrosswordHints, AreGivenFromTheFirstSightOfTheNextLevelOn) {
  auto& screen = Play(LADDER);
  ItemManager::instance().SetItemCount("Hint", 1);
  const auto finished = screen.levelConfig();
  screen.PlayNextLevel(/*skipInterstitialAd=*/true);
  stage.WaitUntil(
      [&] { return screen.levelConfig() != finished && screen.state() == LevelScreenState::Playing; },
      "the next level");
  const auto& clouds = stage.WaitFor<TransitionPanel>();
  stage.WaitUntil([&] { return !clouds.canvasGroup->catchesTaps; }, "the clouds to part");

  stage.Tap(Item("Hint"));
  // Makes sure that the tap fell within the transition; after it, the test would prove nothing.
  ASSERT_TRUE(screen.isTransitioningLevel());
  EXPECT_EQ(ItemManager::instance().GetItemCount("Hint"), 0);
  EXPECT_GT(screen.play().hintsUsed(), 0);
}

TEST_F(CrosswordHints, TheLastCellIsOnlyForTheSingleOneAndWinsTheLevel) {
  auto& screen = Play(LADDER);
  // Only the N in the middle of ONE is blank now, as its O and E came with STONE and NOES.
  Find({"STONE", "NEST", "SENT", "NOES"});
  EXPECT_FALSE(Item("HintAllWords").isInteractable());
  EXPECT_FALSE(Item("HintChooseSlot").isInteractable());

  ItemManager::instance().SetItemCount("Hint", 2);
  stage.Tap(Item("Hint")).Wait(0.1f);
  // The player started with one level less, so the win is already counted while the letter is
  // still appearing.
  EXPECT_EQ(Statistic("CrossLevelsCompleted"), LEVEL) << "a kill at this moment must not lose the win";
  stage.Tap(Item("Hint"));  // there is nothing left for it

  Crossword::WaitUntilSettled(stage);
  EXPECT_EQ(screen.state(), LevelScreenState::Won);
  // Two were given and the second tap took none.
  EXPECT_EQ(ItemManager::instance().GetItemCount("Hint"), 1);
}

TEST_F(CrosswordHints, AVideoForCheaperOnesIsOfferedToWhoIsStuckWithoutAny) {
  // Amended before Play starts the game. An offer now takes one misspelled word, two idle seconds
  // and an empty stock of hints.
  stage.Amend("data/config/CrossLevelsConfig.json",
              R"({ "hintCostReductionConfig": { "minIdleTime": 2, "minMisspelledWords": 1 } })");
  auto& screen = Play(LADDER);
  Ads::Service().hasVideos = true;
  const auto isOfferedAfter = [&](float seconds) {
    stage.Wait(seconds);
    return screen.adButton->IsActive();
  };
  ItemManager::instance().SetItemCount("Hint", 0);
  EXPECT_FALSE(isOfferedAfter(3.2f)) << "no mistake yet";
  // TS is no word of the grid and counts as the mistake. The idle time starts over with it: 1.5
  // seconds are too few, and 1.7 more make 3.2.
  Find({"TS"});
  EXPECT_FALSE(isOfferedAfter(1.5f)) << "not idle for long";
  EXPECT_TRUE(isOfferedAfter(1.7f));
  ItemManager::instance().SetItemCount("Hint", 1);
  // A single hint in stock withdraws the offer, and it returns once that is gone.
  EXPECT_FALSE(isOfferedAfter(1.1f));
  ItemManager::instance().SetItemCount("Hint", 0);
  ASSERT_TRUE(isOfferedAfter(1.5f));

  stage.Tap(*screen.adButton).Wait(1);
  stage.Tap("AcceptButton");
  Ads::WatchVideo(stage);
  // After the video the button stays in sight but takes no taps, and the timer beside it counts
  // down from ten minutes.
  EXPECT_TRUE(isOfferedAfter(1.1f));
  EXPECT_FALSE(screen.adButton->IsInteractable());
  EXPECT_THAT(screen.adTimer->GetText(), testing::MatchesRegex("10m|9m .*"));
}
