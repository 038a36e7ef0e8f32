/*
 * Follows rewards to what the player sees: the reveal dialog with or without a chest, the bonus
 * video that adds to it, and the cells that show balances and rewards. The reveal holds its close
 * button back until the results are out, so the tests step the stage clock to either side of that
 * moment. Continuing and watching a video report through callbacks in the dialog's options. A Ref
 * turns false when its dialog is gone, which is how closing is observed.
 */
#include "economy/Economy.h"
#include "economy/display/ResourceCell.h"
#include "economy/display/RewardCell.h"
#include "economy/display/RewardSetRevealDialog.h"
#include "economy/display/RewardWithProgressCell.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "services/ads/Ads.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"
#include "ui/home/Home.h"
#include "ui/narrator/NarratorConfirmDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

namespace {

struct RewardDisplay : testing::Test {
  RewardDisplay() { Home::Start(stage); }

  // Rewards passed in the options are overwritten: the dialog starts with 5 and 7 Premium, which
  // it joins in one cell of 12.
  RewardSetRevealDialog& Reveal(RewardSetRevealDialog::Options options) {
    options.appliedRewards = {std::make_shared<ResourceReward>("Premium", 5),
                              std::make_shared<ResourceReward>("Premium", 7)};
    auto& dialog = *ViewManager::instance().StackDialog<RewardSetRevealDialog>(false);
    dialog.Populate(std::move(options));
    return dialog;
  }
  void TapBeside() { stage.Tap(Vector2{20, 20}).Wait(0.5f); }

  Stage stage;
};

}  // namespace

TEST_F(RewardDisplay, AChestCannotBeClosedUntilItHasShownWhatItHeldWhichATapHurries) {
  SetAmount("CharacterAcorn", 1);
  const Rewards applied =
      ReadReward(R"(RewardSetReward "name": "RewardChest")")->Apply(1, /*displayMessage=*/true, nullptr);
  const Ref<RewardSetRevealDialog> dialog = stage.WaitFor<RewardSetRevealDialog>();
  // The chest is still opening after 0.4 seconds, so Escape has to be ignored.
  stage.Wait(0.4f);
  stage.Key(Key::Escape);
  EXPECT_FALSE(dialog->IsClosing() || dialog->rewardCellLayout->IsActive() ||
               dialog->closeButton->IsActive());

  // The first tap only cuts the opening short; the one at the end closes the dialog.
  TapBeside();
  EXPECT_TRUE(dialog->rewardCellLayout->IsActive() && dialog->closeButton->IsActive());
  stage.Wait(1);
  EXPECT_EQ(dialog->rewardCellLayout->GetCellCount(), RewardHelper::CombineRewards(applied).size());
  for (const auto& cell : dialog->rewardCellLayout->GetCells()) {
    const auto* resource = dynamic_cast<const ResourceReward*>(cell->data.get());
    // Materials are told by the prefix of their resource name. Their cells alone show a progress
    // bar, and it has to end at the real balance.
    const bool isMaterial = resource && resource->resourceName.starts_with("Character");
    EXPECT_EQ(cell->progressBar->IsActive(), isMaterial);
    if (isMaterial) EXPECT_EQ(cell->progressBar->currentValue(), AmountOf(resource->resourceName));
  }
  TapBeside();
  EXPECT_FALSE(dialog);
}

TEST(WideRewardDisplay, TheChestAndWhatItHeldStandInTheMiddleAndInItsLight) {
  Stage stage({.platform = "WebGLPlayer", .screenSize = {1280, 720}});
  Home::Start(stage);
  ReadReward(R"(RewardSetReward "name": "RewardChest")")->Apply(1, /*displayMessage=*/true, nullptr);
  const auto& dialog = stage.WaitFor<RewardSetRevealDialog>();
  stage.WaitFor("ContinueButton");
  stage.Wait(1);
  // side is -1 for the left edge and 1 for the right. Half the width goes through ToWorld so that
  // objects in different places of the scene can be compared.
  const auto edge = [](const SceneObject& object, float side) {
    return object.placement.ToWorld({side * object.placement.Size().x / 2, 0}).x;
  };
  const float left = edge(stage.Find("Opened"), -1);
  const float right = edge(dialog.rewardCellLayout->GetCells().back()->Owner(), 1);
  // The chest and the last cell are measured as one group, whose middle has to be that of the 1280
  // wide screen, give or take 2.
  EXPECT_NEAR((left + right) / 2, 640, 2);
  EXPECT_LT(edge(stage.Find("Afterglow"), -1), left);
  EXPECT_GT(edge(stage.Find("Afterglow"), 1), right);
}

TEST_F(RewardDisplay, WithoutAChestTheResultsShowAtOnceAndStay) {
  int continued = 0;
  const Ref<RewardSetRevealDialog> dialog = Reveal({.onContinueEvent = [&] { ++continued; }});
  EXPECT_TRUE(HasLogged("Cannot display reward reveal; "));
  stage.Wait(0.5f);
  ASSERT_EQ(dialog->rewardCellLayout->GetCellCount(), 1);
  EXPECT_EQ(dialog->rewardCellLayout->GetCell(0)->amountText->GetText(), "12");
  stage.Tap("ContinueButton").Wait(0.5f);
  EXPECT_EQ(continued, 1);
  EXPECT_FALSE(dialog);
}

TEST_F(RewardDisplay, AChestThatNeverOpensLetsGoAfterEightSeconds) {
  // 7.5 seconds stay below the limit of eight and 8.1 go past it.
  auto& dialog = Reveal({.revealTemplateNameKey = "Pictogram"});
  stage.Wait(7.5f);
  EXPECT_FALSE(dialog.closeButton->IsActive());
  stage.Wait(0.6f);
  EXPECT_TRUE(dialog.closeButton->IsActive());
}

class RewardBonus : public RewardDisplay {
 protected:
  RewardSetRevealDialog& RevealWithVideo() {
    // The callback uses the dialog it is given, because a late video may report to another one
    // than was opened here. Adding the same rewards again turns 12 into 24.
    const auto onCompleted = [this](RewardSetRevealDialog& dialog, bool success) {
      outcomes.push_back(success);
      if (success) dialog.AddRewards(dialog.options.appliedRewards);
    };
    auto& dialog =
        Reveal({.onAdWatchCompleted = onCompleted, .allowAdWatch = true, .bonusRewardVideoName = "Bonus"});
    stage.Wait(0.5f);
    return dialog;
  }
  static std::string AmountIn(const RewardSetRevealDialog& dialog) {
    return dialog.rewardCellLayout->GetCell(0)->amountText->GetText();
  }

  std::vector<bool> outcomes;
};

TEST_F(RewardBonus, IsOfferedWhenThereIsAVideoAndJoinsTheRest) {
  // allowAdWatch alone does not show the button; a video must be on offer as well.
  EXPECT_FALSE(RevealWithVideo().watchAdButton->IsActive());
  stage.Tap("ContinueButton").Wait(0.5f);

  Ads::OfferVideo("Bonus");
  Ads::Service().mishap = LocalAdMediation::Mishap::AnswerLate;
  auto& dialog = RevealWithVideo();
  TapBeside();
  stage.Tap("WatchAdButton").Wait(1);
  // While the answer is awaited both buttons are gone; the close button returns with the outcome.
  EXPECT_FALSE(dialog.watchAdButton->IsActive() || dialog.closeButton->IsActive());
  Ads::Service().mishap = LocalAdMediation::Mishap::None;
  Ads::WatchVideo(stage);
  EXPECT_THAT(outcomes, testing::ElementsAre(true));
  EXPECT_EQ(AmountIn(dialog), "24");
  EXPECT_TRUE(dialog.closeButton->IsActive());
}

TEST_F(RewardBonus, OfAVideoThatComesMuchTooLateIsShownInANewDialog) {
  Ads::OfferVideo("Bonus");
  Ads::Service().mishap = LocalAdMediation::Mishap::AnswerLate;
  // The waits below add up to 12, short of a lateness of 13. The first dialog therefore reports
  // false and is closed before the video comes, and the later success needs a new dialog for the
  // doubled rewards.
  Ads::Service().lateness = 13;
  RevealWithVideo();
  stage.Tap("WatchAdButton").Wait(11);
  stage.Tap("AcceptButton").Wait(0.5f);  // there is no video just now
  stage.Tap("ContinueButton").Wait(0.5f);
  Ads::Service().mishap = LocalAdMediation::Mishap::None;
  Ads::WatchVideo(stage);
  EXPECT_THAT(outcomes, testing::ElementsAre(false, true));
  EXPECT_EQ(AmountIn(stage.WaitFor<RewardSetRevealDialog>()), "24");
}

TEST_F(RewardDisplay, ABalanceCountsAlongAndCatchesItsOwnIcons) {
  auto& row = *stage.Show(R"({ "template": "ResourceRow" })").GetComponent<ResourceCellLayout>();
  row.PopulateCells({"CharacterAcorn", "CharacterBerry"}, nullptr);
  ResourceCell& acorns = *row.GetCell("CharacterAcorn");
  EXPECT_FALSE(acorns.button->IsInteractable());
  // A cell gives a target for its own resource and null for that of its neighbour.
  EXPECT_NE(acorns.TryGetDooberTarget("Resource_CharacterAcorn"), nullptr);
  EXPECT_EQ(acorns.TryGetDooberTarget("Resource_CharacterBerry"), nullptr);

  SetAmount("CharacterAcorn", 40);
  stage.Wait(1);
  EXPECT_EQ(acorns.iconAndAmount->currentAmount(), 40);
  EXPECT_EQ(row.GetCell("CharacterBerry")->iconAndAmount->currentAmount(), 0);
}

TEST_F(RewardDisplay, ASurpriseTellsWhatMayBeInIt) {
  auto& row =
      *stage
           .Show(
               R"({ "components": { "Canvas": { "order": 100 } }, "children": [{ "template": "RewardRow" }] })")
           .GetComponentInChildren<RewardCellLayout>();
  // Tapping the cell of a loot table opens a narrator dialog whose text names what it may hold.
  row.PopulateCells({ReadReward(R"(LootTableReward "name": "Materials", "infoKey": "Materials")")});
  stage.Tap(*row.GetCell(0));
  EXPECT_THAT(stage.WaitFor<NarratorConfirmDialog>().options.messageText, testing::HasSubstr("Acorns"));
}
