#include "foundation/interpolation/LinearInterpolation.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(LinearInterpolation)

float LinearInterpolationSegment::Interpolate(float x) const {
  if (start.x == end.x) return end.y;  // a jump has no slope to follow
  return start.y + (end.y - start.y) * (x - start.x) / (end.x - start.x);
}
