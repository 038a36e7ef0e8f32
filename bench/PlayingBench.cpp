#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>

#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/drawing/Texture.h"
#include "ui/home/Home.h"
#include "ui/root/LoadingPanel.h"
#include "ui/root/ViewManager.h"

namespace {

/// Draws each frame but for the driver's part, and times it from the end of the one before.
class FrameWatch : public Component {
 public:
  double longestMilliseconds = 0;

  Routine Watch() {
    for (auto last = std::chrono::steady_clock::now();;) {
      co_await EndOfFrame();
      Drawing::Rehearse();
      const auto now = std::chrono::steady_clock::now();
      longestMilliseconds =
          std::max(longestMilliseconds,
                   std::chrono::duration<double, std::milli>(now - std::exchange(last, now)).count());
    }
  }

  BOOST_DESCRIBE_CLASS(FrameWatch, (Component), (), (), ())
};

void Win(Stage& stage) {
  Crossword::Solve(stage);
  stage.Wait(4);
}

/// Of two levels: the first meets its pictures for the first time.
void LongestFrame(benchmark::State& state) {
  Stage stage;
  Home::Start(stage);
  Progress::GoToLevel(130);
  auto& watch = SceneObject::Create("FrameWatch").AddComponent<FrameWatch>();
  watch.StartRoutine(watch.Watch());
  for (auto _ : state)
    for (const char* level : {"first ms", "second ms"}) {
      ViewManager::instance().CloseAllDialogs(false);
      Home::Load(stage);
      Crossword::Play(stage);
      stage.Wait(1);
      watch.longestMilliseconds = 0;
      Win(stage);
      state.counters[level] = watch.longestMilliseconds;
    }
}
BENCHMARK(LongestFrame)
    ->Name("the longest frame while a level is played and won (4 ms)")
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

double MegabytesInUse() {
  const auto heap = mallinfo2();
  return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

/// With the software driver's textures, which a phone keeps elsewhere.
void Memory(benchmark::State& state) {
  Stage stage({.screenSize = {540, 960}});
  stage.Launch().WaitFor<LoadingPanel>();
  Drawing::TakePicture();
  Home::SkipOpening(stage.WaitUntilReady());
  const auto play = [&](int levels) {
    for (int level = 0; level < levels; ++level) {
      Crossword::Play(stage);
      Drawing::TakePicture();
      Win(stage);
      Drawing::TakePicture();
      ViewManager::instance().CloseAllDialogs(false);
      Home::Load(stage);
      stage.Wait(1);
      Drawing::TakePicture();
    }
    return MegabytesInUse();
  };
  for (auto _ : state) {
    const double early = state.counters["MB"] = play(10);
    state.counters["growth"] = play(200) - early;
  }
}
BENCHMARK(Memory)
    ->Name("memory after 10 levels, and its growth over 200 more (250 MB, 10 MB)")
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

}  // namespace

REGISTER_TYPE(FrameWatch)
