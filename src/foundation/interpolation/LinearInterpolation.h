#pragma once

#include "foundation/interpolation/BaseInterpolation.h"

struct LinearInterpolationSegment : BaseInterpolationSegment {
  float Interpolate(float x) const;
};

/// Straight lines from point to point; the first and the last go on beyond the ends.
class LinearInterpolation : public BaseInterpolation<LinearInterpolationSegment> {
  BOOST_DESCRIBE_CLASS(LinearInterpolation, (BaseInterpolation), (), (), ())
};
