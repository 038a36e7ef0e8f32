#pragma once

#include <string>
#include <vector>

#include "engine/core/Geometry.h"

class Control;
class SceneObject;

/// A control that a finger can reach right now.
struct Touchable {
  SceneObject* object;  ///< good until the next frame
  Vector2 point;
};

std::vector<Touchable> FindTouchables();
const Control* ControlAround(const SceneObject& part);  ///< the nearest one; may be null
Vector2 MiddleOf(const SceneObject& object);            ///< on the screen
std::string DescribeTouchables();                       ///< for messages
