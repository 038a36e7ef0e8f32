/*
 * Checks resource balances: their ends, what is counted as earned, spent or bought, how they are
 * named, and a generator that pays by elapsed time. Most tests change a balance through
 * ResourceManager or a ResourceReward, then compare the result returned with the balance, the
 * statistics or what a listener heard. Coin has a limit of 100 here, and what was paid for may go
 * beyond it. The last test starts a bare stage to look at what a new player has.
 */
#include <climits>

#include "economy/EconomyFixture.h"
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "economy/resources/ResourceGeneratorTraits.h"
#include "economy/resources/ResourceManager.h"
#include "economy/traits/TraitManager.h"
#include "modes/events/Events.h"
#include "save/user/UserManager.h"
#include "stage/Expect.h"
#include "stage/Override.h"
#include "stage/Stage.h"

using testing::ElementsAre;

namespace {
struct ResourceBalances : EconomyFixture {
  ResourceBalances() { Start(); }
  static ResourceManager& Manager() { return ResourceManager::instance(); }
};
}  // namespace

TEST_F(ResourceBalances, StopAtTheirEndsWhileListenersHearWhatWasAsked) {
  std::vector<int> heard;
  // The listener gets the change that was asked for, not the one that was made, and a change of 0
  // is not announced.
  ResourceManager::resourceAmountModifiedEvent.Add(
      Manager(), [&](const std::string&, int delta) { heard.push_back(delta); });
  EXPECT_EQ(Manager().ModifyResourceAmount("Coin", 5), 5);
  // Only 5 are there, so -5 is returned, while the listener and the spent count get 8.
  EXPECT_EQ(Manager().ModifyResourceAmount("Coin", -8), -5);
  EXPECT_EQ(Manager().ModifyResourceAmount("Coin", 0), 0);
  EXPECT_EQ(Manager().ModifyResourceAmount("Coin", 110), 100);
  // The balance is already at 100 and goes to 210, since a purchase passes the limit.
  EXPECT_EQ(Manager().ModifyResourceAmount("Coin", 110, /*isBought=*/true), 110) << "all that was paid for";
  EXPECT_THAT(heard, ElementsAre(5, -8, 110, 110));
  // Earned adds up what was asked for, 5 + 110, and leaves the bought 110 to a count of its own.
  EXPECT_EQ(Manager().GetResourceEarned("Coin"), 115);
  EXPECT_EQ(Manager().GetResourceSpent("Coin"), 8);
  EXPECT_EQ(Manager().GetResourceBought("Coin"), 110);
}

TEST_F(ResourceBalances, NoGainLowersOne) {
  SetAmount("Premium", INT_MAX - 1);
  // Three times this amount is far beyond an int; the gain has to stop at the one unit that still
  // fits.
  EXPECT_EQ(Summarize(Apply(R"(ResourceReward "resourceName": "Premium", "amount": 2147483647)", 3)),
            "+1 Premium");
  EXPECT_EQ(AmountOf("Premium"), INT_MAX);

  Manager().SetResourceAmount("Coin", 120);  // from when the limit was higher
  // A gain above the limit gives nothing, but must not pull the balance down to 100 either.
  // Spending goes on from 120.
  EXPECT_TRUE(Apply(R"(ResourceReward "resourceName": "Coin", "amount": 1)").empty());
  Manager().ModifyResourceAmount("Coin", -5);
  EXPECT_EQ(AmountOf("Coin"), 115);
}

TEST_F(ResourceBalances, GemsAreLoggedAndMaterialsCountTogether) {
  Apply(R"(ResourceReward "resourceName": "Premium", "amount": 50, "isInAppPurchase": true)");
  EXPECT_EQ(UserManager::instance().GetGameLogsByType("premium")->back()->msg, "50 Premium");
  EXPECT_EQ(Statistic("Resource_Premium_Bought"), 50);
  EXPECT_EQ(Statistic("Resource_Premium_Earned"), 0);

  SetAmount("CharacterLeaf", 4);
  SetAmount("CharacterLeaf", 1);
  // The rise to 4 is counted under the shared name Character, and the later fall does not appear
  // under the single material.
  EXPECT_EQ(Statistic("Resource_Character_Earned"), 4);
  EXPECT_EQ(Statistic("Resource_CharacterLeaf_Spent"), 0);
}

TEST_F(ResourceBalances, OnlyAnEventsResourceTakesItsTheme) {
  Events::Deactivate(stage);
  EXPECT_EQ(Manager().LocalizeResourceName("Token"), "<ResourceName_Token>");
  // Token takes the running event's name as a suffix to its key; without an event it has the plain
  // key.
  Events::Activate(stage, "Kites");
  EXPECT_EQ(Manager().LocalizeResourceName("Token"), "<ResourceName_Token_Kites>");
  EXPECT_EQ(Manager().LocalizeResource("Premium", 1200), "<sprite=ResourceIcon_Premium>1,200");
  EXPECT_EQ(Manager().LocalizeResource("Coin", 3, /*optionalIcon=*/true), "3 <ResourceName_Coin>");
}

TEST_F(ResourceBalances, AGeneratorKeepsTheTimeThatIsLeftOver) {
  auto& traits = TraitManager::instance();
  auto& honey = dynamic_cast<ResourceGeneratorBonusTrait&>(*traits.GetTrait("ResourceGeneratorBonus_Honey"));
  // The figures fit 3 Honey per 60 seconds: 150 seconds pay two intervals and keep 30.
  EXPECT_EQ(honey.ApplyResourceGeneratorBonus(150), 6);
  // Calculating pays nothing out. The 30 seconds kept and these 30 would make one interval, but
  // the balance stays at 6.
  EXPECT_EQ(honey.CalculateResourceGeneratorBonus(30), 3);
  // 30 + 29 is one second short of an interval.
  EXPECT_EQ(honey.ApplyResourceGeneratorBonus(29), 0);
  EXPECT_EQ(AmountOf("Honey"), 6);

  // Takes the interval down to 0, which must yield nothing and not divide by zero.
  traits.ModifyTraitBaseValue("ResourceGeneratorInterval_Honey", -60);
  EXPECT_EQ(honey.ApplyResourceGeneratorBonus(100), 0);
}

TEST(NewPlayer, BeginsWithGemsAndHintsThatHaveALimit) {
  Stage stage;
  stage.Start();
  const auto& items = ItemManager::instance();
  EXPECT_EQ(AmountOf("Premium"), 150);
  EXPECT_EQ(items.GetItemCount("Hint"), 3);
  for (const auto& item : items.GetItemConfigs()) EXPECT_GE(item->limit, 1) << item->name;
}
