#pragma once

#include "engine/core/Geometry.h"

enum class SwipeDirection { None, Down, Left, Right, Up };

/// The side to which a heading points, if the cosine of its angle to that axis is at least the tolerance.
SwipeDirection ClassifySwipe(Vector2 heading, float tolerance);
