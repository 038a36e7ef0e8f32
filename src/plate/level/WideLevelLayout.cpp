/*
 * On the landscape canvas, gives the board the left side and moves the column parts into a scaled
 * column at the right edge. On other canvases the template stays untouched.
 */
#include "plate/level/WideLevelLayout.h"

#include "engine/core/Describe.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(WideLevelLayout)

static constexpr float UPRIGHT_WIDTH = 1080;
static constexpr float BOARD_MARGIN = 60;
static constexpr float MENU_MARGIN = 200;  // the menu keeps the upper left corner

void WideLevelLayout::OnCreate() {
  if (ViewManager::GetCanvasTypeToLoad() != CanvasType::Landscape) return;

  // The column takes 1080 * 0.85 = 918 units at the default scale.
  if (board) board->placement.Stretch({BOARD_MARGIN, BOARD_MARGIN, UPRIGHT_WIDTH * scale, MENU_MARGIN});
  for (const Ref<SceneObject>& part : columnParts) PutInColumn(part->placement);
  for (const Ref<SceneObject>& part : shrunkParts) part->placement.SetScale(scale);
}

void WideLevelLayout::PutInColumn(Placement& part) const {
  const Vector2 fromMiddle = part.AnchoredPosition();
  if (part.IsStretched()) {
    // Height 1 / 0.85 of the parent, scaled by 0.85, fills it exactly.
    part.SetAnchors({1, 0}, {1, 1 / scale});
    part.SetPivot({0.5f, 0});
    part.SetSizeDelta({UPRIGHT_WIDTH, 0});
  } else {
    const Vector2 rightEdge{1, part.AnchorMin().y};
    part.SetAnchors(rightEdge, rightEdge);
  }
  // A centred part (x = 0) lands at -540 * 0.85 = -459, the column's middle.
  part.SetAnchoredPosition((fromMiddle - Vector2{UPRIGHT_WIDTH / 2, 0}) * scale);
  part.SetScale(scale);
}
