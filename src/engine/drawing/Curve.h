#pragma once

#include <vector>

#include "engine/core/Geometry.h"

/// A smooth curve through all points in about this many straight pieces, the more the longer the way between
/// two points. Every point is the end of a piece.
std::vector<Vector2> CurveThrough(const std::vector<Vector2>& points, int pieces);
