/*
 * Counts the grid's active children in each late frame and moves the filler into the grid or back
 * to the owner, as last child.
 */
#include "ui/widgets/FillsOddRow.h"

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(FillsOddRow)

void FillsOddRow::OnLateFrame() {
  if (!grid || !filler || ViewManager::GetCanvasTypeToLoad() != CanvasType::Landscape) return;

  int cards = 0;
  for (int i = 0; i < grid->ChildCount(); ++i) {
    const SceneObject& child = grid->Child(i);
    // The filler must not count itself, or its arrival would turn 3 cards into 4 and send it out
    // again.
    if (&child != filler.get() && child.IsActive()) ++cards;
  }
  SceneObject& place = cards % 2 == 1 ? *grid : Owner();
  if (filler->Parent() != &place) filler->SetParent(&place);
  const int last = place.ChildCount() - 1;
  if (filler->SiblingIndex() != last) filler->SetSiblingIndex(last);  // a card may have come since
}
