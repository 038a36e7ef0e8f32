/*
 * Scales an object up and back in a tween of two equal halves, then sets the exact resting scale.
 */
#include "ui/widgets/Pulse.h"

#include "engine/scene/SceneObject.h"

Pulse::Pulse(SceneObject& object) : m_object(object), m_restingScale(object.placement.Scale()) {}

void Pulse::Start(float topScale, float seconds, Ease ease) {
  if (!m_object) return;
  // Ends an earlier pulse first, so that two tweens never work on the scale at once.
  Cancel();
  m_tween = Tween::Scale(*m_object, {topScale, topScale}, seconds / 2);
  m_tween.SetEase(ease).Loop(1, /*thereAndBack=*/true);
  // The handler holds copies instead of this, so it does not depend on where the Pulse itself
  // lives.
  m_tween.OnComplete([object = m_object, scale = m_restingScale] { object->placement.SetScale(scale); });
}

void Pulse::Cancel() {
  m_tween.Finish();
}
