#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

class Animator;

/// Walks its object to a local position at a steady pace.
class AIMovement : public Component {
 public:
  enum class Direction { Left, Right, KeepMovement, Stop, Idle };

  static constexpr float SPEED = 700;           // units in a second of game time
  static constexpr float APPROXIMATION = 0.1f;  // nearer than this counts as there

  /// Sets out after `delay` seconds of game time; a walk that has not begun yet is called off.
  void MoveToPosition(Vector2 destination, float delay);
  void ResetDirection() { m_moveDirection = Direction::Stop; }

  Vector2 destination() const { return m_destination; }  ///< (0, 0) once it has arrived
  bool movement() const { return m_movement; }
  Direction moveDirection() const { return m_moveDirection; }

  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(AIMovement, (Component), (), (), (m_spriteAnimator, m_spriteTransform))

 private:
  Routine SetOutAfter(float delay, Vector2 destination);

  Ref<Animator> m_spriteAnimator;
  Ref<SceneObject> m_spriteTransform;
  Vector2 m_destination;
  bool m_movement = false;
  Direction m_moveDirection = Direction::Stop;
};
