/*
 * Turns a target timestamp into a travel duration, measured from the server time without any
 * current journey.
 */
#include "economy/conditions/time/TimeTravel.h"

#include <algorithm>

#include "foundation/time/TimeManager.h"

static int64_t GetDistanceTo(int64_t timestamp) {
  return timestamp - TimeManager::instance().GetServerTime(/*ignoreTimeTravel=*/true);
}

// With the present at 100, a target of 150 gives 50 and one of 80 gives 0.
void TimeTravel::ForwardTo(int64_t timestamp) {
  TimeManager::instance().SetTimeTravelDuration(std::max<int64_t>(0, GetDistanceTo(timestamp)));
}

void TimeTravel::BackTo(int64_t timestamp) {
  TimeManager::instance().SetTimeTravelDuration(std::min<int64_t>(0, GetDistanceTo(timestamp)));
}
