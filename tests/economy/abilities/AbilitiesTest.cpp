/*
 * Follows timed abilities through their window, their cooldown, restarts and changes of the date.
 * The tests move the server's time and read the result from the manager or from the price of a
 * hint, which Sale halves from 25 to 12.
 */
#include <climits>

#include "economy/EconomyFixture.h"
#include "economy/abilities/AbilityManager.h"
#include "economy/abilities/AbilityReward.h"
#include "stage/Expect.h"

namespace {
struct Abilities : EconomyFixture {
  Abilities() { Start(); }
  static AbilityManager& Manager() { return AbilityManager::instance(); }
};
}  // namespace

TEST_F(Abilities, LastAtMostSoLongAndThenCoolDown) {
  const auto sale = std::make_shared<AbilityReward>("Sale", 300);
  const int64_t start = ServerTime();
  EXPECT_EQ(Summarize(sale->Apply(2, false, nullptr)), "+600 Sale");
  SkipSeconds(200);
  // 600 s are booked, so one more 300 s reaches the limit of 900 and two would pass it. Apply then
  // gives the part that fits.
  EXPECT_TRUE(sale->IsWithinLimit(1));
  EXPECT_FALSE(sale->IsWithinLimit(2));
  EXPECT_EQ(Summarize(sale->Apply(2, false, nullptr)), "+300 Sale");
  EXPECT_EQ(Manager().GetEndTime("Sale"), start + 900);
  EXPECT_EQ(HintPrice(), 12);

  // Time used up does not make room: at 800 s the window still measures 900.
  SkipSeconds(600);  // little is left of the window, but it is as long as it may be
  EXPECT_FALSE(sale->IsWithinLimit(1));
  EXPECT_TRUE(sale->Apply(1, false, nullptr).empty());

  // Now 910 s after the start. The cooldown runs from 900 to 4500, which leaves 3590.
  SkipSeconds(110);
  EXPECT_FALSE(sale->IsWithinLimit(1));
  EXPECT_TRUE(sale->Apply(1, false, nullptr).empty());
  EXPECT_TRUE(HasLogged("Sale still has a cooldown of 3590s."));
  stage.Wait(1.1f);
  EXPECT_EQ(HintPrice(), 25);

  // Reckoned from the present time, since the wait above may have moved it too.
  SkipSeconds(start + 4500 - ServerTime());
  EXPECT_TRUE(Manager().ActivateAbility("Sale", 60));
  EXPECT_EQ(Manager().GetStartTime("Sale"), start + 4500);
}

TEST_F(Abilities, OutliveARestartWhileTheirWindowIsOpen) {
  Manager().ActivateAbility("Sale", 600);
  RestartSoftly();
  EXPECT_EQ(HintPrice(), 12);
  Relaunch();
  EXPECT_EQ(HintPrice(), 12);

  stage.Quit();
  SkipSeconds(600);
  stage.Start();
  EXPECT_FALSE(Manager().IsAbilityApplied("Sale"));
}

TEST_F(Abilities, ThatBeganWhileTheDateWasAheadEndWhenItIsSetRight) {
  constexpr int64_t AHEAD = 400 * 86400;
  SkipSeconds(AHEAD);
  Manager().ActivateAbility("Sale", 600);
  // The ability's start now lies 400 days ahead.
  SkipSeconds(-AHEAD);
  stage.Wait(1.1f);
  EXPECT_EQ(HintPrice(), 25);
  EXPECT_TRUE(Manager().ActivateAbility("Sale", 300)) << "it has nothing to cool down from";
  EXPECT_EQ(Manager().GetEndTime("Sale"), ServerTime() + 300);
}

TEST_F(Abilities, NeedNoEffectsAndMayLastForEver) {
  EXPECT_TRUE(Manager().ActivateAbility("Plain", INT_MAX));
  EXPECT_TRUE(Manager().ActivateAbility("Plain", INT_MAX));
  // Twice INT_MAX does not fit an int, so the remaining time must be 64 bits wide.
  EXPECT_EQ(Manager().GetDurationRemaining("Plain"), 2 * int64_t(INT_MAX));
  stage.Wait(1.1f);
  EXPECT_TRUE(Manager().IsAbilityApplied("Plain"));
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}
