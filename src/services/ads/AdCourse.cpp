#include "services/ads/AdCourse.h"

#include <algorithm>

#include "engine/core/Clock.h"

void AdCourse::AskFor() {
  ++m_unansweredRequests;
  Enter(State::AskedFor);
}

bool AdCourse::TryBegin() {
  if (IsOpen()) return false;
  m_unansweredRequests = std::max(0, m_unansweredRequests - 1);
  Enter(State::Open);
  m_openedAt = m_lastFrameAt;
  return true;
}

bool AdCourse::TryFail() {
  if (IsOverdue()) return TryEnd();  // the service has not answered yet
  // One that had been given up begins, and the service refuses the other that was asked for meanwhile.
  const bool isAnother = IsOpen() && !HasAppeared() && m_unansweredRequests > 0;
  m_unansweredRequests = std::max(0, m_unansweredRequests - 1);
  return !isAnother && TryEnd();
}

bool AdCourse::TryEnd() {
  if (IsOver()) return false;
  if (IsOpen()) m_unansweredRequests = 0;
  Enter(State::Over);
  return true;
}

double AdCourse::GetRealSecondsOpen() const {
  return m_realSecondsOpen + (IsOpen() ? Clock::RealTime() - m_openedAt : 0);
}

void AdCourse::OnFrame() {
  m_secondsInState += Clock::UnscaledDelta();
  m_lastFrameAt = Clock::RealTime();
}

void AdCourse::Enter(State state) {
  m_realSecondsOpen = GetRealSecondsOpen();
  m_state = state;
  m_secondsInState = 0;
}
