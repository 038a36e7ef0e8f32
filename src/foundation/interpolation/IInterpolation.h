#pragma once

#include "engine/core/Type.h"

/// A tuning value that changes with a level or a count, configured as a curve through a few points:
///
///   { "$type": "LinearInterpolation", "points": [{ "x": 1, "y": 3 }, { "x": 50, "y": 7 }] }
class IInterpolation {
 public:
  virtual ~IInterpolation() = default;
  /// Infinity where the curve has too few points: make an int of it with ToInt, never with a cast.
  virtual float Interpolate(float x) const = 0;

  BOOST_DESCRIBE_CLASS(IInterpolation, (), (), (), ())
};
