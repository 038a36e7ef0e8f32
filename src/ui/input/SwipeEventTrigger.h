#pragma once

#include "ui/input/PressEventTrigger.h"
#include "ui/input/SwipeDirection.h"

struct SwipeEventData {
  PointerEvent pointerEventData;  ///< the release
  Vector2 heading;                ///< from the press to there
  SwipeDirection direction = SwipeDirection::None;
  float distance = 0;

  BOOST_DESCRIBE_CLASS(SwipeEventData, (), (), (), ())
};

/// Tells of a swipe that begins and ends on its object without leaving it, and keeps it from turning the
/// page. Where the object, or one above it, can be dragged, the swipe ends as soon as the drag begins.
class SwipeEventTrigger : public PressEventTrigger {
 public:
  WidgetEvent<const SwipeEventData&> onSwipe;  ///< also for one that has no clear direction
  float swipeTolerance = 0.85f;

  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  void OnHoverExit(const PointerEvent& event) override;

  SwipeDirection GetSwipeDirection(Vector2 heading) const { return ClassifySwipe(heading, swipeTolerance); }

  BOOST_DESCRIBE_CLASS(SwipeEventTrigger, (PressEventTrigger), (onSwipe, swipeTolerance), (), ())

 private:
  void CheckSwipe(const PointerEvent& event);

  bool m_swiping = false;
};
