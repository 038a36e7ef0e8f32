/*
 * Works out positions between rectangles that may have different parents, and scrolls a view to a
 * child. The scrolling functions share `DistanceToContent`, which measures in the view's own
 * space. `ScrollToChild` writes that distance straight into the content's position, while
 * `SnapToChildVertical` turns it into a share of the scrollable height and so stops at the ends.
 */
#include "foundation/scene/UIUtil.h"

#include "engine/core/Log.h"
#include "engine/layout/Layout.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/ScrollView.h"

namespace UIUtil {

void ClampToParentX(const SceneObject& parent, SceneObject& child) {
  // Both rectangles are relative to their own pivots, so adding the child's position compares
  // their edges. With a parent from -100 to 100 and a child from -30 to 30 at 90, the right edge
  // is at 120 and the child moves to 70.
  const Rect outer = parent.placement.GetRect(), inner = child.placement.GetRect();
  Vector2 position = child.placement.AnchoredPosition();
  if (position.x + inner.XMax() > outer.XMax())
    position.x = outer.XMax() - inner.XMax();
  else if (position.x + inner.XMin() < outer.XMin())
    position.x = outer.XMin() - inner.XMin();
  child.placement.SetAnchoredPosition(position);
}

Vector2 GetPositionRelative(const SceneObject& from, const SceneObject& to) {
  // Positions are those of pivots, and a rectangle's own space begins at its pivot: odd ones need no care.
  return to.placement.AnchoredPosition() + to.placement.ToLocal(from.placement.Position());
}

/// From the child's pivot to that of the content, in the view's own space.
static Vector2 DistanceToContent(const ScrollView& view, const SceneObject& child) {
  // Content and child move together, so for a child inside the content the result doesn't depend
  // on how far the view is scrolled.
  const Placement& place = view.Place();
  return place.ToLocal(view.Content()->placement.Position()) - place.ToLocal(child.placement.Position());
}

void ScrollToChild(const Ref<ScrollView>& scrollRect, const Ref<SceneObject>& childRectTransform,
                   bool forceUpdateCanvases) {
  if (!scrollRect) return Log::Warning("Cannot scroll to child; scroll rect is null.");
  if (!scrollRect->Content()) return Log::Warning("Cannot scroll to child; scroll rect content is null.");
  if (!childRectTransform) return Log::Warning("Cannot scroll to child; child rect transform is null.");
  if (!scrollRect->horizontal && !scrollRect->vertical)
    return Log::Warning("Cannot scroll to child; Horizontal or Vertical must be selected on scroll rect.",
                        scrollRect.get());
  if (forceUpdateCanvases) Layout::Settle();

  Placement& content = scrollRect->Content()->placement;
  const Vector2 target = DistanceToContent(*scrollRect, *childRectTransform);
  const Vector2 current = content.AnchoredPosition();
  // A child 300 below the content's pivot gives a `target.y` of 300: the content rises to 300
  // above its anchor and the child lands on it. An axis that doesn't scroll keeps its value.
  content.SetAnchoredPosition(
      {scrollRect->horizontal ? target.x : current.x, scrollRect->vertical ? target.y : current.y});
}

void SnapToChildVertical(const Ref<ScrollView>& scrollRect, const Ref<SceneObject>& childRectTransform,
                         bool forceUpdateCanvases, bool centerChild) {
  // Unlike `ScrollToChild`, this gives up without a warning.
  if (!scrollRect || !scrollRect->Content() || !childRectTransform || !scrollRect->vertical) return;
  if (forceUpdateCanvases) Layout::Settle();

  const float viewHeight = scrollRect->Viewport().placement.Size().y;
  const float scrollable = scrollRect->Content()->placement.Size().y - viewHeight;
  const float depth =
      DistanceToContent(*scrollRect, *childRectTransform).y - (centerChild ? viewHeight / 2 : 0);
  // 1 is the top and 0 the bottom. With content of 1000, a view of 400 and a child 300 down, 1 -
  // 300 / 600 gives 0.5; centred, the depth is 100 and the result about 0.83. Content that fits
  // stays at the top, which also avoids dividing by zero.
  const float position = scrollable > 0 ? std::clamp(1 - depth / scrollable, 0.f, 1.f) : 1;
  scrollRect->SetNormalisedPosition({scrollRect->NormalisedPosition().x, position});
}

}  // namespace UIUtil
