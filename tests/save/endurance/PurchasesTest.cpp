// The reckless player shops until they drop, while the store answers late, twice or never.

#include "platform/LocalStore.h"
#include "save/endurance/Pursuit.h"
#include "save/endurance/RecklessShopper.h"
#include "save/endurance/Trial.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

/// Whatever went before, what was paid for arrives as soon as the store is well and the player comes back.
/// The ledger sees to it that it arrives once.
class Purchases : public Pursuit {
 public:
  void Act(const Player& player) override {
    if (player.roll(3) == 0) player.shopper.HarmStore();
    if (player.roll(2) == 0) player.shopper.Buy();
    if (player.roll(4) == 0) WaitForTheStore(player.roll(15));
    if (player.roll(20) == 0) ExpectDelivery(player);
  }

  void Audit(const Player&) override {}
  std::vector<std::string> Judge(const std::string&) const override { return {}; }  // "wrong" is a fault

 private:
  /// In long frames, which cost less.
  static void WaitForTheStore(int seconds) {
    for (int frames = 10 * seconds; frames > 0; --frames) World::Step(0.1, Input::BeginFrame);
  }

  /// An old request may still have to be given up at the first visit.
  static void ExpectDelivery(const Player& player) {
    LocalStore::instance().Recover();
    player.recover();
    for (int visits = 0; RecklessShopper::IsBusy() || RecklessShopper::IsOwedAnything(); ++visits) {
      if (visits == MOST_VISITS) return player.note("wrong the store still holds a purchase");
      player.stage.Pause().Resume();
      player.shopper.AnswerSheet();
      WaitForTheStore(20);
      player.recover();
    }
    player.note("settled");
  }

  static constexpr int MOST_VISITS = 4;
};

TEST(NothingIsLost, PurchasesArriveOnceAndWithoutANewStart) {
  Purchases purchases;
  auto tally = RunTrial(16, &purchases);
  for (const char* kind : {"kills", "grant", "settled"}) EXPECT_GT(tally[kind], 0) << kind;
}

}  // namespace
