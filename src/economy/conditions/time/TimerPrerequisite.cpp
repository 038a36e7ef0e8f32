/*
 * Decides whether a stored start time plus a period lies in the past. Both GetSecondsRemaining and
 * Holds read the timer from the player's save, and Holds adds the question whether it was started
 * at all, for which 0 means never. Force works the other way round and writes a start time that
 * makes Holds give the wanted answer.
 */
#include "economy/conditions/time/TimerPrerequisite.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/EnumUtil.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(TimerPrerequisite)

using enum TimerEvaluationType;

/// Where the phone's date was far ahead at the start, a cooldown is over, and an offer has all its time.
int64_t TimerPrerequisite::GetSecondsRemaining() const {
  if (key.empty() || period == UNSET || evaluationType == None) return 0;
  const int64_t started = UserManager::instance().GetTimer(key);
  if (evaluationType != NotExpired && TimeHelper::IsFarAhead(started, period)) return 0;
  // The cap keeps a start time ahead of the clock from showing more than one full period.
  return std::min<int64_t>(period, TimeHelper::GetTimeRemainingUntilEvent(started + period));
}

bool TimerPrerequisite::IsComplete() const {
  return IsSet(key, "key") && IsSet(period, "period") && Require(evaluationType != None, "evaluationType");
}

bool TimerPrerequisite::Holds() const {
  const int64_t timer = UserManager::instance().GetTimer(key);
  // A timer of 0 also looks over here, so the cases below that must tell it apart test the timer
  // itself.
  const bool isOver = GetSecondsRemaining() <= 0;
  switch (evaluationType) {
    case Expired:
      return isOver;
    case NotExpired:
      return !isOver || timer == 0;
    case StartedAndExpired:
      return isOver && timer > 0;
    default:
      Log::Warning("Unhandled evaluation type " + EnumUtil::GetName(evaluationType));
      return false;
  }
}

bool TimerPrerequisite::Force(bool passes) {
  const int64_t now = TimeManager::instance().GetServerTime();
  switch (evaluationType) {
    case Expired:
    case StartedAndExpired:
      return UserManager::instance().SetTimer(key, passes ? now - period : now + period);
    case NotExpired:
      // A start one period ago ends right now, and 0 seconds left counts as over.
      return UserManager::instance().SetTimer(key, passes ? 0 : now - period);
    default:
      return false;
  }
}
