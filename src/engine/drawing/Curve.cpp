#include "engine/drawing/Curve.h"

namespace {

/// Where a curve from `b` to `c` is at t, 0 to 1, when it comes from `a` and goes on to `d`. The square roots
/// of the distances keep it from making loops where near points follow far ones.
Vector2 OnCurve(Vector2 a, Vector2 b, Vector2 c, Vector2 d, float t) {
  const float before = std::sqrt((b - a).Length()), here = std::sqrt((c - b).Length()),
              after = std::sqrt((d - c).Length());
  const Vector2 leaves = (c - b) + ((b - a) / before - (c - a) / (before + here)) * here;
  const Vector2 arrives = (c - b) + ((d - c) / after - (d - b) / (here + after)) * here;
  const float t2 = t * t, t3 = t2 * t;
  return b * (2 * t3 - 3 * t2 + 1) + leaves * (t3 - 2 * t2 + t) + c * (3 * t2 - 2 * t3) + arrives * (t3 - t2);
}

}  // namespace

std::vector<Vector2> CurveThrough(const std::vector<Vector2>& points, int pieces) {
  if (points.size() < 3) return points;
  float length = 0;
  for (size_t i = 1; i < points.size(); ++i) length += (points[i] - points[i - 1]).Length();

  std::vector<Vector2> curve{points[0]};
  float done = 0;
  for (size_t i = 1; i < points.size(); ++i) {
    const Vector2 from = points[i - 1], to = points[i];
    // Beyond the ends it goes on as it came.
    const Vector2 before = i > 1 ? points[i - 2] : from * 2 - to,
                  after = i + 1 < points.size() ? points[i + 1] : to * 2 - from;
    done += (to - from).Length();
    const int share = std::max(int(std::lround(pieces * done / length)) - int(curve.size() - 1), 1);
    for (int piece = 1; piece < share; ++piece)
      curve.push_back(OnCurve(before, from, to, after, float(piece) / float(share)));
    curve.push_back(to);
  }
  return curve;
}
