#pragma once

#include <vector>

#include "engine/scene/Component.h"

/// Rearranges a level's upright template for the landscape canvas, so that no mode needs a second one: the
/// board gets the left side, and all else stands in a smaller copy of the upright screen on the right.
class WideLevelLayout : public Component {
 public:
  float scale = 0.85f;
  Ref<SceneObject> board;
  /// Each either fills the screen, or is anchored to the middle of its upper or lower edge.
  std::vector<Ref<SceneObject>> columnParts;
  std::vector<Ref<SceneObject>> shrunkParts;  ///< these only get smaller, where they are

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(WideLevelLayout, (Component), (scale, board, columnParts, shrunkParts), (), ())

 private:
  void PutInColumn(Placement& part) const;
};
