/*
 * Applies once, at creation, those layout overrides that have been given a value.
 */
#include "ui/widgets/InLandscape.h"

#include "engine/core/Describe.h"
#include "engine/layout/LayoutGroup.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(InLandscape)

void InLandscape::OnCreate() {
  if (ViewManager::GetCanvasTypeToLoad() != CanvasType::Landscape) return;
  // The object leaves its group before it is placed, since a group that still arranged it could
  // overwrite the position.
  if (leavesGroup) {
    auto* element = GetComponent<LayoutElement>();
    (element ? *element : Owner().AddComponent<LayoutElement>()).SetIgnored(true);
  }
  // Both anchors get the same point, so the object does not stretch with its parent.
  if (anchor) Place().SetAnchors(*anchor, *anchor);
  if (size) Place().SetSizeDelta(*size);
  if (position) Place().SetAnchoredPosition(*position);
  if (scale) Place().SetScale(*scale);
  if (active) Owner().SetActive(*active);
}
