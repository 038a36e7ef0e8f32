#include <fmt/core.h>

#include "engine/system/FramePace.h"
#include "stage/Expect.h"

namespace {

/// Takes a picture at each refresh, as most displays do, or at any time.
struct Display {
  double refreshes;  // a second, as they really are
  bool holds = true;

  double Show(double time) const { return holds ? std::ceil(time * refreshes) / refreshes : time; }
};

/// Milliseconds that frames take in turn.
using Work = std::array<int, 5>;
constexpr Work LIGHT{1, 3, 5, 2, 4}, HEAVY{9, 12, 14, 10, 13};

/// The times at which pictures appear.
std::vector<double> Play(const Display& display, int framesPerSecond, const Work& work = LIGHT) {
  FramePace pace;
  std::vector<double> shown;
  double now = 100;
  for (int frame = 0; frame < 5000; ++frame) {
    now = display.Show(now + 0.001 * work[frame % work.size()]);
    shown.push_back(now);
    now = std::max(now, pace.Next(now, framesPerSecond, int(std::lround(display.refreshes))));
  }
  return shown;
}

}  // namespace

TEST(FramePace, EveryPictureStandsEquallyLong) {
  const struct {
    int framesPerSecond;
    double refreshesPerSecond;
    int refreshesPerPicture;
  } CASES[] = {{45, 59.95, 1}, {45, 60.05, 1}, {30, 59.95, 2}, {30, 60.05, 2}, {15, 60.05, 4},
               {45, 90, 2},    {45, 120, 3},   {30, 144.1, 5}, {240, 60, 1}};
  for (const auto& [wanted, refreshes, expected] : CASES) {
    for (const Work& work : {LIGHT, HEAVY}) {
      if (0.001 * std::ranges::max(work) > 1 / refreshes) continue;  // no pace makes up for that
      const std::vector<double> shown = Play({refreshes}, wanted, work);
      int uneven = 0;
      for (size_t i = 10; i < shown.size(); ++i)
        uneven += std::lround((shown[i] - shown[i - 1]) * refreshes) != expected;
      EXPECT_EQ(uneven, 0) << wanted << " frames on " << refreshes << ", of " << work[0] << " ms and so on";
    }
  }
}

TEST(FramePace, ADisplayThatHoldsNobodyBackIsNotFloodedWithPictures) {
  for (const auto& [wanted, refreshes, expected] : {std::tuple{45, 60, 60}, {30, 60, 30}, {240, 60, 60}}) {
    const std::vector<double> shown = Play({double(refreshes), /*holds=*/false}, wanted);
    EXPECT_NEAR(double(shown.size()) / (shown.back() - shown.front()), expected, 1) << wanted;
  }
}
