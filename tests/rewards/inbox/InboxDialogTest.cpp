/*
 * Plays the inbox with taps: items go in through the manager, the dialog is opened from the home
 * screen's panel, and rows, purse and badge are read back. The purse starts at zero, so its amount
 * is the sum of what was claimed. Rows, claims and the badge follow over some frames, hence the
 * waits between the steps.
 */
#include "economy/Economy.h"
#include "economy/display/RewardSetRevealDialog.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rewards/inbox/InboxDialog.h"
#include "rewards/inbox/InboxFeatureBadge.h"
#include "rewards/inbox/Post.h"
#include "stage/Expect.h"
#include "ui/home/Home.h"
#include "ui/home/MoreHomeScreenPanel.h"

namespace {

using testing::ElementsAre;

class InboxOnScreen : public testing::Test {
 protected:
  void SetUp() override {
    Home::Open<MoreHomeScreenPanel>(Home::Start(stage));
    SetAmount("Premium", 0);
  }

  static void Send(const std::string& reward) {
    InboxManager::instance().AddInboxItem(ReadReward(reward), "", "", {});
  }
  // Filled exactly to the limit, so no more Premium fits while other kinds of reward can still be
  // claimed.
  static void FillPurse() { SetAmount("Premium", ResourceManager::instance().GetResourceLimit("Premium")); }
  InboxDialog& Open() {
    stage.Tap("InboxButton").Wait(0.5f);
    return stage.WaitFor<InboxDialog>();
  }
  static std::vector<std::string> Amounts(const InboxDialog& dialog) {
    std::vector<std::string> amounts;
    // Reads the text on screen, so the result also shows the order of the rows.
    for (const auto& row : dialog.GetCells()) amounts.push_back(row->amountText->GetText());
    return amounts;
  }

  Stage stage;
};

TEST_F(InboxOnScreen, RowsComeAndGoWithTheItems) {
  const auto& dialog = Open();
  EXPECT_TRUE(dialog.emptyText->IsActive() && !dialog.claimAllButton->IsActive());

  Post::Send(10);
  const auto withdrawn = Post::Send(20);
  Post::Send(30);
  // Withdrawn, not claimed: its 20 is missing from the rows and from the 40 paid at the end.
  InboxManager::instance().RemoveInboxItem(withdrawn);
  EXPECT_THAT(Amounts(dialog), ElementsAre("10", "30"));
  EXPECT_TRUE(!dialog.emptyText->IsActive() && dialog.claimAllButton->IsInteractable());

  // From the bottom up, so that the first claim does not shift the row that is claimed next.
  for (const int row : {1, 0}) {
    stage.Wait(0.5f);
    stage.Tap(*dialog.GetCell(row)->claimButton);
  }
  stage.Wait(2);
  EXPECT_EQ(AmountOf("Premium"), 40);
  EXPECT_TRUE(dialog.emptyText->IsActive());
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

TEST_F(InboxOnScreen, ClaimingAllLeavesWhatThereIsNoRoomFor) {
  Send(R"(ItemReward "name": "Hint", "count": 2)");
  Post::Send(10);
  Send(R"(ResourceReward "resourceName": "CharacterAcorn", "amount": 3)");
  const auto& dialog = Open();
  FillPurse();
  // The purse was filled with the dialog open, which needs this time to notice. Row 1 is the one
  // with 10 Premium.
  stage.Wait(1.1f);
  EXPECT_FALSE(dialog.GetCell(1)->claimButton->IsInteractable());

  // The second tap comes while the first is still at work. It must pay nothing twice: the acorns
  // stay at 3 and no warning is logged.
  stage.Tap(*dialog.claimAllButton).Tap(*dialog.claimAllButton).Wait(1);
  EXPECT_THAT(Amounts(dialog), ElementsAre("10"));
  EXPECT_EQ(AmountOf("CharacterAcorn"), 3);
  EXPECT_FALSE(dialog.claimAllButton->IsInteractable());
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

TEST_F(InboxOnScreen, ClaimingAllTakesNoLongerTheMoreThereAre) {
  for (int item = 0; item < 60; ++item) Post::Send(1);
  const auto& dialog = Open();
  // The wait is the same for any number of items, so sixty rows cannot be claimed at a fixed pace
  // each.
  stage.Tap(*dialog.claimAllButton).Wait(InboxDialog::MAX_CLAIM_ALL_TIME + 1);
  EXPECT_EQ(AmountOf("Premium"), 60);
}

TEST_F(InboxOnScreen, AChestThatInterruptsClaimingAllLeavesTheRestClaimable) {
  Send(R"(RewardSetReward "name": "RewardChest")");
  for (int item = 0; item < 4; ++item) Post::Send(10);
  const auto& dialog = Open();
  // The chest was sent first and opens its own dialog while four items are still to be claimed.
  auto& chest = stage.Tap(*dialog.claimAllButton).WaitFor<RewardSetRevealDialog>();
  stage.Wait(1);
  chest.Close(/*skipTween=*/true);
  stage.Wait(0.5f);

  // If no row were left, the interruption would have come too late to prove anything. How many
  // remain is not fixed.
  ASSERT_GT(dialog.GetCellCount(), 0);
  stage.Tap(*dialog.claimAllButton).Wait(2);
  EXPECT_TRUE(dialog.emptyText->IsActive());
}

TEST_F(InboxOnScreen, TheBadgeCountsWhatCanBeClaimed) {
  Post::Send(10, {"OfferWallCreditReward"});
  Post::Send(20);
  Send(R"(ItemReward "name": "Hint")");
  auto& badge = stage.Find<InboxFeatureBadge>("InboxButton/BadgeCorner");
  const auto count = [&](const char* tag) {
    badge.inboxTag = tag;
    // Has the badge count again with the new tag, within the short wait that follows.
    badge.ForceRefreshOnNextUpdate();
    stage.Wait(0.2f);
    return badge.badgeCount();
  };
  EXPECT_EQ(count(""), 3);
  EXPECT_EQ(count("OfferWallCreditReward"), 1);
  FillPurse();
  // Both Premium items no longer fit, which leaves the Hint.
  EXPECT_EQ(count(""), 1);
}

}  // namespace
