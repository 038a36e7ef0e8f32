/*
 * Both hooks share one helper that searches for the images anew, so those added during the state
 * are reset as well.
 */
#include "content/animation/AnimatorSpriteColorChange.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(AnimatorSpriteColorChange)

static void Tint(const Animator& animator, const Color& color) {
  for (Image* image : animator.Owner().GetComponentsInChildren<Image>()) image->SetColor(color);
}

void AnimatorSpriteColorChange::OnEnter(Animator& animator) {
  Tint(animator, onEnterColor);
}

void AnimatorSpriteColorChange::OnExit(Animator& animator) {
  // Earlier colours are not remembered: an image that was red before the state is white after it.
  Tint(animator, {1, 1, 1, 1});
}
