#include "ui/widgets/InLandscape.h"

#include "engine/core/Describe.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(InLandscape)

void InLandscape::OnCreate() {
  if (ViewManager::GetCanvasTypeToLoad() != CanvasType::Landscape) return;
  if (anchor) Place().SetAnchors(*anchor, *anchor);
  if (size) Place().SetSizeDelta(*size);
  if (position) Place().SetAnchoredPosition(*position);
  if (scale) Place().SetScale(*scale);
}
