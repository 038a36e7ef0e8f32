/*
 * Scales the heading to length one, so that each component is a cosine to hold against the
 * tolerance. At 0.85, (3, 4) becomes (0.6, 0.8) and has no direction.
 */
#include "ui/input/SwipeDirection.h"

SwipeDirection ClassifySwipe(Vector2 heading, float tolerance) {
  // A zero heading would divide by zero below.
  if (heading == Vector2()) return SwipeDirection::None;
  const Vector2 unit = heading / heading.Length();
  if (unit.y >= tolerance) return SwipeDirection::Up;
  if (-unit.y >= tolerance) return SwipeDirection::Down;
  if (unit.x >= tolerance) return SwipeDirection::Right;
  if (-unit.x >= tolerance) return SwipeDirection::Left;
  return SwipeDirection::None;
}
