#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Ref.h"

class Component;
class SceneObject;

/// Moves the parts of a view out of a banner ad's way, each once, and back to where they were.
class BannerRoom {
 public:
  /// Not in a ScreenPanel that leaves a strip for the banner: all that it holds keeps clear by itself.
  static bool IsNeededBy(const Component& view);

  void Lift(const Ref<SceneObject>& part, float distance);        ///< negative distances lower it
  void LiftBottom(const Ref<SceneObject>& part, float distance);  ///< only its lower edge
  void SetTop(const Ref<SceneObject>& part, float offset);        ///< only its upper edge, to that offset
  void TakeBack();

 private:
  struct Part {
    Ref<SceneObject> object;
    Vector2 offsetMin, offsetMax;  // before it was moved
  };

  void Move(const Ref<SceneObject>& object, float bottom, float top);

  std::vector<Part> m_parts;
};
