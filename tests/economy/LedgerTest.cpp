/*
 * Plays 3000 random steps on the economy and keeps separate books of what the player should own. A
 * step acts on the game and on the books, mostly comparing what the two report; the test then
 * brings the books' lives up to the present and compares the holdings. An error in either
 * therefore shows at the step that caused it. The dice have a fixed seed, so a failing run can be
 * repeated.
 */
#include <algorithm>
#include <climits>
#include <map>
#include <random>

#include "economy/EconomyFixture.h"
#include "economy/costs/CostHelper.h"
#include "economy/costs/ResourceCost.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/energy/EnergyCost.h"
#include "economy/energy/EnergyManager.h"
#include "economy/energy/EnergyReward.h"
#include "economy/items/ItemManager.h"
#include "economy/items/ItemReward.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/IReward.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/traits/TraitManager.h"
#include "stage/Expect.h"
#include "ui/root/ViewManager.h"

namespace {

/// What the player ought to own, reckoned without any of the game's code.
struct Books {
  static constexpr int64_t LIVES = 5, PERIOD = 1800;
  // Default may rise above LIVES through rewards; five is merely where recharging stops.
  inline static const std::map<std::string, int64_t> LIMITS{
      {"Premium", INT_MAX}, {"Coin", 100}, {"Hint", 3}, {"Badge", 4}, {"Default", INT_MAX}};

  std::map<std::string, int64_t> held{
      {"Premium", 0}, {"Coin", 0}, {"Hint", 0}, {"Badge", 0}, {"Default", LIVES}};
  // Counts only while Default is below LIVES.
  int64_t nextLife = 0;

  static bool IsItem(const std::string& name) { return name == "Hint" || name == "Badge"; }
  int64_t Room(const std::string& name) const { return LIMITS.at(name) - held.at(name); }

  /// Gives what arrives.
  int64_t Gain(const std::string& name, int64_t amount) {
    // Items arrive whole or not at all, resources fill what room is left. With 95 Coin, 30 more
    // bring 5; with 2 Hint, 2 more bring none.
    if (amount > Room(name)) amount = IsItem(name) ? 0 : Room(name);
    held[name] += amount;
    return amount;
  }
  bool Pay(const std::map<std::string, int64_t>& bill, int64_t now) {
    // The whole bill is checked before anything is taken, so a refused payment changes nothing.
    for (const auto& [name, amount] : bill)
      if (held[name] < amount) return false;
    // Must precede the subtraction: the clock starts when a full stock is broken into. If the
    // stock stays full, the value is unused and the next payment sets it anew.
    if (held["Default"] >= LIVES) nextLife = now + PERIOD;
    for (const auto& [name, amount] : bill) held[name] -= amount;
    return true;
  }
  void Recharge(int64_t now) {
    // Moves on by whole periods, not from now, so time already waited counts towards the next
    // life.
    for (; held["Default"] < LIVES && nextLife <= now; nextLife += PERIOD) ++held["Default"];
  }
};

class EconomyLedger : public EconomyFixture {
 protected:
  EconomyLedger() {
    // Coin stands in two separate costs, 3 and 4, which Craft books as 7.
    Provide("CraftingConfig", R"({ "recipes": [{ "name": "Hints", "category": "Tools",
      "costs": [{ "$type": "ResourceCost", "resourceName": "Coin", "amount": 3 }, { "$type": "EnergyCost", "energyName": "Default", "amount": 1 },
                { "$type": "ResourceCost", "resourceName": "Coin", "amount": 4 }],
      "rewards": [{ "$type": "ItemReward", "name": "Hint" }, { "$type": "ResourceReward", "resourceName": "Premium", "amount": 2 }] }] })");
    Provide("LootsConfig", R"({ "lootTables": [{ "name": "All", "lootOdds": [
      { "odds": 2, "loot": { "$type": "ResourceLoot", "resourceName": "Coin", "amount": 30 } },
      { "odds": 1, "loot": { "$type": "ItemLoot", "name": "Badge", "count": 2 } }] }] })");
    Start();
    // Rewards beyond an item's limit are part of the play, so this error is expected.
    AllowError("New count exceeds item limit.");
  }

  int Roll(int most) { return int(m_dice() % unsigned(most)) + 1; }
  // One roll in 40 gives INT_MAX or INT_MAX - 1, to reach the edge of int. Of the others, a third
  // go up to 40 and the rest up to 3.
  int RollAmount() { return Roll(40) == 1 ? INT_MAX - Roll(2) + 1 : Roll(3) == 1 ? Roll(40) : Roll(3); }
  std::string Pick(std::vector<std::string> names) { return names[Roll(int(names.size())) - 1]; }

  static std::map<std::string, int64_t> Sum(const Rewards& rewards) {
    std::map<std::string, int64_t> sums;
    for (const auto& entry : RewardHelper::GetResourceAnalyticsEntries(rewards, false))
      sums[entry.subtype] += entry.quantity.ToInt64();
    return sums;
  }

  void Reward() {
    const std::string name = Pick({"Premium", "Coin", "Coin", "Hint", "Badge", "Default"});
    const int amount = RollAmount(), count = Roll(2);
    std::shared_ptr<IReward> reward = std::make_shared<ResourceReward>(name, amount);
    if (Books::IsItem(name)) reward = std::make_shared<ItemReward>(name, amount);
    if (name == "Default") reward = std::make_shared<EnergyReward>(name, amount);
    // A reward that gave nothing has no entry, which the map reads as 0. The product is 64 bits
    // wide, as INT_MAX twice would overflow an int.
    EXPECT_EQ(Sum(reward->Apply(count, false, nullptr))[name], books.Gain(name, int64_t(amount) * count));
  }
  void Draw() {
    // The game draws the loot, so the books follow its report and check that it fits. With 80 Coin
    // held, a reported 30 would fail, for the books take 20.
    for (const auto& [name, amount] : Sum(Apply(R"(LootTableReward "name": "All")", Roll(3))))
      EXPECT_EQ(books.Gain(name, amount), amount);
  }
  void Pay() {
    Costs costs;
    std::map<std::string, int64_t> bill;
    const int count = Roll(3);
    for (int i = Roll(3); i > 0; --i) {
      const std::string name = Pick({"Premium", "Coin", "Default"});
      // One in six amounts is about all the player can afford: 100 Coin at count 3 gives 33.
      const int amount = Roll(6) == 1 ? int(std::max<int64_t>(1, books.held[name] / count)) : RollAmount();
      if (name == "Default")
        costs.push_back(std::make_shared<EnergyCost>(name, amount));
      else
        costs.push_back(std::make_shared<ResourceCost>(name, amount));
      bill[name] += int64_t(amount) * count;
    }
    EXPECT_EQ(!CostHelper::DeductCosts(costs, count).empty(), books.Pay(bill, ServerTime()));
  }
  void Use() {
    const std::string name = Pick({"Hint", "Badge"});
    const int count = Roll(3);
    ItemManager::instance().SubtractItem(name, count);
    books.held[name] = std::max<int64_t>(0, books.held[name] - count);
  }
  void Craft() {
    const int count = Roll(3);
    // Without room for the hints, && stops before Pay, so the books lose nothing.
    const bool isDue =
        count <= books.Room("Hint") && books.Pay({{"Coin", 7 * count}, {"Default", count}}, ServerTime());
    auto& crafting = CraftingManager::instance();
    EXPECT_EQ(crafting.TryCraftRecipe(crafting.GetCraftingRecipeConfig("Hints"), count), isDue);
    if (!isDue) return;
    books.Gain("Hint", count);
    books.Gain("Premium", 2 * count);
  }
  void Refill() {
    const bool isDue = books.held["Default"] < Books::LIVES && books.Pay({{"Coin", 10}}, ServerTime());
    EXPECT_EQ(EnergyManager::instance().TryRefill("Default", "Test"), isDue);
    if (isDue) books.held["Default"] = Books::LIVES;
    ViewManager::instance().CloseAllDialogs(true);
    stage.Wait(0.02f);
  }
  void LetTimePass() {
    SkipSeconds(Roll(3000));
    // Otherwise the game has to reckon the recharged lives without being told.
    if (Roll(3) == 1) EnergyManager::instance().TryRechargeAmounts();
  }

  void PlayOneStep() {
    using Step = void (EconomyLedger::*)();
    // Repeated entries make a step likelier: Pay has three chances in ten.
    constexpr Step STEPS[] = {&EconomyLedger::Reward,     &EconomyLedger::Reward, &EconomyLedger::Draw,
                              &EconomyLedger::Pay,        &EconomyLedger::Pay,    &EconomyLedger::Pay,
                              &EconomyLedger::Use,        &EconomyLedger::Craft,  &EconomyLedger::Craft,
                              &EconomyLedger::LetTimePass};
    if (Roll(40) == 1)
      Refill();
    else
      (this->*STEPS[Roll(std::size(STEPS)) - 1])();
  }

  Books books;

 private:
  std::mt19937 m_dice{7};
};

}  // namespace

TEST_F(EconomyLedger, NothingIsLostAndNothingIsMadeFromNothing) {
  // Stops at the first failure, since later steps would only repeat the difference.
  for (int step = 1; step <= 3000 && !HasFailure(); ++step) {
    SCOPED_TRACE(step);
    PlayOneStep();
    // Restarts softly at 500, 1500 and 2500, and relaunches at each full thousand.
    if (step % 1000 == 500) RestartSoftly();
    if (step % 1000 == 0) Relaunch();

    books.Recharge(ServerTime());
    const std::map<std::string, int64_t> held{{"Premium", AmountOf("Premium")},
                                              {"Coin", AmountOf("Coin")},
                                              {"Hint", CountOf("Hint")},
                                              {"Badge", CountOf("Badge")},
                                              {"Default", EnergyManager::instance().GetAmount("Default")}};
    EXPECT_EQ(held, books.held);
    // Honey's 3 a minute grow by half of that per Badge: two make 6.
    EXPECT_EQ(TraitManager::instance().GetTraitValue("ResourceGeneratorBonus_Honey"),
              3 + 1.5 * books.held["Badge"]);
  }
  // Makes sure that crafting often succeeded, and was not just refused alike by both sides.
  EXPECT_GT(Statistic("CraftedName_Hints"), 30);
}
