/*
 * Runs a looping scale tween from activation to deactivation, then puts back the scale that was
 * read once at creation. The tween's callback writes nothing while the component is disabled.
 */
#include "ui/widgets/BounceAnimation.h"

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(BounceAnimation)

void BounceAnimation::OnCreate() {
  m_originalScale = Place().Scale();
}

void BounceAnimation::OnActivated() {
  m_bounce = Tween::Value(Owner(), startScale, endScale, time, [this](float scale) {
    if (IsEnabled()) Place().SetScale(scale);
  });
  m_bounce.SetEase(Ease::BackOut).Loop(intervals, /*thereAndBack=*/true);
}

void BounceAnimation::OnDeactivated() {
  m_bounce.Cancel();
  Place().SetScale(m_originalScale);
}
