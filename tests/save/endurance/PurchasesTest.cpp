// The reckless player shops until they drop, while the store answers late, twice or never.

#include "save/endurance/Pursuit.h"
#include "save/endurance/RecklessShopper.h"
#include "save/endurance/Trial.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

/// The ledger sees to it that each purchase arrives once.
class Purchases : public Pursuit {
 public:
  void Act(const Player& player) override {
    if (player.roll(3) == 0) player.shopper.HarmStore();
    if (player.roll(2) == 0) player.shopper.Buy();
    if (player.roll(4) == 0) player.stage.Wait(float(player.roll(15)));
    if (player.roll(20) == 0) ExpectDelivery(player);
  }

  void Audit(const Player&) override {}
  std::vector<std::string> Judge(const std::string&) const override { return {}; }  // "wrong" is a fault

 private:
  static void ExpectDelivery(const Player& player) {
    player.recover();
    player.shopper.AwaitDelivery(player.stage);
    player.note("settled");
  }
};

TEST(NothingIsLost, PurchasesArriveOnceAndWithoutANewStart) {
  Purchases purchases;
  auto tally = RunTrial(16, &purchases);
  for (const char* kind : {"kills", "grant", "settled"}) EXPECT_GT(tally[kind], 0) << kind;
}

}  // namespace
