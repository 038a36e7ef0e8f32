/*
 * Checks rewards in lists, sets and loot tables, from reading them to applying, combining and
 * storing them. RewardHelper applies a list and returns what really arrived, so the tests compare
 * that returned list, as a summary, with the balances. LootHelper turns a roll into an entry of a
 * table and leaves out entries that cannot be given at the moment. The fixture provides sets and
 * tables with healthy, empty, null and self-containing entries before it starts.
 */
#include "economy/EconomyFixture.h"
#include "economy/items/ItemReward.h"
#include "economy/loot/LootHelper.h"
#include "economy/loot/LootTableReward.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/IReward.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/rewards/RewardSetReward.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "stage/Expect.h"

using namespace RewardHelper;

namespace {

struct Rewarding : EconomyFixture {
  Rewarding() {
    // Hollow has no rewards and Endless holds itself; both are there to be refused.
    Provide("RewardsConfig", R"({ "rewardSets": [
      { "name": "Purse", "rewards": [{ "$type": "ResourceReward", "resourceName": "Coin", "amount": 2 }] },
      { "name": "Hollow" },
      { "name": "Endless", "rewards": [{ "$type": "RewardSetReward", "name": "Endless" }] } ] })");
    // Mixed has usable odds of 1, 1 and 2 at the places 0, 4 and 5. Between them stand an entry
    // with odds of 0, a null and one without loot, which must never be rolled.
    Provide("LootsConfig", R"({ "lootTables": [
      { "name": "Mixed", "lootOdds": [
        { "odds": 1, "loot": { "$type": "ResourceLoot", "resourceName": "Coin", "amount": 50 } },
        { "odds": 0, "loot": { "$type": "ItemLoot", "name": "Hint", "count": 1 } }, null, { "odds": 9 },
        { "odds": 1, "loot": { "$type": "ItemLoot", "name": "Charm", "count": 1 } },
        { "odds": 2, "loot": { "$type": "ResourceLoot", "resourceName": "Premium", "amount": 1 } } ] },
      { "name": "Coins", "lootOdds": [
        { "odds": 1, "loot": { "$type": "ResourceLoot", "resourceName": "Coin", "amount": 50 } } ] },
      { "name": "Blanks", "lootOdds": [{ "loot": { "$type": "MechanicLoot" } }] } ] })");
    Start();
  }
  static std::shared_ptr<IReward> Some(const std::string& resourceName, int amount) {
    return std::make_shared<ResourceReward>(resourceName, amount);
  }
};

}  // namespace

TEST_F(Rewarding, AListReportsOnlyWhatArrived) {
  ExpectError("New count exceeds item limit.");
  const auto hints = std::make_shared<ItemReward>("Hint", 2);
  const auto purses = std::make_shared<RewardSetReward>("Purse", 2);
  // The second Hint reward would make 4 of at most 3 and is refused, which logs the expected
  // error. With the null and the amount of 0 also left out, one entry remains.
  const Rewards once = ApplyRewards({hints, nullptr, hints, Some("Coin", 0)});
  EXPECT_THAT(once, testing::ElementsAre(hints));
  EXPECT_EQ(CountOf("Hint"), 2);

  // The plain Premium is held back, but the set counts as a non-resource reward although it holds
  // Coin: 2 sets * 2 Coin * 3 makes 12.
  EXPECT_EQ(Summarize(ApplyRewards({Some("Premium", 5), purses}, 3, false, nullptr,
                                   /*applyNonResourceRewardsOnly=*/true)),
            "+12 Coin");
  // The amount of a set is its number of sets, 2 * 3, not the Coin inside.
  EXPECT_EQ(purses->LocalizeAmount(3), "6");
  EXPECT_EQ(AmountOf("Premium"), 0);
}

TEST_F(Rewarding, CombiningKeepsTheOrderOfFirstMeetings) {
  const auto loot = ReadReward(R"(LootTableReward "name": "Coins")");
  const auto hint = std::make_shared<ItemReward>("Hint", 1);
  const Rewards rewards{Some("Coin", 5), hint, Some("Premium", 20), loot, Some("Coin", 7)};
  const Rewards combined = CombineRewards(rewards);
  // The loot table reward is passed on as the same object and moves to the front; its summary is
  // empty, so it does not show in the line below.
  EXPECT_EQ(combined.front(), loot);
  // 5 and 7 Coin become one reward at the place of the first.
  EXPECT_EQ(Summarize(combined), "+12 Coin, +1 Hint, +20 Premium");
  EXPECT_EQ(Summarize(CombineRewards(rewards, /*sort=*/true)), "+20 Premium, +1 Hint, +12 Coin");
  // The sum is made in a new reward; adding to the given one would change the caller's list and
  // show 12 here.
  EXPECT_EQ(rewards.front()->Summarize(), "+5 Coin");
}

TEST_F(Rewarding, FaultyRewardsGiveNothingAndSayWhy) {
  // Each text is the inside of a reward's JSON, and beside it stands a part of the warning it must
  // cause.
  const std::pair<const char*, const char*> cases[] = {
      {R"(ResourceReward "amount": 1)", R"(Cannot apply ResourceReward; "resourceName" field is not set.)"},
      {R"(ResourceReward "resourceName": "Coin")", R"("amount" field)"},
      {R"(EnergyReward "energyName": "Default", "amount": -1)", R"("amount" field)"},
      {R"(EnergyRefillReward)", R"("energyName" field)"},
      {R"(EnergyRefillReward "energyName": "Default")", R"("Default" energy is already full.)"},
      {R"(ItemReward "name": "Hint", "count": 0)", R"("count" field)"},
      {R"(ItemReward "name": "Unknown")", "Cannot find item config for Unknown."},
      {R"(AbilityReward "abilityName": "Sale")", R"("duration" field)"},
      {R"(AbilityReward "abilityName": "Unknown", "duration": 1)", "ability config for Unknown not found."},
      {R"(RewardSetReward "name": "Purse", "count": 0)", R"("count" field)"},
      {R"(RewardSetReward "name": "Unknown")", R"("rewardSetConfig" field)"},
      {R"(RewardSetReward "name": "Hollow")", R"("rewardSetConfig.rewards" field)"},
      {R"(RewardSetReward "name": "Endless")", "contains itself"},
      {R"(LootTableReward)", R"("name" field)"},
      {R"(LootTableReward "name": "Unknown")", "Cannot apply LootTableReward; loot table config is null"},
      {R"(LootTablesReward)", R"("rolls" field is not set.)"},
      {R"(LootTablesReward "rolls": { "": 1 })", "contains a null or empty key."},
      {R"(BankAccountDepositReward "accountName": "BankedPremium")", R"("amount" field)"},
      {R"(BankAccountWithdrawalReward)", R"("accountName" field)"},
  };
  // The whole user is compared before and after, so a faulty reward that changes anything at all
  // is noticed, not just one that changes a balance.
  const std::string save = UserModel::Serialize(*UserManager::instance().GetUser());
  for (const auto& [text, warning] : cases) {
    // Without this a warning from an earlier case could satisfy a later one, as several share the
    // same text.
    ForgetLogged();
    EXPECT_TRUE(Apply(text).empty()) << text;
    EXPECT_TRUE(HasLogged(warning)) << text;
  }
  EXPECT_EQ(UserModel::Serialize(*UserManager::instance().GetUser()), save);
}

TEST_F(Rewarding, ARollNamesItsPlaceInTheWholeTable) {
  const auto table = LootHelper::GetLootTableConfig("Mixed");
  const auto places = [&](std::vector<float> rolls) {
    std::vector<int> found;
    for (const float roll : rolls) found.push_back(LootHelper::FindLootOddsConfigIndex(*table, roll));
    return found;
  };
  // The usable odds add up to 4, so place 0 ends at 0.25, place 4 at 0.5 and place 5 takes the
  // rest. A roll on a border belongs to the next entry, and a roll of 1 still lands on the last.
  EXPECT_THAT(places({0, 0.24f, 0.25f, 0.5f, 1}), testing::ElementsAre(0, 0, 4, 5, 5));
  SetAmount("Coin", 90);
  // At 90 Coin the first entry drops out and the total falls to 3. 0.33 * 3 is just below 1 and
  // 0.34 * 3 just above, and the places are still counted in the whole table.
  EXPECT_THAT(places({0, 0.33f, 0.34f, 1}), testing::ElementsAre(4, 4, 5, 5));
  EXPECT_EQ(LootHelper::GetPrunedLootTableConfig(table)->lootOdds.size(), 3);

  ExpectError("Failed to roll for loot");
  // The entry has no odds, so nothing can be rolled: the answer is null and an error is logged.
  EXPECT_EQ(LootHelper::RollForLoot("Blanks"), nullptr);
}

TEST_F(Rewarding, EachDrawSeesTheLimitsThatTheLastOneLeft) {
  SetAmount("Coin", 30);
  // 30 goes to 80 and then to the limit of 100. The third draw finds nothing it can give, so two
  // rewards come from three draws.
  EXPECT_EQ(Summarize(Apply(R"(LootTableReward "name": "Coins")", 3)), "+50 Coin, +20 Coin");
  EXPECT_FALSE(LootHelper::IsLootTableValid("Coins"));

  // 15 rolls applied twice make 30 draws of one unit each. Coin is full, so they fall on Charm or
  // Premium, and the unknown table adds nothing.
  const Rewards drawn =
      Apply(R"(LootTablesReward "rolls": { "Mixed": 15, "Unknown": 1 }, "combine": true)", 2);
  // Combining leaves one reward per kind. Both kinds are all but certain to appear in 30 draws at
  // odds of 1 to 2.
  EXPECT_EQ(drawn.size(), 2);
  EXPECT_EQ(AmountOf("Premium") + CountOf("Charm"), 30);
}

TEST_F(Rewarding, AStoredRewardReadsBackAsItWas) {
  const auto set = std::make_shared<RewardSetConfig>();
  set->rewards = {ReadReward(R"(LootTableReward "name": "Coins", "sort": false)")};
  set->rewards[0]->SetIsInAppPurchase(true);
  // Applied before it is written, so the reward has already been drawn from; the one read back
  // must still have an empty summary, like one never applied.
  ApplyRewards(set->rewards);

  const auto stored = GetReward<LootTableReward>(ReadJson<RewardSetConfig>(WriteJson(*set))->rewards);
  EXPECT_FALSE(stored->sort);
  EXPECT_TRUE(stored->isInAppPurchase);
  EXPECT_EQ(stored->Summarize(), "");
}

TEST_F(Rewarding, ASetArrivesWholeWhereItWasPaidFor) {
  SetAmount("Coin", 99);
  // The mark of a purchase has to reach the rewards inside the set, or the 2 Coin would be cut at
  // 100.
  Apply(R"(RewardSetReward "name": "Purse", "isInAppPurchase": true)");
  EXPECT_EQ(AmountOf("Coin"), 101);
  Apply(R"(RewardSetReward "name": "Purse")");
  EXPECT_EQ(AmountOf("Coin"), 101) << "the same set for nothing stops at the limit";
}

TEST_F(Rewarding, SetsFollowAContentUpdate) {
  // Uses the old sets first, so that a lookup kept beyond the relaunch would miss the new set.
  Apply(R"(RewardSetReward "name": "Purse")");
  Provide("RewardsConfig",
          R"({ "rewardSets": [{ "name": "New", "rewards": [{ "$type": "ItemReward", "name": "Hint" }] }] })");
  Relaunch();
  EXPECT_EQ(Summarize(Apply(R"(RewardSetReward "name": "New")")), "+1 Hint");
}
