/*
 * Restarts an alpha tween from 0 to 1 at each activation, after cancelling one that may still be
 * under way.
 */
#include "ui/widgets/FadeIn.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(FadeIn)

void FadeIn::OnActivated() {
  Group* group = GetComponent<Group>();
  if (!group) return;
  m_fade.Cancel();
  group->alpha = 0;
  m_fade = Tween::Alpha(*group, 1, seconds);
}
