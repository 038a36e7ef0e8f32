/*
 * Deactivates the animator's owner on entering or leaving a state, as the two flags choose;
 * nothing here activates it again.
 */
#include "ui/widgets/DisableInAnimation.h"

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(DisableInAnimation)

void DisableInAnimation::OnEnter(Animator& animator) {
  if (disableOnEnter) animator.Owner().SetActive(false);
}

void DisableInAnimation::OnExit(Animator& animator) {
  if (disableOnExit) animator.Owner().SetActive(false);
}
