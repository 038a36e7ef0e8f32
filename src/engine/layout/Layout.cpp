#include "engine/layout/Layout.h"

#include "engine/layout/LayoutGroup.h"
#include "engine/scene/World.h"

void Layout::MarkStale(SceneObject& object) {
  object.m_layoutStale = true;
  for (SceneObject* above = object.m_parent; above && !above->m_layoutStaleBelow; above = above->m_parent)
    above->m_layoutStaleBelow = true;
  s_stale = true;
}

/// Widths first, since the heights of texts depend on them. Along each axis, sizes come from the inside and
/// places from the outside. A layout that contradicts itself ends as well: nothing is done twice.
void Layout::SettleStale() {
  s_stale = false;
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    Measure(World::Root(), axis);
    Place(World::Root(), axis);
  }
}

template <class Visit>
void Layout::ForEachStaleChild(const SceneObject& object, Visit visit) {
  for (const auto& child : object.m_children)
    if (child->m_active && (child->m_layoutStale || child->m_layoutStaleBelow)) visit(*child);
}

void Layout::Measure(SceneObject& object, Axis axis) {
  ForEachStaleChild(object, [&](SceneObject& child) { Measure(child, axis); });
  if (auto* group = LayoutPart::Of<LayoutGroup>(object)) group->Measure(axis);
  if (const auto* fitter = LayoutPart::Of<SizeFitter>(object)) fitter->LayOut(axis);
}

void Layout::Place(SceneObject& object, Axis axis) {
  if (const auto* group = LayoutPart::Of<LayoutGroup>(object)) group->LayOut(axis);
  if (object.m_layoutStale)
    for (const auto& child : object.m_children) child->m_layoutStale |= child->placement.IsStretched();

  ForEachStaleChild(object, [&](SceneObject& child) { Place(child, axis); });
  if (axis == Axis::Vertical) object.m_layoutStale = object.m_layoutStaleBelow = false;
}
