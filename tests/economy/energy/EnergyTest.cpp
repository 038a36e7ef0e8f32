/*
 * Checks how energy is spent, comes back with time, is refilled for Coin and is shown in a cell.
 * The tests spend or add through EnergyManager, move the server clock with SkipSeconds and read
 * the amount again. Where a stored value, an event or a cell has to catch up, the stage also runs
 * for a little over a second. The numbers rest on a full amount of 5 and one unit back per 1800
 * seconds.
 */
#include "economy/EconomyFixture.h"
#include "economy/energy/EnergyManager.h"
#include "economy/energy/views/EnergyCell.h"
#include "economy/rewards/IReward.h"
#include "modes/events/Events.h"
#include "stage/Expect.h"
#include "stage/Override.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"

using testing::HasSubstr;

namespace {

struct Lives : EconomyFixture {
  Lives() { Start(); }
  static EnergyManager& Manager() { return EnergyManager::instance(); }
  static int Amount() { return Manager().GetAmount("Default"); }
};

}  // namespace

TEST_F(Lives, KeepTheirProgressThroughEveryChange) {
  // Taken before the first spending, since the recharge times below are counted from this moment.
  const int64_t start = ServerTime();
  Manager().SubtractAmount("Default", 4);
  SkipSeconds(1799);
  EXPECT_EQ(Amount(), 1);
  // 4000 seconds have passed in all, which is two whole periods and 400 seconds towards the third,
  // so 1 becomes 3.
  SkipSeconds(2201);
  EXPECT_EQ(Amount(), 3);

  stage.Wait(1.1f);
  EXPECT_EQ(Manager().GetAmountValue("Default"), 3);
  EXPECT_EQ(Statistic("Energy_Default_Earned"), 2);
  // Four units were missing at the start, and 4 * 1800 is 7200; looking at the amount in between
  // does not move this time.
  EXPECT_EQ(Manager().GetFullRechargeTime("Default"), start + 7200);
  // More than there is: the amount stops at 0, yet the statistic counts the 9 that were asked for,
  // which with the earlier 4 makes 13.
  Manager().SubtractAmount("Default", 9);
  Manager().AddAmount("Default", 1);
  // The third period still ends at 3 * 1800, so neither the spending nor the gift threw away the
  // 400 seconds.
  EXPECT_EQ(Manager().GetNextRechargeTime("Default"), start + 5400);
  EXPECT_EQ(Statistic("Energy_Default_Spent"), 13);

  // A clock that goes back must neither take energy away nor give any.
  SkipSeconds(-100'000);
  EXPECT_EQ(Amount(), 1);
  SkipSeconds(1'000'000);
  EXPECT_EQ(Amount(), 5);
}

TEST_F(Lives, BeyondTheMaximumNothingRecharges) {
  // The amount of 1 is applied with a multiplier of 2, which lifts a full 5 to 7.
  EXPECT_EQ(Summarize(Apply(R"(EnergyReward "energyName": "Default", "amount": 1)", 2)), "+2 Default");
  SkipSeconds(5000);
  Manager().SubtractAmount("Default", 1);
  EXPECT_EQ(Amount(), 6);
  EXPECT_EQ(Manager().GetTimerValue("Default"), 0);
  Manager().SubtractAmount("Default", 2);
  // Only now, at 4, does the amount fall below the maximum. A whole period lies ahead, so the 5000
  // seconds spent above it were not saved up.
  EXPECT_EQ(Manager().GetTimeRemainingUntilNextRecharge("Default"), 1800);
}

TEST_F(Lives, WithoutAPeriodTheyNeverComeBack) {
  for (int i = 0; i < 3; ++i) Manager().SubtractAmount("Still", 1);
  SkipSeconds(1'000'000);
  Manager().AddAmount("Still", 1);
  EXPECT_EQ(Manager().GetAmount("Still"), 1);
  EXPECT_EQ(Manager().GetNextRechargeTime("Still"), 0);
  EXPECT_EQ(Manager().GetFullRechargeTime("Still"), 0);
}

TEST_F(Lives, ARefillIsPaidOnlyWhenItFills) {
  const auto refill =
      std::dynamic_pointer_cast<ILimitedReward>(ReadReward(R"(EnergyRefillReward "energyName": "Default")"));
  EXPECT_FALSE(refill->IsWithinLimit(1));
  Manager().SubtractAmount("Default", 3);
  EXPECT_TRUE(refill->IsWithinLimit(1));
  // Without Coin the refill fails and leaves a message, which has to be accepted before the next
  // dialog.
  EXPECT_FALSE(Manager().TryRefill("Default", "Test"));
  EXPECT_THAT(Message(), HasSubstr("more than you have"));
  Accept();

  SetAmount("Coin", 25);
  Manager().DisplayRefillConfirmationDialog("Default", "Test");
  Accept();
  EXPECT_THAT(Message(), HasSubstr("full again"));
  EXPECT_EQ(Rows("EnergyRefill").at(0)["resources_summary"].ToText(), "+3 Default, -10 Coin");
  Accept();

  Manager().SubtractAmount("Default", 1);
  Manager().DisplayRefillConfirmationDialog("Default", "Test");
  // The missing unit comes back while the question is still open, so accepting it must not charge:
  // Coin stays at 25 - 10 = 15.
  SkipSeconds(1800);
  Accept();
  EXPECT_THAT(Message(), HasSubstr("all there"));
  EXPECT_EQ(AmountOf("Coin"), 15);
}

TEST_F(Lives, TheirCellCountsDownUntilTheyAreFull) {
  auto& cell = *stage.Show(R"({ "name": "Lives", "template": "EnergyCell" })").GetComponent<EnergyCell>();
  const auto data = std::make_shared<EnergyCellData>();
  data->energyName = "Default";
  cell.Populate(data);
  EXPECT_FALSE(cell.timerPanel->IsActive());
  EXPECT_EQ(cell.TryGetDooberTarget("Energy_Default"), &stage.Find("Lives/Icon"));
  // A cell is a target just for its own energy and answers null for another.
  EXPECT_FALSE(cell.TryGetDooberTarget("Energy_Wind"));

  Manager().SubtractAmount("Default", 1);
  EXPECT_TRUE(cell.timerPanel->IsActive());
  EXPECT_EQ(TextOf("Lives/Timer/Text"), "30:00");
  SkipSeconds(1800);
  stage.Wait(1.1f);
  EXPECT_FALSE(cell.timerPanel->IsActive());
  EXPECT_EQ(cell.iconAndAmount->currentAmount(), 5);
}

using EventEnergy = EconomyFixture;

TEST_F(EventEnergy, IsNamedAfterTheEventThatCanBePlayed) {
  // The config has to be provided before Start, which is why this test does not use Lives, whose
  // constructor starts at once.
  Provide("EnergiesConfig",
          R"({ "energies": [{ "name": "Default" }, { "name": "Wind", "category": "Event" }] })");
  Start();
  const auto& energies = EnergyManager::instance();
  Events::GoTo(stage, Events::KITES);
  EXPECT_EQ(energies.LocalizeEnergyName("Wind"), "<EnergyName_Wind_Kites>");
  EXPECT_EQ(energies.LocalizeEnergyName("Default"), "Lives");

  // With no event to play, the name falls back to the key without the event's suffix.
  Events::SetTime(Events::BETWEEN);
  stage.Wait(1.1f);
  EXPECT_EQ(energies.LocalizeEnergyName("Wind"), "<EnergyName_Wind>");
}
