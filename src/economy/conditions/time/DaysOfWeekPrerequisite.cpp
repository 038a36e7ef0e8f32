/*
 * Checks the studio's weekday against the listed days, and forces it by travelling forward in
 * whole days.
 */
#include "economy/conditions/time/DaysOfWeekPrerequisite.h"

#include "engine/core/Describe.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "foundation/time/TimeUtil.h"
#include "foundation/util/Lists.h"

REGISTER_TYPE(DaysOfWeekPrerequisite)

bool DaysOfWeekPrerequisite::Holds() const {
  return Lists(TimeHelper::GetStudioDayOfWeek());
}

bool DaysOfWeekPrerequisite::Force(bool passes) {
  constexpr int WEEK = 7;
  const int today = int(TimeHelper::GetStudioDayOfWeek(/*ignoreTimeTravel=*/true));
  // Counts from the real today: on day 6 with only day 1 listed, passing takes 2 days, as (6 + 2)
  // % 7 = 1.
  int days = 0;
  while (days < WEEK && Lists(DayOfWeek((today + days) % WEEK)) != passes) ++days;
  // When no day fits, days is 7 and the remainder 0 means no travel.
  TimeManager::instance().SetTimeTravelDuration(days % WEEK * TimeUtil::SECONDS_PER_DAY);
  return true;
}

bool DaysOfWeekPrerequisite::Lists(DayOfWeek day) const {
  return Contains(daysOfWeek, day);
}
