/*
 * Walks through the campaign's dialogs as a player would: from the list of levels through a
 * level's info into play, and from a win, a loss or the menu to the home screen or another level.
 * Most boards are drawn so small that one three-letter word decides them; the tests then tap
 * buttons and check stars, scores, selection and lives. Taps that load something are followed by a
 * wait for the level or the home page, because dialogs and board are replaced on the way.
 */
#include "content/assets/SpriteManager.h"
#include "engine/drawing/Image.h"
#include "modes/campaign/CampaignFixture.h"
#include "modes/campaign/dialogs/CampaignLevelInfoDialog.h"
#include "modes/campaign/dialogs/CampaignLevelLostDialog.h"
#include "modes/campaign/dialogs/CampaignLevelSelectCell.h"
#include "modes/campaign/dialogs/CampaignLevelSelectDialog.h"
#include "modes/campaign/dialogs/CampaignLevelWonDialog.h"
#include "modes/campaign/dialogs/CampaignStageCell.h"
#include "ui/home/BaseFeatureMenuCell.h"
#include "ui/home/FeatureMenuCellLayout.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/HomeScreenPanelGroup.h"

using Campaign::WORLD;

namespace {

struct CampaignDialogs : CampaignFixture {
  static ViewManager& Views() { return ViewManager::instance(); }
  static int Lit(const CampaignViews::Stars& stars) {
    const auto star = SpriteManager::instance().LoadSprite("Star_icon");
    return int(std::ranges::count(stars, star, [](const Ref<Image>& image) { return image->GetSprite(); }));
  }
  // Needs the open list, which is looked up on each call. The level is counted within its stage,
  // from 0.
  static CampaignLevelSelectCell& LevelCell(int stageIndex, int level) {
    const auto& stages = *World::Find<CampaignLevelSelectDialog>()->stageCellLayout;
    return *stages.GetCell(stageIndex)->levelSelectCellLayout->GetCell(level);
  }

  CampaignLevelSelectDialog& OpenList() {
    Views().StackDialog<CampaignLevelSelectDialog>(/*hideCurrentDialog=*/true)->Populate(WORLD);
    return WaitForDialog<CampaignLevelSelectDialog>();
  }
  /// With one word, and no move to spare.
  CampaignLevelWonDialog& Win(int stageIndex, int levelIndex, int stars = 1) {
    Begin();
    // Selection comes first, because Play puts the drawn level under the selected name.
    Selection().SelectLevel(stageIndex, levelIndex);
    const auto level = Campaign::Draw("F..", "CollectGoals", 1);
    level->moves = 1;
    // For two stars the ranks are 1, 2 and 10,002, for none 10,000 to 10,002. One short word
    // scores between these extremes, so the number of stars is exact.
    for (int rank = 0; rank < 3; ++rank) level->ranks[rank] = rank + (rank < stars ? 1 : 10'000);
    Play(level);
    Move(3);
    return WaitForDialog<CampaignLevelWonDialog>();
  }
  // Needs a board with a grim balloon in the first three slots, such as "..X.", where a word of
  // three letters hits it.
  void Lose() {
    Move(3);
    WaitForDialog<CampaignLevelLostDialog>();
  }
  void AskToLeave() {
    // The buttons may still be out from an earlier question, so the menu is tapped only when they
    // are not.
    if (!Board().levelSettingsPanel->buttonsActive()) stage.Tap("MenuButton").Wait(0.5f);
    stage.Tap(*Board().levelSettingsPanel->GetCell("MainMenu")).Wait(0.5f);
  }
  void WaitForLevel() {
    // Gives the tap time to begin loading. Without it the check could pass on the old screen,
    // before a loading screen exists.
    stage.Wait(0.1f);
    stage.WaitUntil([] { return !Views().loadingScreen(); }, "the level");
    Campaign::WaitForTurn(stage);
    stage.Wait(0.5f);
  }
  // Returns the page, since a win leads to another one than a loss or leaving does.
  std::string WaitForHomePage() {
    WaitForHome();
    EXPECT_FALSE(Views().activeDialog());
    return HomeScreen::GetActive()->homeScreenPanelGroup->GetActivePanelName();
  }
};

// --- the way in

TEST_F(CampaignDialogs, ThePageOfModesDoesNotOfferIt) {
  Begin();
  const auto& page = Home::Open<FeatureMenuHomeScreenPanel>(stage);
  stage.Wait(1.5f);
  EXPECT_FALSE(page.featureMenuCellLayout->GetCell(FeatureMenuCellLayout::CAMPAIGN_CELL)->IsActive());
}

TEST_F(CampaignDialogs, TheListLeadsIntoAnOpenLevelForFree) {
  Begin();
  Progress().UnlockLevel(WORLD, 1, 1);
  Progress().UpdateLevelProgress(WORLD, 1, 0, 2, 1'234);
  const CampaignStageCell& second = *OpenList().stageCellLayout->GetCell(1);
  // Six levels of three stars make 18, and the first level here follows the six of stage 0, hence
  // the 7 below.
  EXPECT_EQ(second.stageStars->GetText(), "2/18");
  EXPECT_EQ(LevelCell(1, 0).levelNumber->GetText(), "7");
  EXPECT_EQ(Lit(LevelCell(1, 0).stars), 2);
  EXPECT_EQ(Lit(LevelCell(1, 1).stars), 0);
  EXPECT_TRUE(LevelCell(1, 1).levelButton->IsInteractable());
  EXPECT_FALSE(LevelCell(1, 2).levelButton->IsInteractable());

  stage.Tap(*LevelCell(1, 1).levelButton).Wait(1);
  stage.Tap("CampaignLevelInfoDialog/CloseButton").Wait(1);
  stage.Tap(*LevelCell(1, 0).levelButton);
  const auto& info = WaitForDialog<CampaignLevelInfoDialog>();
  EXPECT_EQ(info.levelNameText->GetText(), "Wild Garden 7");
  EXPECT_EQ(info.highScoreText->GetText(), "Best score: 1,234");
  EXPECT_EQ(Lit(info.stars), 2);

  stage.Tap("CampaignLevelInfoDialog/PlayButton");
  WaitForLevel();
  EXPECT_EQ(Board().levelConfig(), Selection().GetLevelConfig("Garden_07", /*allowDefault=*/false));
  EXPECT_FALSE(Views().activeDialog());
  EXPECT_EQ(Lives(), ALL_LIVES);
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

TEST_F(CampaignDialogs, TheListOfAnotherWorldSelectsThatWorld) {
  // Garden stands second, so a list that ignored its world would select Garden_18 instead.
  stage.Amend("data/config/CampaignProgressConfig.json", R"({ "worlds": [
    { "name": "Forest", "stages": [["Garden_18"]] }, { "name": "Garden", "stages": [["Garden_01"]] }] })");
  Begin();
  OpenList();
  stage.Tap(*LevelCell(0, 0).levelButton);
  EXPECT_EQ(Selection().GetSelectedLevelName(), "Garden_01");
}

TEST_F(CampaignDialogs, WithoutALifePlayOffersARefill) {
  Begin();
  KeepLives(0);
  OpenList();
  stage.Tap(*LevelCell(0, 0).levelButton).Wait(1);
  stage.Tap("CampaignLevelInfoDialog/PlayButton").Wait(1);
  stage.Tap("CancelButton").Wait(1);
  EXPECT_TRUE(Views().IsActiveDialog<CampaignLevelInfoDialog>());
  EXPECT_TRUE(HomeScreen::GetActive());
}

// --- a win

TEST_F(CampaignDialogs, AWinShowsItsOwnResultBesideTheRecordAndCanBePlayedAgain) {
  Begin();
  // The record beats the coming win in stars and score, so the dialog has to keep the two apart,
  // and the earned rank must not drop to 2.
  Progress().UpdateLevelProgress(WORLD, 0, 0, 3, 2'000);
  const auto& dialog = Win(0, 0, /*stars=*/2);
  EXPECT_EQ(Lit(dialog.starsImage), 2);
  EXPECT_EQ(dialog.scoreText->GetText(), "Score: " + std::to_string(Board().score()));
  EXPECT_EQ(dialog.highScoreText->GetText(), "Best score: 2,000");
  EXPECT_EQ(Progress().GetEarnedRank(), 3);

  stage.Tap("CampaignLevelWonDialog/RetryButton");
  WaitForLevel();
  EXPECT_EQ(Board().score(), 0);
  Move(3);
  WaitForDialog<CampaignLevelWonDialog>();
  stage.Tap("CampaignLevelWonDialog/HomeButton");
  EXPECT_EQ(WaitForHomePage(), "MainHomeScreenPanel");
  EXPECT_EQ(Lives(), ALL_LIVES);
}

TEST_F(CampaignDialogs, ADoubleTapGoesOnByOneLevel) {
  const auto doubleTap = [&](const std::string& button) {
    // The place is taken once, so the second tap lands there even if the button has gone by then.
    const Vector2 spot = stage.Find(button).placement.Position();
    stage.Tap(spot).Tap(spot);
  };
  Win(0, 4);
  doubleTap("CampaignLevelWonDialog/NextButton");
  WaitForLevel();
  EXPECT_EQ(Board().GetCurrentLevelName(), "Garden_06");

  // Index 5 is the last level of its stage, so the way on leads home, with the first level of the
  // next stage selected.
  Win(0, 5);
  doubleTap("CampaignLevelWonDialog/ContinueButton");
  EXPECT_EQ(WaitForHomePage(), "MainHomeScreenPanel");
  EXPECT_EQ(Selection().GetSelectedLevelName(), "Garden_07");
}

TEST_F(CampaignDialogs, AWinOffersOnlyWhatItHasOpened) {
  const auto offered = [](const CampaignLevelWonDialog& dialog) {
    std::string names;
    for (const Button* button : dialog.Owner().GetComponentsInChildren<Button>())
      if (button->IsActive()) names += button->Owner().name + " ";
    return names;
  };
  // A win without a star opens nothing, so it does not use up the reveal that the first starred
  // win of (0, 5) gets below.
  EXPECT_EQ(offered(Win(0, 0, /*stars=*/0)), "HomeButton RetryButton ");
  EXPECT_EQ(offered(Win(0, 5, /*stars=*/0)), "HomeButton RetryButton ");
  EXPECT_EQ(offered(Win(2, 5)), "HomeButton RetryButton ");

  EXPECT_EQ(offered(Win(0, 5)), "ContinueButton ");
  stage.Tap("ContinueButton");
  WaitForHome();
  EXPECT_EQ(offered(Win(0, 5)), "NextButton HomeButton RetryButton ") << "a stage is revealed once";
}

// --- a loss

TEST_F(CampaignDialogs, EachLossCostsALifeAndTheLastOneLeadsToTheRefill) {
  Play("..X.");
  KeepLives(2);
  SetAmount("Premium", 500);
  Lose();
  stage.Tap("CampaignLevelLostDialog/RetryButton");
  WaitForLevel();
  EXPECT_EQ(Lives(), 1);
  Lose();
  EXPECT_EQ(Lives(), 0);

  // With no life left the retry is refused and the board stays lost, until gems have bought a
  // refill.
  stage.Tap("CampaignLevelLostDialog/RetryButton").Wait(1);
  EXPECT_EQ(Board().state(), LevelScreenState::Lost);
  stage.Tap("AcceptButton").Wait(1);
  stage.Tap("AcceptButton").Wait(1);  // Quill says that the lives are back
  stage.Tap("CampaignLevelLostDialog/RetryButton");
  WaitForLevel();
  EXPECT_EQ(Lives(), ALL_LIVES);
  EXPECT_LT(Gems(), 500);

  Lose();
  stage.Tap("CampaignLevelLostDialog/HomeButton");
  EXPECT_EQ(WaitForHomePage(), "FeatureMenuHomeScreenPanel");
  // The loss has to be saved by now, not just held in memory.
  KillAndRelaunch();
  EXPECT_EQ(Lives(), ALL_LIVES - 1);
  EXPECT_EQ(Progress().GetEarnedRank(), 0);
}

TEST_F(CampaignDialogs, ALevelLostWithoutALifeTakesNone) {
  Play("..X.");
  KeepLives(0);
  Lose();
  EXPECT_EQ(Lives(), 0);
}

TEST_F(CampaignDialogs, NeitherEndingLeavesThePlayerOnADeadBoard) {
  const auto staysOpen = [&] {
    // Held from before the taps, so a different dialog in its place would fail as well.
    const Ref<BaseDialog> dialog = Views().activeDialog();
    stage.Tap(Vector2{5, 5}).Wait(0.5f);
    stage.Key(Key::Escape).Wait(0.5f);
    return dialog && Views().IsActiveDialog(*dialog);
  };
  Win(0, 0);
  EXPECT_TRUE(staysOpen());
  Play("..X.");
  Lose();
  EXPECT_TRUE(staysOpen());
}

// --- leaving

TEST_F(CampaignDialogs, LeavingCostsALifeOnceThePlayerHasAgreed) {
  Play("F..F");
  KeepLives(1);
  Move(3);
  AskToLeave();
  stage.Tap("CancelButton").Wait(1);
  // The word of three letters took the first flower and did not reach the fourth slot. Cancelling
  // must keep both this row and the life.
  EXPECT_EQ(Campaign::CurrentRow(), "...F");
  EXPECT_EQ(Lives(), 1);

  AskToLeave();
  stage.Tap("AcceptButton");
  EXPECT_EQ(WaitForHomePage(), "FeatureMenuHomeScreenPanel");
  EXPECT_EQ(Lives(), 0);
}

TEST_F(CampaignDialogs, ALevelThatEndsAroundTheQuestionCostsOneLife) {
  const auto loseBehindTheQuestion = [&] {
    // The loss arrives while the question is open. Retrying must clear the question, and agreeing
    // to it after the loss must not take a second life, so two rounds cost two lives.
    Board().QuitLevel();
    stage.Frame();
    Board().ForceLose(/*forceResolve=*/true);
  };
  Play("..X.");
  loseBehindTheQuestion();
  WaitForDialog<CampaignLevelLostDialog>();
  stage.Tap("CampaignLevelLostDialog/RetryButton");
  WaitForLevel();
  EXPECT_FALSE(Views().activeDialog()) << "the question went with the level";
  EXPECT_EQ(Lives(), ALL_LIVES - 1);

  loseBehindTheQuestion();
  // Clicked directly, with no time passing after the loss and no need for the button to be on top.
  stage.Find<Button>("AcceptButton").Click();
  WaitForHomePage();
  EXPECT_EQ(Lives(), ALL_LIVES - 2);
}

struct CampaignCountUp : CampaignDialogs, testing::WithParamInterface<bool> {};

TEST_P(CampaignCountUp, KeepsTheWholeWinOfSomebodyWhoDoesNotWait) {
  Play("F..", "CollectGoals", 1);
  // The drawn level has 10 moves and one is spent, so 9 are paid out as extra moves.
  const int score = PointsOf(Move(3)) + PER_GOAL + 9 * PER_EXTRA_MOVE;
  if (GetParam()) {
    stage.Wait(2);
    // Moves left at this point show that the count is still running, so the kill falls into the
    // middle of it.
    ASSERT_GT(Board().movesLeft(), 0);
    Kill();
    Start();
  } else {
    LeaveByTheMenu();
    WaitForHomePage();
  }
  EXPECT_EQ(Progress().GetHighScoreForLevel(WORLD, 0, 0), score);
  EXPECT_EQ(Progress().GetEarnedRank(), 2);
  // Leaving now is free, unlike leaving in the middle of play, because the level is already won.
  EXPECT_EQ(Lives(), ALL_LIVES);
}

INSTANTIATE_TEST_SUITE_P(Campaign, CampaignCountUp, testing::Bool(),
                         [](const auto& test) { return test.param ? "Killed" : "Leaving"; });

}  // namespace
