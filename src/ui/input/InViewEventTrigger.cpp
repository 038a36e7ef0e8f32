/*
 * Tests in every frame whether the object's centre, halfway between two opposite corners, is on
 * the screen.
 */
#include "ui/input/InViewEventTrigger.h"

#include "engine/core/Describe.h"
#include "engine/scene/World.h"

REGISTER_TYPE(InViewEventTrigger)

void InViewEventTrigger::OnFrame() {
  const auto [corner] = Place().WorldCorners();
  const Vector2 screen = World::ScreenSize();
  SetInView(Rect{0, 0, screen.x, screen.y}.Contains((corner[0] + corner[2]) * 0.5f));
}

void InViewEventTrigger::SetInView(bool isInView) {
  // Stores the new state before calling out, so each change is reported once.
  if (std::exchange(m_isInView, isInView) != isInView) (isInView ? onEnter : onLeave)();
}
