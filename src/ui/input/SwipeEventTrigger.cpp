/*
 * Sets a flag on press, drops it when the pointer leaves, and on a release that finds it still set
 * measures the way between the two points. One shorter than the pointer's drag threshold is no
 * swipe; otherwise the touch is taken before the listeners hear of it.
 */
#include "ui/input/SwipeEventTrigger.h"

#include "engine/core/Describe.h"
#include "ui/input/InputManager.h"

REGISTER_TYPE(SwipeEventData)
REGISTER_TYPE(SwipeEventTrigger)

void SwipeEventTrigger::OnPress(const PointerEvent& event) {
  PressEventTrigger::OnPress(event);
  m_swiping = true;
}

void SwipeEventTrigger::OnRelease(const PointerEvent& event) {
  PressEventTrigger::OnRelease(event);
  // The flag is cleared before the listeners run, so one press gives at most one swipe.
  if (std::exchange(m_swiping, false)) CheckSwipe(event);
}

void SwipeEventTrigger::OnHoverExit(const PointerEvent& event) {
  PressEventTrigger::OnHoverExit(event);
  m_swiping = false;
}

void SwipeEventTrigger::CheckSwipe(const PointerEvent& event) {
  const Vector2 heading = event.position - event.pressPosition;
  const float distance = heading.Length();
  if (distance < Input::DragThreshold(event.pointer)) return;
  InputManager::instance().TakeTouch(event.pointer);
  onSwipe({event, heading, GetSwipeDirection(heading), distance});
}
