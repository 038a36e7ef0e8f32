#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Ref.h"

class SceneObject;
class ScrollView;

/// Places and scrolls rectangles. Reading a place lays out what is stale, so `forceUpdateCanvases` changes
/// no result.
namespace UIUtil {

/// Moves the child sideways until it lies within the parent; one that is too wide keeps to the right edge.
void ClampToParentX(const SceneObject& parent, SceneObject& child);
/// The anchored position that would put `to` where `from` is.
Vector2 GetPositionRelative(const SceneObject& from, const SceneObject& to);

/// Moves the content, along the axes that scroll, until the child's pivot lies at the content's anchor.
void ScrollToChild(const Ref<ScrollView>& scrollRect, const Ref<SceneObject>& childRectTransform,
                   bool forceUpdateCanvases = false);
/// Brings the child's pivot to the top of the view, or to its middle, as far as the content reaches.
void SnapToChildVertical(const Ref<ScrollView>& scrollRect, const Ref<SceneObject>& childRectTransform,
                         bool forceUpdateCanvases = false, bool centerChild = false);

}  // namespace UIUtil
