/*
 * Plays whole levels on the practice screen and checks what has to hold across its parts: score,
 * moves, selected tiles, statistics, messages, layout, and the dialogs, lessons and offers that
 * come in between. In this level a word earns 100 points a letter and costs one of five moves.
 * Each resolution leaves a text in the screen's list, which shows how a level was judged. The last
 * test needs no screen: it writes a saved level as JSON and reads it back as its derived class.
 */
#include "economy/display/RewardSetRevealDialog.h"
#include "engine/core/Describe.h"
#include "plate/level/BaseLevelModel.h"
#include "plate/level/LevelFixture.h"
#include "plate/level/ScoreRankElement.h"
#include "plate/plate/PlateTile.h"
#include "plate/plate/PlateTilePanel.h"
#include "plate/plate/SpellPanel.h"
#include "rewards/trophies/TrophyManager.h"
#include "shop/Shop.h"
#include "shop/views/ShopInterstitialDialog.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct LevelScreen : LevelFixture {
  int CountDisabledTiles() const {
    return int(
        std::ranges::count_if(*screen->GetTiles(), [](const auto& tile) { return tile->isDisabled(); }));
  }
  float FeedbackAlpha() const { return screen->feedbackBubble->alpha; }
};

}  // namespace

TEST_F(LevelScreen, TheSecondLevelOnAScreenStartsClean) {
  Play();
  // STONE earns 500 points, which fills the first star and costs a move. Together with the pending
  // loss and the open menu below, this is what the replay has to clear away.
  Spell(stage, "STONE");
  screen->ForceLose(/*forceResolve=*/false);
  stage.Tap("MenuButton").Wait(1);
  ASSERT_TRUE(screen->progressPanel()->rankElements()[0]->isFilled());

  screen->ReplayCurrentLevel();
  stage.Wait(1);
  EXPECT_EQ(screen->score(), 0);
  EXPECT_EQ(TextOf("Score/Text"), "0");
  EXPECT_EQ(TextOf("Moves/Text"), "5");
  EXPECT_FALSE(screen->progressPanel()->rankElements()[0]->isFilled());
  // Three and not six: the stars of the first round do not stay beside the new ones.
  EXPECT_EQ(stage.Find("Bar/Stars").ChildCount(), 3);
  // Only the count for the level starts again. The one for the whole game keeps the word from the
  // first round.
  EXPECT_EQ(Statistic("SpellWordCount", StatisticContext::Level), 0);
  EXPECT_EQ(Statistic("SpellWordCount"), 1);
  EXPECT_FALSE(stage.Find("Menu/Buttons").IsActive());
  // Makes the screen judge the level. Had the forced loss outlived the replay, the result would be
  // "lost" instead of "on".
  screen->ForceOutOfMoves();
  EXPECT_THAT(screen->resolutions, ElementsAre("on"));
}

TEST_F(LevelScreen, ALevelWithoutConfigurationOnlyWarns) {
  Play();
  screen->ModifyScore(40);
  const RoutineHandle loading = screen->StartRoutine(screen->LoadLevel(nullptr));
  stage.Wait(0.1f);
  EXPECT_FALSE(loading.IsRunning());
  EXPECT_TRUE(HasLogged("Unable to load level, level config is null!"));
  // The configuration is gone, yet the score of 40 stays: the load gives up before it resets the
  // level.
  EXPECT_FALSE(screen->levelConfig());
  EXPECT_EQ(screen->score(), 40);
}

TEST_F(LevelScreen, NothingThatWasOpenAtItsEndComesBackAndALessonThatWasCutOffComesAgain) {
  // One lesson speaks at once and the other a second later, so at the end of the level one is
  // showing and one is still waiting.
  stage.Amend("data/config/TutorialsConfig.json", R"({ "tutorials": [
      { "name": "Said", "typeName": "NarratorTutorial", "narratorSteps": 1,
        "narratorOptions": [ { "narratorName": "Default" } ] },
      { "name": "Unsaid", "typeName": "NarratorTutorial", "narratorSteps": 1, "delay": 1,
        "narratorOptions": [ { "narratorName": "Default" } ] } ] })");
  Play();
  TutorialManager& tutorials = TutorialManager::instance();
  const auto tryTeach = [&](const char* lesson) { return tutorials.TryActivateTutorial(lesson) != nullptr; };
  EXPECT_TRUE(tryTeach("Said") && tryTeach("Unsaid"));
  stage.WaitFor<NarratorDialog>();
  DialogHelper::DisplayAlertDialog("Leaving already?", "The words will wait.", {});
  ViewManager::instance().StackDialog<RewardSetRevealDialog>(/*hideCurrentDialog=*/true);

  screen->End<ConfirmDialog>()->Populate({});
  // Longer than the second lesson's delay of 1, so it would have shown itself by now had it
  // outlived the level.
  stage.Wait(2);
  ASSERT_TRUE(ViewManager::instance().IsActiveDialog<ConfirmDialog>());
  ViewManager::instance().activeDialog()->Close(true);
  EXPECT_TRUE(ViewManager::instance().IsActiveDialog<RewardSetRevealDialog>())
      << "a prize is still to be seen";
  ViewManager::instance().activeDialog()->Close(true);
  // Neither the alert nor the narrator comes back from below the prize.
  EXPECT_EQ(ViewManager::instance().activeDialog(), nullptr);
  // Both can be activated again, so being cut off did not count as having been taught.
  EXPECT_TRUE(tryTeach("Said") && tryTeach("Unsaid"));
}

TEST_F(LevelScreen, MovesAndScoreNeverGoBelowZero) {
  Play();
  // 5 + 1200 moves, shown with a separator for the thousands.
  screen->ModifyMovesLeft(1200);
  EXPECT_EQ(TextOf("Moves/Text"), "1,205");
  screen->ModifyMovesLeft(-2000);
  EXPECT_EQ(screen->movesLeft(), 0);

  screen->SetScore(30);
  // A negative score is ignored and leaves the 30 in place, while a change that would go below
  // zero, such as 30 - 31, stops at 0.
  screen->SetScore(-1);
  EXPECT_EQ(screen->score(), 30);
  screen->ModifyScore(-31);
  EXPECT_EQ(screen->score(), 0);
}

TEST_F(LevelScreen, AForcedEndWaitsForTheNextResolutionUnlessToldOtherwise) {
  Play();
  screen->ForceLose(/*forceResolve=*/false);
  EXPECT_THAT(screen->resolutions, IsEmpty());
  // This resolves the level, and only now does the pending loss show. The forced win then resolves
  // at once, and it is looked at before a loss, so the result is "won" either way.
  screen->ForceOutOfMoves();
  screen->ForceWin(/*forceResolve=*/true);
  EXPECT_THAT(screen->resolutions, ElementsAre("lost", "won"));
  EXPECT_EQ(screen->movesLeft(), 0);
}

TEST_F(LevelScreen, TheLongestWordDisablesTheRestAndOneStepBackEnablesThem) {
  Play();
  // Set after Play(), because populating the level sets the limit to 5.
  screen->plateEntry().maxSpellLength = 3;
  Swipe(stage, "TON");
  // The plate has the five letters of STONE. With three of them in use at the limit, the other two
  // are disabled.
  EXPECT_EQ(CountDisabledTiles(), 2);
  EXPECT_EQ(screen->spellPanel->GetCellCount(), 3);
  EXPECT_EQ(TextOf("PlateScore/Text"), "+" + std::to_string(screen->GetSpelledWordPoints()));

  // Going back to the second letter takes the third away. TO is below the limit again, so every
  // tile is free.
  stage.Enter(*screen->GetSelectedTiles()->at(1));
  EXPECT_EQ(screen->plateEntry().spelledWord(), "TO");
  EXPECT_EQ(CountDisabledTiles(), 0);
  EXPECT_EQ(screen->spellPanel->GetCellCount(), 2);
  // The points stay in view although TO is shorter than the least length of 3.
  EXPECT_TRUE(stage.Find<PlateScorePanelCore>("PlateScore").isVisible());

  screen->tilePanel->OnCancelSwipeEnter({.pointer = 0});
  EXPECT_EQ(screen->GetSpelledWordLength(), 0);
  EXPECT_THAT(*screen->GetSelectedTiles(), IsEmpty());
  EXPECT_EQ(screen->spellPanel->GetCellCount(), 0);
  EXPECT_FALSE(stage.Find<PlateScorePanelCore>("PlateScore").isVisible());
}

TEST_F(LevelScreen, WordsCountForStatisticsAndTrophiesUnlessTheyAreReplayed) {
  Play();
  *TrophyManager::instance().GetActiveTrophiesInCategory("Default", /*createIfEmpty=*/true) = {
      std::make_shared<TrophyModel>("Vowels"), std::make_shared<TrophyModel>("RareLetters")};
  screen->SetState(LevelScreenState::Loading);
  // A word spelled while loading counts as replayed: it earns its 500 points but is left out of
  // statistics and trophies.
  Spell(stage, "NOTES");
  screen->SetState(LevelScreenState::Playing);
  Spell(stage, "STONE");

  EXPECT_EQ(screen->score(), 1000);
  EXPECT_EQ(Statistic("SpellWordCount"), 1);
  EXPECT_EQ(Statistic("SpellWordLength_5"), 1);
  // The O and E of STONE. Had NOTES been counted as well, there would be 4.
  EXPECT_EQ(Statistic("Vowels_LetterSetUsage"), 2);
  // No letter of the word is in this set, so the statistic must not exist at all. The lookup is
  // told not to create it.
  EXPECT_FALSE(StatisticManager::instance().GetStatistic("Rare_LetterSetUsage", /*createIfEmpty=*/false));
}

TEST_F(LevelScreen, TheNewestMessageStaysTwoSeconds) {
  Play();
  Spell(stage, "TON");
  EXPECT_EQ(FeedbackAlpha(), 0);
  Spell(stage, "SNT");
  EXPECT_EQ(TextOf("Feedback/Text"), "SNT isn’t a word I know");
  stage.Wait(1);

  Spell(stage, "TON");
  // By now the first message would be 2.9 seconds old. Its end must not take away the second,
  // which has 0.1 seconds to go.
  stage.Wait(1.9f);
  EXPECT_EQ(TextOf("Feedback/Text"), "You already found TON");
  EXPECT_EQ(FeedbackAlpha(), 1);
  stage.Wait(0.4f);
  EXPECT_EQ(FeedbackAlpha(), 0);
}

TEST_F(LevelScreen, OnTheWebTheBoardHasRoomBesideThePlate) {
  stage.Use({.platform = "WebGLPlayer", .screenSize = {1280, 720}});
  Play();
  const Placement& board = stage.Find("Board").placement;
  EXPECT_GT(board.Size().x, 900);
  EXPECT_GT(board.Size().y, 700);
  // The board's right end, which the left end of each part below has to lie beyond.
  const float boardEnd = board.WorldCorners().corner[2].x;
  for (const char* part : {"Plate", "ItemBar/Buttons", "Progress/Bar"})
    EXPECT_GT(stage.Find(part).placement.WorldCorners().corner[0].x, boardEnd) << part;
  Spell(stage, "STONE");
  EXPECT_EQ(screen->score(), 500);
}

TEST_F(LevelScreen, TheOfferWaitsUntilThePlayerCanSeeItAndComesOnce) {
  Shop::ProvideOffer(stage, "PracticeLevelScreen", /*prompts=*/2);
  Play();

  // Asks twice at bad moments, first while the level loads and then just before a dialog covers
  // it. Neither may show the offer, and closing the dialog may bring it only once.
  screen->SetState(LevelScreenState::Loading);
  screen->StartInterstitialPrompt();
  stage.Wait(1);
  screen->SetState(LevelScreenState::Playing);
  screen->StartInterstitialPrompt();
  auto* dialog = ViewManager::instance().StackDialog<ConfirmDialog>(/*hideCurrentDialog=*/true);
  stage.Wait(5);
  EXPECT_EQ(Shop::CountOffersSeen(), 0);

  dialog->Close(/*skipTween=*/true);
  stage.Wait(1);
  EXPECT_THAT(SentRows("nav_actions", "ShopInterstitialDialog"),
              ElementsAre(testing::HasSubstr("PracticeLevelScreen")));

  // The first round finds the one offer seen so far and asks again, which makes two. The second
  // finds two, and asking once more changes nothing, as the limit is 2.
  for (int prompt = 0; prompt < 2; ++prompt) {
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
    stage.Wait(1);
    EXPECT_EQ(Shop::CountOffersSeen(), 1 + prompt);
    screen->StartInterstitialPrompt();
    stage.Wait(1);
  }
  EXPECT_EQ(Shop::CountOffersSeen(), 2) << "it has been seen as often as it may come unasked";
  // The limit holds only for offers that come unasked. The button still opens one.
  stage.Tap("OfferButton").WaitFor<ShopInterstitialDialog>();
}

namespace {

struct SavedPractice : BaseLevelModel {
  int words = 0;
  BOOST_DESCRIBE_CLASS(SavedPractice, (BaseLevelModel), (words), (), ())
};
// Holds the level by its base class, so the JSON itself has to tell which class to make.
struct PracticeSave {
  std::shared_ptr<BaseLevelModel> level;
  BOOST_DESCRIBE_CLASS(PracticeSave, (), (level), (), ())
};

}  // namespace

REGISTER_TYPE(SavedPractice)
REGISTER_TYPE(PracticeSave)

TEST(BaseLevelModel, ComesBackAsItsOwnClass) {
  auto level = std::make_shared<SavedPractice>();
  level->words = 3;
  const auto read = ReadJson<PracticeSave>(WriteJson(PracticeSave{level}));
  // The cast to a reference throws if only a base object came back, so the test cannot pass by
  // accident.
  EXPECT_EQ(dynamic_cast<SavedPractice&>(*read->level).words, 3);
}
