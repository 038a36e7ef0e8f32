/*
 * Adds up frame times and, for each full second, recomputes the seconds left from the run's
 * totals.
 */
#include "modes/timed/TimedRunClock.h"

#include <algorithm>
#include <cmath>

void TimedRunClock::Start(double realTime) {
  SetStartRealTime(realTime);
  SetTiming(true);
}

void TimedRunClock::Resume(float timeSpentLoading) {
  m_timeSpentLoading += timeSpentLoading;
  SetTiming(true);
}

bool TimedRunClock::Tick(float frameTime, double realTime) {
  if (!m_timing) return false;
  m_elapsedSecond += frameTime;
  if (m_elapsedSecond < 1) return false;
  m_elapsedSecond -= 1;
  ++m_secondsCounted;

  // Of 60 seconds, with 10 counted, 3 of loading and 15 real, 60 + 3 - 15 = 48 remain.
  const float elapsed =
      std::max(float(m_secondsCounted) + m_timeSpentLoading, float(realTime - m_startRealTime));
  m_secondsRemaining = std::max(0.f, m_timeAlloted + m_timeSpentLoading - std::floor(elapsed));
  SetTiming(true);
  return true;
}
