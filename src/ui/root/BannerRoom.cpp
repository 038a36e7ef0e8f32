/*
 * Shifts the edges of placed objects and remembers where they were, so that TakeBack can restore
 * them exactly. Lift, LiftBottom and SetTop all come down to Move and differ in how far each edge
 * travels.
 */
#include "ui/root/BannerRoom.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "ui/root/ScreenPanel.h"

bool BannerRoom::IsNeededBy(const Component& view) {
  const auto* screens = view.GetComponentInAncestors<ScreenPanel>();
  return !screens || !screens->bannerAdContainer;
}

void BannerRoom::Lift(const Ref<SceneObject>& part, float distance) {
  Move(part, distance, distance);
}

void BannerRoom::LiftBottom(const Ref<SceneObject>& part, float distance) {
  Move(part, distance, 0);
}

void BannerRoom::SetTop(const Ref<SceneObject>& part, float offset) {
  // Move wants a distance, so the present offset is subtracted: from -20 to -120 makes -100.
  if (part) Move(part, 0, offset - part->placement.OffsetMax().y);
}

void BannerRoom::Move(const Ref<SceneObject>& object, float bottom, float top) {
  // A second move would store the shifted offsets as the original ones.
  if (!object || std::ranges::find(m_parts, object, &Part::object) != m_parts.end()) return;
  Placement& place = object->placement;
  const Vector2 offsetMin = place.OffsetMin(), offsetMax = place.OffsetMax();
  m_parts.push_back({object, offsetMin, offsetMax});
  place.SetOffsetMin(offsetMin + Vector2{0, bottom});
  place.SetOffsetMax(offsetMax + Vector2{0, top});
}

void BannerRoom::TakeBack() {
  // Leaves the list empty, so that the same parts can be moved again for the next banner.
  for (const Part& part : std::exchange(m_parts, {})) {
    if (!part.object) continue;
    part.object->placement.SetOffsetMin(part.offsetMin);
    part.object->placement.SetOffsetMax(part.offsetMax);
  }
}
