/*
 * Opens the dialog that follows a finished practice level and follows it to its end: rewards,
 * bonus video, and the way on or home. The fixture prepares options with a bonus, tests alter them
 * where needed, and Win() then opens the dialog over the running screen. The callback in the
 * options appends its flag to nextLevels, which therefore shows both how often the player went on
 * and whether a video had been watched. Gems are compared with a count taken at the start of the
 * test, so the amount the player begins with does not matter.
 */
#include "crossword/level/ProgressionManager.h"
#include "economy/display/RewardCell.h"
#include "economy/display/RewardSetRevealDialog.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceReward.h"
#include "engine/widgets/Button.h"
#include "plate/level/LevelFixture.h"
#include "services/ads/Ads.h"
#include "ui/dialogs/ConfirmDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct LevelComplete : LevelFixture {
  LevelComplete() {
    // Two rewards of one resource, because the tests expect them to be added up: one cell and one
    // transaction of 5 + 2 = 7.
    options.appliedRewards = {std::make_shared<ResourceReward>("Premium", 5),
                              std::make_shared<ResourceReward>("Premium", 2)};
    options.bonusRewardVideoName = "Bonus";
    options.bonusAnalyticsType = "PracticeBonus";
    // Captures the fixture itself, so no dialog may call it after the test has ended.
    options.nextLevelCallback = [this](bool watched) { nextLevels.push_back(watched); };
    Play();
    Ads::OfferVideo("Bonus");
  }
  // The options are passed by value. What a test changes in them after this call no longer reaches
  // the dialog.
  void Win() { dialog = PracticeLevelCompleteDialog::Open(stage, *screen, options); }
  void TapWhenShown(const std::string& button) {
    stage.WaitFor(button);
    stage.Wait(0.5f);
    stage.Tap(button);
  }
  static int Gems() { return ResourceManager::instance().GetResourceAmount("Premium"); }

  LevelCompleteOptions options;
  Ref<PracticeLevelCompleteDialog> dialog;
  std::vector<bool> nextLevels;
};

}  // namespace

TEST_F(LevelComplete, WithoutRewardsItShowsTheChestAndTheWaysOn) {
  options.appliedRewards = {};
  ProgressionManager::instance().ModifyRewardChestAmount(2, /*saveUser=*/false);
  Win();
  stage.WaitFor("ContinueButtons");
  EXPECT_EQ(dialog->rewardChestProgressBar->currentValue(), 2);
  EXPECT_TRUE(dialog->rewardChestProgressBar->IsActive());
  EXPECT_FALSE(dialog->rewardCellLayout->IsActive());
  EXPECT_FALSE(dialog->adButtonsContainer->IsActive());

  // Neither a tap near the corner nor Escape may close it. The Ref turns false as soon as the
  // dialog is gone.
  stage.Tap(Vector2{20, 20}).Key(Key::Escape).Wait(1);
  EXPECT_TRUE(dialog) << "only its buttons close it";
}

TEST_F(LevelComplete, ATapBringsAllThatIsOnlyShownToItsEnd) {
  options.appliedRewards = {};
  ProgressionManager::instance().ModifyRewardChestAmount(2, /*saveUser=*/false);
  Win();
  // Early enough that the buttons are not out yet, which the assertion makes sure of. Otherwise
  // the tap would have nothing to cut short.
  stage.Wait(0.3f);
  ASSERT_FALSE(dialog->continueButtonsContainer->IsActive());
  EXPECT_FALSE(dialog->WelcomesToasts());

  // A single frame has to be enough: the bar stands at its final 2 and the rewards have arrived at
  // x = 0.
  stage.Tap(*dialog).Frame();
  EXPECT_TRUE(dialog->continueButtonsContainer->IsActive());
  EXPECT_TRUE(dialog->WelcomesToasts());
  EXPECT_EQ(dialog->rewardChestProgressBar->currentValue(), 2);
  EXPECT_EQ(dialog->rewardsContainer->placement.AnchoredPosition().x, 0);
  stage.Tap("ContinueButtons/NextButton").Wait(1);
  EXPECT_THAT(nextLevels, ElementsAre(false));
}

TEST_F(LevelComplete, ADoubleTapLeadsToOneNextLevel) {
  options.bonusRewardVideoName = "";
  Win();
  TapWhenShown("ContinueButtons/NextButton");
  // Click() presses the buttons directly after the tap has already decided. Neither press may add
  // a funnel step or a second call of the callback.
  dialog->nextLevelButton->Click();
  dialog->homeButton->Click();
  EXPECT_THAT(dialog->funnelSteps, ElementsAre(0, 1));
  stage.Wait(2);
  EXPECT_THAT(nextLevels, ElementsAre(false));
  EXPECT_FALSE(dialog);
  EXPECT_TRUE(screen);
}

TEST_F(LevelComplete, WithoutANextLevelThereIsNoBonusAndOnlyTheWayHome) {
  dialog = PracticeLevelCompleteDialog::Open(stage, *screen, options);
  dialog->hasNextLevel = false;
  // Open() has already begun to populate the dialog, so it must be done again for the changed flag
  // to count.
  dialog->StartPopulate(*screen, std::make_shared<LevelCompleteOptions>(options));
  stage.WaitFor("ContinueButtons");
  EXPECT_FALSE(dialog->nextLevelButton->IsActive());
  EXPECT_TRUE(dialog->rewardCellLayout->IsActive());

  TapWhenShown("ContinueButtons/HomeButton");
  stage.WaitFor("HomeScreen");
  EXPECT_THAT(nextLevels, IsEmpty());
}

TEST_F(LevelComplete, TheVideoGivesTheRewardsOnceMore) {
  const int gems = Gems();
  Win();
  TapWhenShown("WatchAdButton");
  stage.Wait(3);
  // The tap alone pays nothing, even after three seconds. Only a video watched to its end does.
  EXPECT_EQ(Gems(), gems);
  EXPECT_THAT(dialog->funnelSteps, ElementsAre(0, 2));

  Ads::WatchVideo(stage);
  stage.Wait(0.5f);
  // Half a second after the video the dialog is still open to show the doubled reward. The
  // callback follows later, within the next 1.5 seconds.
  ASSERT_EQ(dialog->rewardCellLayout->GetCellCount(), 1);
  EXPECT_EQ(dialog->rewardCellLayout->GetCell(0)->descriptionText->GetText(), "2\u00a0×\u00a07");
  EXPECT_THAT(nextLevels, IsEmpty());
  stage.Wait(1.5f);
  EXPECT_THAT(nextLevels, ElementsAre(true));
  EXPECT_FALSE(dialog);
  EXPECT_EQ(Gems(), gems + 7);
  // Exactly one row, with the sum, rather than one row each for 5 and 2.
  EXPECT_THAT(SentRows("economy_transactions", "PracticeBonus"), ElementsAre(HasSubstr("+7")));
}

TEST_F(LevelComplete, AVideoThatIsSkippedRefusedOrClosedEarlyGivesNothing) {
  const int gems = Gems();
  const std::function<void()> ways[] = {
      [&] { TapWhenShown("SkipAdButton"); },
      [&] { TapWhenShown("WatchAdButton"), Ads::SkipVideo(stage); },
      [&] {
        stage.WaitFor("WatchAdButton");
        // The videos run out only when the button is already on screen, so the player accepts an
        // offer that can no longer be kept. Nothing sets this back, which is why this way comes
        // last.
        Ads::Service().hasVideos = false;
        TapWhenShown("WatchAdButton");
      },
  };
  for (const auto& decline : ways) {
    Win();
    decline();
    stage.Wait(0.6f);
    EXPECT_FALSE(dialog);
  }
  stage.Wait(2);
  EXPECT_THAT(nextLevels, ElementsAre(false, false, false));
  EXPECT_EQ(Gems(), gems);
  EXPECT_THAT(SentRows("economy_transactions", "PracticeBonus"), IsEmpty());

  Ads::Service().rewardedVideoRewardedEvent();  // after all, though the player has gone on
  // The late event still pays the 7 gems but must not lead to a fourth next level.
  EXPECT_EQ(Gems(), gems + 7);
  EXPECT_THAT(nextLevels, ElementsAre(false, false, false));
}

TEST_F(LevelComplete, AVideoThatComesWhenThePlayerHasGoneOnPaysAllTheSame) {
  const int gems = Gems();
  Ads::Service().mishap = LocalAdMediation::Mishap::AnswerLate;
  Ads::Service().lateness = 12;
  Win();
  TapWhenShown("WatchAdButton");
  // With a lateness of 12 the answer is still to come when the player accepts the message, which
  // counts as going on without a video.
  stage.Wait(10.5f);
  EXPECT_TRUE(dialog) << "Quill says first that there is no video";
  stage.Tap("AcceptButton").Wait(1);
  EXPECT_THAT(nextLevels, ElementsAre(false));
  EXPECT_FALSE(dialog);

  Ads::Service().mishap = LocalAdMediation::Mishap::None;
  Ads::WatchVideo(stage);
  EXPECT_EQ(Gems(), gems + 7);
}

TEST_F(LevelComplete, GoesOnWhileAnotherDialogHidesIt) {
  Win();
  auto* other = ViewManager::instance().StackDialog<ConfirmDialog>(/*hideCurrentDialog=*/true);
  stage.Wait(5);
  other->Close(/*skipTween=*/false);
  // The dialog had five seconds to move on while hidden, so its buttons must turn up almost at
  // once.
  stage.WaitFor("AdButtons", 1);
}

TEST_F(LevelComplete, TheRevealOfAChestComesBeforeTheOffer) {
  // Opened before Win(), so the level's dialog is stacked later and still has to leave the reveal
  // in front.
  const Ref reveal = *ViewManager::instance().StackDialog<RewardSetRevealDialog>(/*hideCurrentDialog=*/true);
  Win();
  stage.Wait(5);
  EXPECT_TRUE(ViewManager::instance().IsActiveDialog(*reveal));
  EXPECT_TRUE(reveal->IsActive());
  // Asks for the container's own flag. While its dialog is out of view, IsActive() could be false
  // for that reason alone and prove nothing.
  EXPECT_FALSE(dialog->adButtonsContainer->IsActiveSelf());

  reveal->Close(/*skipTween=*/false);
  TapWhenShown("SkipAdButton");
  EXPECT_THAT(nextLevels, ElementsAre(false));
}
