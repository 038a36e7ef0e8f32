/*
 * Checks a box with a fixed number of copies of each item, from which pulls draw until it is
 * empty. Pulls through GachaBoxManager are paid for, applied as rewards and logged, while
 * GachaBoxModel holds the progress and makes the single draw. The tests go from the manager to the
 * bare model, then to the video that makes a pull rare, to items gained elsewhere and to the
 * dialog with its badge. They share one box of ten copies at 10 Premium a pull.
 */
#include <set>

#include "economy/EconomyFixture.h"
#include "economy/gacha/GachaBoxConfig.h"
#include "economy/gacha/GachaBoxManager.h"
#include "economy/gacha/GachaBoxModel.h"
#include "economy/gacha/views/GachaBoxDialog.h"
#include "economy/gacha/views/GachaBoxFeatureBadge.h"
#include "economy/gacha/views/GachaBoxRewardsDialog.h"
#include "economy/items/ItemReward.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "services/ads/AdPlatformManager.h"
#include "services/ads/Ads.h"
#include "stage/Expect.h"
#include "ui/root/ViewManager.h"

namespace {

struct Gacha : EconomyFixture {
  Gacha() {
    // Ten copies in all: 5 Common, 3 Rare and 2 Epic. The completion item is not among them and
    // comes when the last copy is drawn.
    Provide("GachaBoxesConfig", R"({ "nonCommonPullAd": { "cooldown": 3600 }, "gachaBoxes": [
      { "name": "Box", "forceNonCommonPull": 2, "costs": [{ "$type": "ResourceCost", "resourceName": "Premium", "amount": 10 }],
        "completionItem": { "name": "Crown", "count": 1, "rewards": [{ "$type": "ItemReward", "name": "Badge" }] },
        "boxItems": [
          { "name": "Coins", "rarity": "Common", "count": 5, "rewards": [{ "$type": "ResourceReward", "resourceName": "Coin", "amount": 2 }] },
          { "name": "Hints", "rarity": "Rare", "count": 3, "rewards": [{ "$type": "ItemReward", "name": "Hint" }] },
          { "name": "Charms", "rarity": "Epic", "count": 2, "rewards": [{ "$type": "ItemReward", "name": "Charm" }] } ] } ] })");
    Start();
    EXPECT_FALSE(Manager().IsEnabled());
    // A plain start leaves the manager disabled, so it is started by hand, and the box is taken
    // from that instance.
    box = StartByHand<GachaBoxManager>(stage).GetGachaBoxConfig(0);
  }
  static GachaBoxManager& Manager() { return GachaBoxManager::instance(); }
  // Returns how many copies were really drawn, which may be fewer than count.
  int Pull(int count) {
    return Manager().PullGachaBox(box, count, /*isFree=*/false, /*nonCommonPull=*/false);
  }

  std::shared_ptr<GachaBoxConfig> box;
};

}  // namespace

TEST_F(Gacha, ABoxGivesEachCopyOnceAndChargesOnlyForThose) {
  EXPECT_EQ(Pull(1), 0);
  SetAmount("Premium", 500);
  EXPECT_EQ(Pull(6), 6);
  EXPECT_FALSE(Manager().IsGachaBoxCompleted("Box"));
  // Only four copies are left, so ten asked for become four drawn and four paid. Both pulls
  // together cost 100 of the 500.
  EXPECT_EQ(Pull(10), 4);
  EXPECT_EQ(Pull(1), 0);

  EXPECT_EQ(AmountOf("Premium"), 400);
  EXPECT_EQ(std::tuple(AmountOf("Coin"), CountOf("Hint"), CountOf("Charm"), CountOf("Badge")),
            std::tuple(10, 3, 2, 1));
  EXPECT_EQ(Statistic("GachaPull"), 10);
  // The second row asks for 4, not 10, so the request is cut before it is logged, and the unpaid
  // first pull has left no row. The [^,]* keeps each match inside one field.
  EXPECT_THAT(WriteJson(Rows("PullGachaBox").at(1)),
              testing::ContainsRegex("requestedPulls[^,]*4,.*pullsSoFar[^,]*10,"));
}

TEST_F(Gacha, ARunOfCommonDrawsIsBrokenWhileThereIsSomethingBetter) {
  std::set<std::string> guaranteed;
  for (int round = 0; round < 200; ++round) {
    // A new model for each round, so this draw sees a full box; over 200 rounds both better items
    // should turn up.
    guaranteed.insert(GachaBoxModel().Draw(*box, /*nonCommonPull=*/true)->name);
    GachaBoxModel progress;
    for (int left = 10; left > 0; --left) {
      // Worked out before the draw, which changes the progress. With 5 copies left and 5 Coins
      // among them nothing better remains, so a third common draw in a row is allowed.
      const bool isOwed =
          progress.consecutiveCommonPulls >= 2 && left > progress.CountCopiesLeft(*box->boxItems[0]);
      // Draw stands left of the && so that it runs on every pass. On the other side it would be
      // skipped when nothing is owed, and left would no longer match the box.
      ASSERT_FALSE(progress.Draw(*box, false)->IsCommon() && isOwed);
    }
    EXPECT_EQ(progress.Draw(*box, true), nullptr);
  }
  EXPECT_THAT(guaranteed, testing::ElementsAre("Charms", "Hints"));
}

TEST_F(Gacha, AVideoMakesOnePaidPullRareAndThenWaits) {
  EXPECT_FALSE(Manager().CanTriggerNonCommonPullAd(box));
  SetAmount("Premium", 30);
  // The skipped video comes first, as it must neither pull nor start the cooldown; the watched one
  // does both.
  for (const bool success : {false, true}) {
    EXPECT_TRUE(Manager().CanTriggerNonCommonPullAd(box));
    Manager().TriggerNonCommonPullAdFlow(box);
    // A completed video of another placement must not count as this one, or the round with the
    // skipped video would pay out too.
    AdPlatformManager::rewardVideoViewCompleteEvent("Other", true);
    success ? Ads::WatchVideo(stage) : Ads::SkipVideo(stage);
  }
  EXPECT_EQ(AmountOf("Premium"), 20);
  EXPECT_EQ(CountOf("Hint") + CountOf("Charm"), 1);
  SkipSeconds(3599);
  EXPECT_FALSE(Manager().CanTriggerNonCommonPullAd(box));
  SkipSeconds(1);
  EXPECT_TRUE(Manager().CanTriggerNonCommonPullAd(box));
}

TEST_F(Gacha, AnItemFromElsewhereCountsAsDrawnOnce) {
  const auto hint = std::make_shared<ItemReward>("Hint", 1);
  // The item is already applied when the manager hears of it, so the manager just marks one copy
  // as drawn: 10 becomes 9, then 8.
  for (const int left : {9, 8}) {
    hint->Apply(1, false, nullptr);
    EXPECT_TRUE(Manager().TryDisplayRewardsDialogAndSyncGachaBox(hint.get()));
    EXPECT_EQ(Manager().GetPullsLeft("Box"), left);
  }
  const ItemReward badge("Badge", 1);
  EXPECT_FALSE(Manager().TryDisplayRewardsDialogAndSyncGachaBox(&badge));
}

TEST_F(Gacha, TheDialogDrawsTheLastCopiesAndThenRests) {
  // Eight of ten copies are gone, which leaves one of Coins and one of Charms.
  Manager().GetGachaBox("Box")->pulledItems = {{"Coins", 4}, {"Hints", 3}, {"Charms", 1}};
  SetAmount("Premium", 35);
  auto& badge =
      *stage.Show(R"({ "components": { "GachaBoxFeatureBadge": {} } })").GetComponent<GachaBoxFeatureBadge>();
  badge.gachaBoxConfig = box;
  badge.ForceRefreshOnNextUpdate();
  auto& dialog = *ViewManager::instance().StackDialog<GachaBoxDialog>(false);
  dialog.Populate(box, "Test");
  stage.Wait(0.5f);
  EXPECT_EQ(badge.badgeCount(), 1);
  EXPECT_EQ(dialog.GetCell("Coins")->countText->GetText(), "4/5");
  EXPECT_TRUE(dialog.GetCell("Hints")->checkmarkImage->IsActive());
  EXPECT_EQ(dialog.completionGachaBoxItemCell->countText->GetText(), "0/1");

  // 35 Premium would pay for three pulls, but the amount stops at the two copies left.
  for (int i = 0; i < 3; ++i) stage.Tap("AmountButton").Wait(0.1f);
  EXPECT_EQ(dialog.pullCostLabel->GetText(), "Draw 2 for 20");
  stage.Tap("PullButton").Wait(0.35f);
  auto& rewards = stage.WaitFor<GachaBoxRewardsDialog>();
  EXPECT_EQ(rewards.GetCell(0)->GetId(), "Charms");
  EXPECT_EQ(rewards.GetCell(2)->GetId(), "Crown");
  stage.Tap(Vector2{20, 20}).Wait(0.4f);
  stage.Tap("ContinueButton").Wait(5);

  EXPECT_FALSE(dialog.buttonPanel->IsActive());
  EXPECT_TRUE(dialog.completionGachaBoxItemCell->checkmarkImage->IsActive());
  // The remaining 15 Premium would still buy a pull, so the badge goes out because the box is
  // finished.
  EXPECT_EQ(badge.badgeCount(), 0);
}
