#pragma once

#include "engine/core/Geometry.h"

class SceneObject;

/// Keeps rectangles that depend on each other up to date: groups place their children, fitters size
/// themselves. Setting a value only marks; reading a rectangle settles all that is stale, in one go. What is
/// inactive waits until it is active.
class Layout {
 public:
  /// The object's size, activity, place among its siblings or content has changed: what lays it out is stale.
  static void MarkStale(SceneObject& object);
  static void Settle() {
    if (s_stale) SettleStale();
  }

 private:
  static void SettleStale();
  template <class Visit>
  static void ForEachStaleChild(const SceneObject& object, Visit visit);
  static void Measure(SceneObject& object, Axis axis);
  static void Place(SceneObject& object, Axis axis);

  static inline bool s_stale = false;
};
