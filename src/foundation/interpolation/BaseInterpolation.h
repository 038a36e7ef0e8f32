#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Log.h"
#include "foundation/interpolation/IInterpolation.h"
#include "foundation/text/Numbers.h"

/// The piece of a curve from one point to the next. Each kind adds its `float Interpolate(float x) const`.
struct BaseInterpolationSegment {
  Vector2 start, end;

  bool Contains(float x) const { return start.x <= x && x <= end.x; }
};

/// A curve made of segments of class T. They are built at its first use; later changes to the points are not
/// seen.
template <class T>
class BaseInterpolation : public IInterpolation {
 public:
  std::vector<Vector2> points;  ///< x never decreases; two with the same x make a jump

  float Interpolate(float x) const override {
    const T* segment = GetSegment(x);
    return segment ? segment->Interpolate(x) : std::numeric_limits<float>::infinity();
  }

  const std::vector<T>& GetSegments() const {
    if (!m_segments) m_segments = BuildSegments();
    return *m_segments;
  }

  /// Beyond the ends, the first or the last. At an inner point, the one that ends there.
  const T* GetSegment(float x) const {
    const std::vector<T>& segments = GetSegments();
    if (segments.empty()) {
      Log::Warning("Cannot get segment; segment not found for " + PlainText(x));
      return nullptr;
    }
    if (x <= segments.front().start.x) return &segments.front();
    if (x >= segments.back().end.x) return &segments.back();
    for (const T& segment : segments)
      if (segment.Contains(x)) return &segment;
    return nullptr;
  }

  BOOST_DESCRIBE_CLASS(BaseInterpolation, (IInterpolation), (points), (), ())

 protected:
  virtual std::vector<T> BuildSegments() const {
    if (points.size() < 2) Log::Warning("Cannot get segments; points must contain at least 2 values.");
    std::vector<T> segments;
    for (size_t i = 1; i < points.size(); ++i) {
      if (points[i].x < points[i - 1].x) {
        Log::Warning("Invalid points defined; consecutive x values of points must increase or be equal.");
        break;
      }
      segments.push_back({{points[i - 1], points[i]}});
    }
    return segments;
  }

 private:
  mutable std::optional<std::vector<T>> m_segments;
};
