/*
 * Hands presses and hovers on the disc over to the tile given by Populate; until there is one,
 * they are dropped.
 */
#include "plate/plate/PlateTileHitBox.h"

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "plate/plate/PlateTile.h"

REGISTER_TYPE(PlateTileHitBox)

void PlateTileHitBox::Populate(PlateTile& tile) {
  m_tile = tile;
}

void PlateTileHitBox::SetWidth(float width) {
  Place().SetSizeDelta({width, width});
}

// The rim belongs to the disc: a width of 80 hits up to 40 from the local origin.
bool PlateTileHitBox::IsHit(Vector2 world) const {
  return Place().ToLocal(world).Length() <= Place().Size().x / 2;
}

void PlateTileHitBox::OnPress(const PointerEvent& event) {
  if (m_tile) m_tile->OnTileClicked(event);
}

void PlateTileHitBox::OnHoverEnter(const PointerEvent& event) {
  if (m_tile) m_tile->OnTileMouseOver(event);
}
