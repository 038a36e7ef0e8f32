/*
 * Scales an object up until it covers its parent's rectangle, then clamps its position so that no
 * edge comes inside.
 */
#include "engine/layout/CoverFitter.h"

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(CoverFitter)

void CoverFitter::Cover() {
  const Rect own = Place().GetRect();
  if (!Owner().Parent() || own.width <= 0 || own.height <= 0) return;
  const Rect room = Owner().Parent()->placement.GetRect();
  const float scale = std::max({1.f, room.width / own.width, room.height / own.height});

  // With the room from -50 to 50 and the picture from 0 to 200, x may lie between -150 and -50;
  // the middle, 0, becomes -50.
  const Vector2 lowest = Vector2{room.XMax(), room.YMax()} - Vector2{own.XMax(), own.YMax()} * scale;
  const Vector2 highest = Vector2{room.XMin(), room.YMin()} - Vector2{own.XMin(), own.YMin()} * scale;
  Place().SetScale(scale);
  Place().SetLocalPosition({std::min(std::max(room.Center().x, lowest.x), highest.x),
                            std::min(std::max(room.Center().y, lowest.y), highest.y)});
}
