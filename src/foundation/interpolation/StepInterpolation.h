#pragma once

#include "foundation/interpolation/BaseInterpolation.h"

struct StepInterpolationSegment : BaseInterpolationSegment {
  float Interpolate(float x) const { return start.y; }
};

/// A staircase, flat beyond its ends. An inner point's y holds from just after its x, the last point's from
/// its x on.
class StepInterpolation : public BaseInterpolation<StepInterpolationSegment> {
 protected:
  std::vector<StepInterpolationSegment> BuildSegments() const override;

  BOOST_DESCRIBE_CLASS(StepInterpolation, (BaseInterpolation), (), (), ())
};
