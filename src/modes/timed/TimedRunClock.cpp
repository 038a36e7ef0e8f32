#include "modes/timed/TimedRunClock.h"

#include <algorithm>
#include <cmath>

void TimedRunClock::Start(double realTime) {
  m_startRealTime = realTime;
  m_timing = m_secondsRemaining > 0;
}

void TimedRunClock::Resume(float timeSpentLoading) {
  m_timeSpentLoading += timeSpentLoading;
  m_timing = m_secondsRemaining > 0;
}

bool TimedRunClock::Tick(float frameTime, double realTime) {
  if (!m_timing) return false;
  m_elapsedSecond += frameTime;
  if (m_elapsedSecond < 1) return false;
  m_elapsedSecond -= 1;
  ++m_secondsCounted;

  const float elapsed =
      std::max(float(m_secondsCounted) + m_timeSpentLoading, float(realTime - m_startRealTime));
  m_secondsRemaining = std::max(0.f, m_timeAlloted + m_timeSpentLoading - std::floor(elapsed));
  m_timing = m_secondsRemaining > 0;
  return true;
}
