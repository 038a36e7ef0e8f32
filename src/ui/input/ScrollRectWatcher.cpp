/*
 * Samples the scroll view's normalised position at intervals and turns the difference between two
 * samples into begin and end events. OnStart takes the first sample, OnFrame compares each later
 * one with its predecessor, and SetMoving acts only when the answer changes, switching the
 * animators before it calls the listeners.
 */
#include "ui/input/ScrollRectWatcher.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "engine/widgets/ScrollView.h"

REGISTER_TYPE(ScrollRectWatcher)

void ScrollRectWatcher::OnStart() {
  m_scrollRect = GetComponent<ScrollView>();
  if (!m_scrollRect) return;
  m_lastPosition = m_scrollRect->NormalisedPosition();
  m_lastUpdateTime = Clock::RealTime();
}

void ScrollRectWatcher::OnFrame() {
  const double now = Clock::RealTime();
  if (!m_scrollRect || now <= m_lastUpdateTime + UPDATE_INTERVAL) return;
  m_lastUpdateTime = now;

  const Vector2 position = m_scrollRect->NormalisedPosition();
  // Each look is compared with the one before, not with the place where the move began: at a
  // threshold of 0.005, a drift of 0.004 per look counts as rest.
  const Vector2 change = position - std::exchange(m_lastPosition, position);
  SetMoving(std::max(std::abs(change.x), std::abs(change.y)) >= moveThreshold);
}

void ScrollRectWatcher::SetMoving(bool moving) {
  if (std::exchange(m_isMoving, moving) == moving) return;
  Trace(moving ? "Begin Move" : "End Move");
  if (StopsAnimators()) moving ? DisableAnimators() : ReenableAnimators();
  moving ? onBeginMoveCallbacks() : onEndMoveCallbacks();
}

void ScrollRectWatcher::DisableAnimators() {
  Trace("DisableAnimators");
  if (m_areAnimatorsDisabled) return Log::Warning("Animators are already disabled.", this);
  for (Animator* animator : Owner().GetComponentsInChildren<Animator>()) {
    if (!animator->IsEnabled()) continue;
    animator->SetEnabled(false);
    // Only animators switched off here are remembered, so one that was off before stays off after
    // ReenableAnimators.
    m_disabledAnimators.push_back(animator);
  }
  m_areAnimatorsDisabled = true;
}

void ScrollRectWatcher::ReenableAnimators() {
  Trace("ReenableAnimators");
  if (!m_areAnimatorsDisabled) return Log::Warning("Animators were not disabled.", this);
  for (const Ref<Animator>& animator : std::exchange(m_disabledAnimators, {}))
    if (animator) animator->SetEnabled(true);
  m_areAnimatorsDisabled = false;
}
