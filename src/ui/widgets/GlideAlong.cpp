/*
 * Compares the parent row's position with that of the previous late frame and turns a jump into an
 * offset that a tween takes back to 0.
 */
#include "ui/widgets/GlideAlong.h"

#include <utility>

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(GlideAlong)

void GlideAlong::OnLateFrame() {
  const Vector2 now = Owner().Parent()->placement.LocalPosition();
  const std::optional<Vector2> before = std::exchange(m_rowPosition, now);
  if (!before || *before == now) return;

  m_glide.Cancel();
  // A row that went from y 100 to y 40 gives its body +60, so the body first stays where it was.
  Place().SetAnchoredPosition(Place().AnchoredPosition() + *before - now);
  m_glide = Tween::Move(Owner(), {}, duration).SetEase(Ease::QuadInOut).SetDelay(delay);
}

void GlideAlong::OnDeactivated() {
  m_glide.Finish();
  // With no earlier position, the first frame after reactivation only records one and starts no
  // glide.
  m_rowPosition.reset();
}
