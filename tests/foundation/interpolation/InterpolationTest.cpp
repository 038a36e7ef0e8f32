/*
 * Checks the values that linear and step curves give inside, at and beyond their points, and what
 * they log when the points are unusable. ExpectValues moves the points into a curve and compares
 * its answers at the chosen x, so most cases read as points in, values out. The last test reads
 * curves from JSON.
 */
#include "engine/core/Json.h"
#include "foundation/interpolation/LinearInterpolation.h"
#include "foundation/interpolation/StepInterpolation.h"
#include "stage/Expect.h"

namespace {

using Points = std::vector<Vector2>;

// One curve answers the whole list of values, so a warning tied to its points can be counted once
// however many values are asked for.
template <class Curve>
void ExpectValues(Points points, const Points& values) {
  Curve curve;
  curve.points = std::move(points);
  for (const auto [x, y] : values) EXPECT_FLOAT_EQ(curve.Interpolate(x), y) << "at " << x;
}

}  // namespace

TEST(LinearInterpolation, GoesOnBeyondItsEnds) {
  // The end segments are prolonged: slope 10 gives -50 at -5, and slope 1 gives 110 + 20 = 130 at
  // 40.
  ExpectValues<LinearInterpolation>({{0, 0}, {10, 100}, {20, 110}},
                                    {{-5, -50}, {5, 50}, {10, 100}, {15, 105}, {40, 130}});
}

TEST(LinearInterpolation, IsFlatBeyondAJumpAtAnEnd) {
  // Two points at the same x have no slope to prolong. The later of them holds at that x and
  // beyond, here 2 on the left and 9 on the right.
  ExpectValues<LinearInterpolation>({{0, 1}, {0, 2}, {10, 4}, {10, 9}},
                                    {{-1, 2}, {0, 2}, {5, 3}, {10, 9}, {99, 9}});
}

TEST(StepInterpolation, RisesJustAfterAnInnerPoint) {
  // At the inner point 5 the earlier value 1 still holds, while the last point already gives its
  // own 3.
  ExpectValues<StepInterpolation>({{0, 1}, {5, 2}, {10, 3}},
                                  {{-1, 1}, {3, 1}, {5, 1}, {7, 2}, {10, 3}, {15, 3}});
  ExpectValues<StepInterpolation>({{0, 1}, {5, 1}, {5, 2}, {10, 2}}, {{5, 1}, {5.01f, 2}});
}

TEST(Interpolation, EndsWhereItsPointsTurnBack) {
  // The third point goes back from 10 to 8, so the curve ends with the second; its slope of 0.5
  // gives 10 at 20.
  ExpectValues<LinearInterpolation>({{0, 0}, {10, 5}, {8, 9}}, {{20, 10}, {4, 2}});
  EXPECT_EQ(CountLogged("warning: Invalid points defined; consecutive x values of points must increase"), 1);
}

TEST(Interpolation, IsInfiniteWithTooFewPoints) {
  ExpectValues<StepInterpolation>({{0, 1}}, {{0, INFINITY}, {2.5f, INFINITY}});
  // The lack of segments is logged once, the failed search once for each value.
  EXPECT_THAT(LoggedLines(),
              testing::ElementsAre("warning: Cannot get segments; points must contain at least 2 values.",
                                   "warning: Cannot get segment; segment not found for 0",
                                   "warning: Cannot get segment; segment not found for 2.5"));
}

TEST(Interpolation, IsReadByItsClassName) {
  for (const auto& [name, y] : {std::pair{"LinearInterpolation", 2}, {"StepInterpolation", 1}}) {
    // The first point leaves out its x, which then reads as 0. Halfway to 4 the line gives 2 and
    // the step still 1.
    const auto curve = ReadJson<IInterpolation>(std::string(R"({ "$type": ")") + name +
                                                R"(", "points": [{ "y": 1 }, { "x": 4, "y": 3 }] })");
    EXPECT_EQ(curve->Interpolate(2), y) << name;
  }
}
