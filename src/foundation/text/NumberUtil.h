#pragma once

#include <algorithm>

namespace Quorvane::NumberUtil {

/// What part of y the value x is, from 0 to 1; 0 when y is 0.
inline float Normalize(float x, float y) {
  return y == 0 ? 0 : std::clamp(x / y, 0.f, 1.f);
}

}  // namespace Quorvane::NumberUtil
