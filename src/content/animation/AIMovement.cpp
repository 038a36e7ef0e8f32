/*
 * Moves an object in two stages: a delayed routine stores the target and raises the moving flag,
 * then the frame hook steps the local position until it lands exactly on the target.
 */
#include "content/animation/AIMovement.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(AIMovement)

void AIMovement::MoveToPosition(Vector2 destination, float delay) {
  StopRoutines();
  // A walk already under way keeps its old target until the delay ends, since only the routine
  // changes the fields.
  StartRoutine(SetOutAfter(delay, destination));
}

Routine AIMovement::SetOutAfter(float delay, Vector2 destination) {
  co_await Seconds(delay);
  m_destination = destination;
  m_movement = true;
}

void AIMovement::OnFrame() {
  if (!m_movement) return;

  const Vector2 position = Place().LocalPosition();
  const float distance = (m_destination - position).Length();
  if (distance <= APPROXIMATION) {
    Place().SetLocalPosition(m_destination);
    m_destination = {};
    m_movement = false;
    return;
  }
  // With 140 units to go, a frame of 0.02 s covers 14, so the factor is 0.1; the cap of 1 prevents
  // overshooting.
  Place().SetLocalPosition(Lerp(position, m_destination, std::min(SPEED * Clock::Delta() / distance, 1.f)));
  m_moveDirection = m_destination.x > position.x ? Direction::Right : Direction::Left;
}
