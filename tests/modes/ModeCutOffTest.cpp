// Whatever ends the game in the middle of a blitz, a daily level or a level of the campaign leaves what the
// player owns and has reached as it was before a move, or as it is after it.

#include "economy/items/ItemManager.h"
#include "modes/blitz/Blitz.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/screen/BlitzLevelCompleteDialog.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "modes/blitz/screen/BuyTimeDialog.h"
#include "modes/blitz/words/BlitzWordPanel.h"
#include "modes/campaign/CampaignFixture.h"
#include "modes/daily/Daily.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/daily/level/BuyMovesDialog.h"
#include "modes/daily/level/DailyChallengeLevelCompleteDialog.h"
#include "modes/daily/level/DailyChallengeLevelScreen.h"
#include "plate/mechanics/MechanicManager.h"

namespace {

struct ModeCutOff : CampaignFixture {};

// The changes are watched one at a time: a gem word, the last word of a plate, bought time and the
// end of the run. Each has to reach the save in a single frame, however long it is shown
// afterwards.
TEST_F(ModeCutOff, ABlitzKeepsWhatAWordAPlateAPurchaseAndItsEndBring) {
  // Both points of the curve have the value 2, which keeps the gem word from finishing its plate.
  // Otherwise BlitzLevelsCount would already be past 1 when the last word of the plate is checked.
  stage.Amend("data/config/BlitzConfig.json",
              R"({ "minWordCountInterpolation": { "points": [[1, 2], [99, 2]] } })");
  Start();
  BlitzLevelScreen& screen = Blitz::Play(stage);
  SetAmount("Premium", 100);

  const std::string word = screen.wordPanel->GetFreeWords().at(0)->word();
  // Index 0 is the free word whose text was read just before, so the word spelled below is the one
  // that carries the gem.
  screen.ApplyMechanicToFreeWord(0, MechanicManager::instance().GetBlitzWordMechanic("Reward_Premium1"));
  ExpectOneChange("a word with a gem", [&] {
    Spell(stage, word);
    // Checked before any wait for the animation: 100 gems become 101 with the spelling itself, not
    // when the gem has been shown.
    EXPECT_EQ(Gems(), 101);
    Blitz::WaitForWords(stage);
  });

  while (screen.CountUnusedWords() > 1) Blitz::Find(stage, screen.plateEntry().unusedWords().front());
  ExpectOneChange("the last word of a plate", [&] {
    Spell(stage, screen.plateEntry().unusedWords().front());
    EXPECT_EQ(Statistic("BlitzLevelsCount"), 1);
    Blitz::WaitForWords(stage);
  });

  // Runs the clock out and gives the offer time to settle before it is touched. It serves twice,
  // first to buy time and then as the end of the run.
  const auto waitForOffer = [&]() -> BuyTimeDialog& {
    Blitz::EmptyClock(stage);
    auto& offer = stage.WaitFor<BuyTimeDialog>();
    stage.Wait(0.4f);
    return offer;
  };
  const int gems = Gems();
  // The offer is awaited outside ExpectOneChange, so that the purchase alone is watched. Cell 0 is
  // the cheapest offer of the fixture, 15 seconds for 20 gems. After the second of waiting about
  // 14 seconds remain, hence the check for more than 10.
  SceneObject& buyButton = *waitForOffer().GetCell(0)->Owner().Find("BuyButton");
  ExpectOneChange("bought time", [&] { stage.Tap(buyButton).Wait(1); });
  EXPECT_EQ(Gems(), gems - 20);
  EXPECT_GT(screen.remainingTime(), 10);

  Blitz::Find(stage, screen.plateEntry().unusedWords().front());
  const int score = screen.score(), gemsAtTheEnd = Gems();
  // Index 3 brings the run to the milestone that the fixture pays with 5 gems. Score and gems are
  // noted before this, so that the payment shows up as a difference after the relaunch.
  screen.plateEntry().SetIndex(3);
  // The run has to be settled when the offer opens. If that waited for an answer, the kill that
  // follows would lose both the score and the milestone.
  ExpectOneChange("the end", [&] { waitForOffer(); });
  Kill();  // by a player who has no answer to the offer
  Start();
  EXPECT_EQ(BlitzManager::instance().GetTotalScore(Blitz::Period()), score);
  EXPECT_EQ(Gems(), gemsAtTheEnd + 5);
}

TEST_F(ModeCutOff, ADailyLevelKeepsItsWordsItsWinAndBoughtMoves) {
  Daily::Unlock(stage.Start());
  Daily::SkipToLevel(4);
  DailyChallengeLevelScreen& screen = Daily::Play(stage);
  const DailyChallengeManager& calendar = DailyChallengeManager::instance();
  SetAmount("Premium", 100);
  const auto comeWithinAWordOfTheWin = [&] {
    // The argument is a difference, not a new score: with 50 required and 20 reached it adds 29,
    // which leaves 49. Any word that scores then wins.
    screen.ModifyScore(screen.requiredScore() - 1 - screen.score());
  };

  ExpectOneChange("a word", [&] { Spell(stage, Daily::WordsLeft().back()).Wait(1); });
  Daily::RunOutOfMoves(stage);
  stage.WaitFor<BuyMovesDialog>();
  stage.Wait(0.5f);
  ExpectOneChange("bought moves", [&] { stage.Tap("BuyButton").Wait(1); });
  // Three moves cost 10 of the 100 gems. The 10 that level 5 pays bring the sum back to 100
  // further down.
  EXPECT_EQ(Gems(), 90);
  EXPECT_EQ(screen.movesLeft(), 3);
  comeWithinAWordOfTheWin();
  Daily::Win(stage);

  // Goes on from level 4 to level 5, the one level with a reward in the fixture's config.
  stage.WaitFor<DailyChallengeLevelCompleteDialog>().OnNextLevelButtonClick();
  Daily::WaitUntilPlayable(stage);
  comeWithinAWordOfTheWin();
  ExpectOneChange("the winning word", [&] {
    Spell(stage, Daily::WordsLeft().front());
    EXPECT_GT(screen.movesLeft(), 0) << "the bonus is still to be seen";
    EXPECT_EQ(Gems(), 100);
    stage.WaitFor<DailyChallengeLevelCompleteDialog>();
    stage.Wait(1);
  });
  // The save has changed once, at the word, and yet it must hold the score with which the screen
  // ends. Whatever the screen still adds while it shows the win has to be counted in advance.
  EXPECT_EQ(calendar.GetScoreForLevel(Daily::Today(), 5), screen.score());
}

// The result must be settled before the drop of the row is shown, since a game that ends during
// the drop would otherwise come back with the level undecided.
TEST_F(ModeCutOff, ACampaignLevelIsWonOrLostBeforeItsLastRowDrops) {
  const auto playLastWord = [&](const char* dialog) {
    ExpectOneChange(dialog, [&] {
      Spell(stage, Campaign::FindWord(3));
      // The state is looked at while the row is still dropping. After the dialog has opened, the
      // check would prove nothing about the order.
      stage.WaitUntil([] { return Board().rowPanel->isDroppingRow(); }, "the drop");
      EXPECT_NE(Board().state(), LevelScreenState::Playing);
      stage.WaitFor(dialog);
      stage.Wait(1);
    });
  };
  Play("..X ...");
  playLastWord("CampaignLevelLostDialog");
  EXPECT_EQ(Lives(), ALL_LIVES - 1);

  Play("F.. ...", "CollectGoals", 1);
  playLastWord("CampaignLevelWonDialog");
  const int score = Board().score();
  KillInThisFrame();
  EXPECT_EQ(Progress().GetHighScoreForLevel(Campaign::WORLD, 0, 0), score);
  // Still one life below the full number: the loss has cost one, and the win, also after a kill,
  // costs no further one.
  EXPECT_EQ(Lives(), ALL_LIVES - 1);
}

TEST_F(ModeCutOff, AnItemThatWinsACampaignLevelIsSpentWithTheWin) {
  Play("FFF", "CollectGoals", 3);
  Campaign::OfferItem("TriggerRow");
  stage.Wait(0.1f);
  Campaign::TapItem(stage, Campaign::OFFERED_ITEM);
  stage.Wait(0.5f);
  const auto owned = [] { return ItemManager::instance().GetItemCount(Campaign::OFFERED_ITEM); };
  // Counted after the item has been tapped but before it has a target. Were it spent by the choice
  // alone, the count at the end would be equal to this one instead of one lower.
  const int before = owned();
  ExpectOneChange("the item", [&] {
    stage.Tap(Row(0).Place().Position());
    // The level is won in the very frame of the tap, so item and win can share one change of the
    // save.
    EXPECT_EQ(Board().state(), LevelScreenState::Won);
    stage.WaitFor("CampaignLevelWonDialog");
    stage.Wait(1);
  });
  KillInThisFrame();
  EXPECT_EQ(owned(), before - 1);
  EXPECT_GT(Progress().GetHighScoreForLevel(Campaign::WORLD, 0, 0), 0);
}

TEST_F(ModeCutOff, InAnyFrameOfAnEndLosesNothingAndPaysOnce) {
  // CutOffEverywhere begins by closing the game and leaves it running with the deed done. Each
  // deed below therefore builds on the phone that the one before it has left.
  Start();
  const auto endWith = [&](const char* dialog) {
    stage.WaitFor(dialog);
    stage.Wait(0.5f);
  };
  CutOffEverywhere({.name = "a blitz",
                    .getReady =
                        [&] {
                          // Index 3 makes the end of this run pay its milestone, so that a reward
                          // paid twice or not at all would show up in the save.
                          Blitz::Play(stage).plateEntry().SetIndex(3);
                          Blitz::Find(stage, Blitz::Screen().plateEntry().unusedWords().front());
                        },
                    .perform =
                        [&] {
                          Blitz::EmptyClock(stage);
                          stage.WaitFor<BuyTimeDialog>();
                          stage.Wait(0.4f);
                          stage.Tap("DeclineButton");
                          endWith("BlitzLevelCompleteDialog");
                        }});
  CutOffEverywhere({.name = "a daily level",
                    .getReady =
                        [&] {
                          Daily::Unlock(stage);
                          Daily::SkipToLevel(5);  // which pays
                          DailyChallengeLevelScreen& screen = Daily::Play(stage);
                          screen.ModifyScore(screen.requiredScore() - 1 - screen.score());
                        },
                    .perform =
                        [&] {
                          Spell(stage, Daily::WordsLeft().front());
                          endWith("DailyChallengeLevelCompleteDialog");
                        }});
  CutOffEverywhere({.name = "a level of the campaign",
                    .getReady = [&] { Play("FFF ...", "CollectGoals", 3); },
                    .perform =
                        [&] {
                          Spell(stage, Campaign::FindWord(3));
                          endWith("CampaignLevelWonDialog");
                        }});
}

}  // namespace
