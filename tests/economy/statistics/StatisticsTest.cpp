/*
 * Checks statistics that are counted for the whole game, the week, the day and the level at once.
 * A change goes into these four counts together, and each but the first has its own reset: the
 * calendar's for day and week, a call for the level. The tests move the clock to the second around
 * a boundary and compare the counts with the number of resets heard. The fixture listens from
 * before the start, so that a reset during the start is heard too.
 */
#include <climits>

#include "economy/EconomyFixture.h"
#include "economy/statistics/StatisticContext.h"
#include "economy/statistics/StatisticManager.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeUtil.h"
#include "stage/Expect.h"

using enum StatisticContext;
using testing::ElementsAre;
using TimeUtil::SECONDS_PER_DAY;

namespace {

struct Statistics : EconomyFixture {
  Statistics() {
    StatisticManager::dailyStatisticsResetEvent.Add(ears, [this] { ++days; });
    StatisticManager::weeklyStatisticsResetEvent.Add(ears, [this] { ++weeks; });
    Start();
  }

  static StatisticManager& Manager() { return StatisticManager::instance(); }
  // Always in the order game, week, day, level, on which the expected lists rely.
  static std::vector<int> Values(const std::string& name) {
    std::vector<int> values;
    for (const auto context : {Game, Week, Day, Level})
      values.push_back(Manager().GetStatisticValue(name, context));
    return values;
  }
  /// Holds the clock in this second until the manager has looked at it.
  void LookAt(int64_t time) {
    stage.WaitUntil(
        [&] {
          // Set again at each check, because the clock runs on while the stage does; the
          // difference may be negative.
          SkipSeconds(time - ServerTime());
          return Manager().GetDailyUpdateTimer() == time;
        },
        "a look at the calendar");
  }

  int days = 0, weeks = 0;
  Object ears;  // what it hears ends with the test
};

}  // namespace

TEST_F(Statistics, OnlyTheLevelsCountGoesDownAndNoneWraps) {
  Manager().ModifyStatistic("Words", 2);
  // A negative change is refused and logged, and no count moves.
  Manager().ModifyStatistic("Words", -3);
  EXPECT_TRUE(HasLogged("Delta (-3) for Words is <= 0."));
  EXPECT_THAT(Values("Words"), ElementsAre(2, 2, 2, 2));

  // Now the level alone goes down, and 2 - 3 stops at 0.
  Manager().ModifyStatistic("Words", -3, false, /*allowNegativeLevelDeltas=*/true);
  EXPECT_THAT(Values("Words"), ElementsAre(2, 2, 2, 0));

  // 2 + INT_MAX would wrap, so the counts stay at the largest int, also after one more.
  Manager().ModifyStatistic("Words", INT_MAX);
  Manager().IncrementStatistic("Words");
  EXPECT_THAT(Values("Words"), testing::Each(INT_MAX));
}

TEST_F(Statistics, EachDayIsResetOnceAlsoByALookInItsFirstSecond) {
  // A first start sets the reset times without announcing a reset.
  EXPECT_EQ(days + weeks, 0);
  const int64_t midnight = Manager().dailyResetTime();
  for (int day = 0; day < 2; ++day) {
    const int64_t boundary = midnight + day * SECONDS_PER_DAY;
    Manager().IncrementStatistic("Words");
    LookAt(boundary - 1);
    EXPECT_EQ(days, day);
    // The reset belongs to the boundary second itself; a look one second later must not cause
    // another.
    LookAt(boundary);
    EXPECT_EQ(days, day + 1);
    EXPECT_EQ(Manager().dailyResetTime(), boundary + SECONDS_PER_DAY);
    LookAt(boundary + 1);
    EXPECT_EQ(days, day + 1);
  }
  // The week still has 2, which requires that neither of these midnights begins a week.
  EXPECT_THAT(Values("Words"), ElementsAre(2, 2, 0, 2));

  const int64_t monday = Manager().weeklyResetTime();
  for (const int64_t time : {monday - 1, monday, monday + 1}) LookAt(time);
  EXPECT_EQ(weeks, 1);
  EXPECT_EQ(Manager().weeklyResetTime(), monday + 7 * SECONDS_PER_DAY);
  EXPECT_THAT(Values("Words"), ElementsAre(2, 0, 0, 2));
  EXPECT_EQ(TimeHelper::GetStudioDayOfWeek(), DayOfWeek::Monday);
}

TEST_F(Statistics, TwoWeeksAwayAreOneResetOfEachKind) {
  Manager().IncrementStatistic("Words");
  Relaunch();
  EXPECT_THAT(Values("Words"), testing::Each(1));

  stage.Quit();
  SkipSeconds(14 * SECONDS_PER_DAY);
  // Fourteen days and two weeks were missed, but each kind is reset and announced once. The game
  // and level counts are not touched.
  stage.Start().Wait(3);
  EXPECT_THAT(Values("Words"), ElementsAre(1, 0, 0, 1));
  EXPECT_EQ(days, 1);
  EXPECT_EQ(weeks, 1);
}

TEST_F(Statistics, WhatAListenerCountsDuringAResetIsKept) {
  Manager().IncrementStatistic("First");
  Manager().IncrementStatistic("Second");
  StatisticManager::statisticModifiedEvent.Add(Manager(), [](const std::string& name) {
    // Lets the changes made below pass; otherwise they would call this listener again and again.
    if (name != "First") return;
    Manager().IncrementStatistic("Second");
    // Adds many new names while the reset is still telling its listeners, which must not disturb a
    // walk over the counts.
    for (int i = 0; i < 50; ++i) Manager().IncrementStatistic("New" + std::to_string(i));
  });
  Manager().ResetLevelStatistics(false);
  // The level count is 1 and not 0, so Second was cleared before First was announced.
  EXPECT_THAT(Values("Second"), ElementsAre(2, 2, 2, 1));
  EXPECT_THAT(Values("New49"), testing::Each(1));
}
