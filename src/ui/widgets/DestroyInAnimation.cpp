/*
 * Answers an animator state's enter and exit callbacks by destroying the animator's owner, each
 * behind its own flag.
 */
#include "ui/widgets/DestroyInAnimation.h"

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(DestroyInAnimation)

void DestroyInAnimation::OnEnter(Animator& animator) {
  if (destroyOnEnter) animator.Owner().Destroy();
}

void DestroyInAnimation::OnExit(Animator& animator) {
  if (destroyOnExit) animator.Owner().Destroy();
}
