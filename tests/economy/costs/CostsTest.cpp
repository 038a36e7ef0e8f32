/*
 * Checks how costs in resources and energy are priced and paid, singly through TryDeduct and as
 * lists through CostHelper. A refused payment returns null or an empty list and leaves the
 * balances alone; a successful one returns what was paid. The balances live in shared managers, so
 * the tests set them before a payment and read them after it.
 */
#include <climits>

#include "economy/EconomyFixture.h"
#include "economy/costs/CostHelper.h"
#include "economy/costs/ResourceCost.h"
#include "economy/energy/EnergyCost.h"
#include "economy/energy/EnergyManager.h"
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "economy/traits/Trait.h"
#include "economy/traits/TraitManager.h"
#include "stage/Expect.h"

using namespace CostHelper;

namespace {
struct Prices : EconomyFixture {
  Prices() { Start(); }
  static std::shared_ptr<ResourceCost> Coins(int amount) {
    return std::make_shared<ResourceCost>("Coin", amount);
  }
};
}  // namespace

TEST_F(Prices, AreCutToAWholeNumberBeforeTheyAreMultiplied) {
  TraitManager::instance().AddTrait(std::make_shared<Trait>("Dear", 1.5));
  // 3 × 1.5 = 4.5 is cut to 4 for one, so two cost 8 and three cost 12. Multiplying first would
  // make two cost 9, more than the 8 coins at hand.
  const auto cost = Coins(3);
  cost->costMultiplierTrait = "Dear";
  SetAmount("Coin", 8);
  for (const int count : {-3, 0, 1, 2}) EXPECT_TRUE(cost->Check(count)) << count;
  EXPECT_EQ(cost->TryDeduct(3, /*skipCheck=*/false), nullptr);
  EXPECT_EQ(cost->GetAllowanceReward(3)->Summarize(), "+4 Coin");
  EXPECT_EQ(cost->GetAllowanceReward(2), nullptr);

  EXPECT_EQ(cost->TryDeduct(2, /*skipCheck=*/false)->Summarize(), "-8 Coin");
  SetAmount("Coin", 4);
  // A count of 0 is still charged as one: the 4 coins go, and the cost itself comes back.
  EXPECT_EQ(cost->TryDeduct(0, /*skipCheck=*/false), cost);
  EXPECT_EQ(AmountOf("Coin"), 0);
}

TEST_F(Prices, DiscountsEndAtFree) {
  const auto cost = ItemManager::instance().GetItemConfig("Hint")->purchaseCost;
  // Each further charm takes 5 off; the fifth reaches 0 and the sixth must not push the price
  // below it.
  for (const auto& [charms, price] : {std::pair{1, 20}, {2, 15}, {3, 10}, {4, 5}, {5, 0}, {6, 0}}) {
    ItemManager::instance().SetItemCount("Charm", charms);
    EXPECT_EQ(HintPrice(), price) << charms;
  }
  // A free cost counts as purchasable once, not without end.
  EXPECT_EQ(cost->GetPurchasableCount(), 1);
  EXPECT_NE(cost->TryDeduct(1, /*skipCheck=*/false), nullptr);
  EXPECT_EQ(AmountOf("Premium"), 0);
}

TEST_F(Prices, AListIsPaidWholeOrNotAtAll) {
  SetAmount("Coin", 10);
  const auto life = std::make_shared<EnergyCost>("Default", 3);
  // The first list fails at its second entry. In the others each entry is affordable alone but not
  // the sum: 6 + 6 of 10 coins, 3 + 3 of 5 energy.
  for (const Costs& tooDear :
       {Costs{life, Coins(11)}, Costs{Coins(6), nullptr, Coins(6)}, Costs{life, Coins(1), life}}) {
    EXPECT_TRUE(DeductCosts(tooDear).empty());
    EXPECT_EQ(GetPurchasableCount(tooDear), 0);
  }
  EXPECT_EQ(Summarize(GetAllowanceRewards({life, Coins(12)})), "+2 Coin");
  EXPECT_EQ(GetPurchasableCount({Coins(2), Coins(1)}), 3);
  EXPECT_EQ(GetPurchasableCount({nullptr}), 0);

  // Entries for the same resource are reported apart and in order. That 6 + 4 coins can still be
  // paid shows that the refused lists took none.
  EXPECT_EQ(SummarizeCosts(DeductCosts({Coins(6), life, Coins(4)})), "-6 Coin, -3 Default, -4 Coin");
  EXPECT_EQ(AmountOf("Coin"), 0);
  EXPECT_EQ(EnergyManager::instance().GetAmount("Default"), 2);
}

TEST_F(Prices, FaultyOnesAreNeverPaid) {
  // Twice 2147483647 would wrap to -2 in 32 bits and look affordable, so even the largest balance
  // must not pay for it.
  SetAmount("Premium", INT_MAX);
  const std::pair<const char*, const char*> cases[] = {
      {R"(ResourceCost "amount": 1)", R"(ResourceCost is not valid; "resourceName" field is not set.)"},
      {R"(ResourceCost "resourceName": "Premium")", R"("amount" field is not set.)"},
      {R"(ResourceCost "resourceName": "Premium", "amount": -5)", R"("amount" field is not set.)"},
      {R"(ResourceCost "resourceName": "Premium", "amount": 2147483647)", "not enough resources"},
      {R"(ResourceCost "resourceName": "Unknown", "amount": 1)", "not enough resources"},
      {R"(EnergyCost "amount": 1)", R"(EnergyCost is not valid; "energyName" field is not set.)"},
      {R"(EnergyCost "energyName": "Default")", R"("amount" field is not set.)"},
      {R"(EnergyCost "energyName": "Default", "amount": 2147483647)", "not enough resources"},
      {R"(EnergyCost "energyName": "Unknown", "amount": 1)", "Cannot find energy config for Unknown."},
  };
  for (const auto& [text, warning] : cases) {
    ForgetLogged();
    const auto cost = ReadCost(text);
    EXPECT_EQ(cost->TryDeduct(2, /*skipCheck=*/false), nullptr) << text;
    EXPECT_TRUE(HasLogged(warning)) << text;
    // Below 2 rather than 0, because the cost of INT_MAX can be paid once.
    EXPECT_LT(GetPurchasableCount({cost}), 2) << text;
  }
  EXPECT_EQ(AmountOf("Premium"), INT_MAX);
  EXPECT_EQ(EnergyManager::instance().GetAmount("Default"), 5);
}
