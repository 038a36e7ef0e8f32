#pragma once

class SceneObject;

/// Keeps rectangles that depend on each other up to date: groups place their children, fitters size themselves.
/// Setting a value only marks; reading a rectangle settles all that is stale.
namespace Layout {

/// The object's size, activity or place among its siblings has changed: what lays it out is stale.
void MarkStale(SceneObject& object);
void Settle();

}  // namespace Layout
