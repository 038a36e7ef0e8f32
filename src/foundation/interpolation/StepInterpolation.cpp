#include "foundation/interpolation/StepInterpolation.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(StepInterpolation)

std::vector<StepInterpolationSegment> StepInterpolation::BuildSegments() const {
  auto segments = BaseInterpolation::BuildSegments();
  // A step has the y of its start, so the last point needs one of its own.
  if (!segments.empty()) segments.push_back({{segments.back().end, segments.back().end}});
  return segments;
}
