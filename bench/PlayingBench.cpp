#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>
#include <thread>

#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/level/Progress.h"
#include "crossword/map/MapDialog.h"
#include "crossword/screen/Crossword.h"
#include "engine/core/Background.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Graphic.h"
#include "engine/drawing/Texture.h"
#include "plate/level/LevelCompleteDialogCore.h"
#include "stage/FrameWatch.h"
#include "stage/Script.h"
#include "ui/dialogs/BaseDialog.h"
#include "ui/home/BaseHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/root/LoadingPanel.h"
#include "ui/root/ViewManager.h"

namespace {

/// Draws each frame but for the driver's part, and times it from the end of the one before. It keeps the
/// display's pace, so that the workers have as much time as in the game.
class FrameTimer {
 public:
  double longestMilliseconds = 0;

 private:
  using Clock = std::chrono::steady_clock;

  void EndFrame() {
    Drawing::Rehearse();
    const std::chrono::duration<double, std::milli> taken = Clock::now() - m_begin;
    longestMilliseconds = std::max(longestMilliseconds, taken.count());
    std::this_thread::sleep_until(m_begin + std::chrono::microseconds(16'667));
    m_begin = Clock::now();
  }

  Clock::time_point m_begin = Clock::now();
  FrameWatch m_watch{[this] { EndFrame(); }};
};

/// Draws each frame with all that the driver does for it, and keeps what the main thread spends on each: the
/// driver's own threads draw in software here, which no phone has to.
class WholeFrames {
 public:
  double TakeLongest() {
    const double longest = std::ranges::max(m_seconds);
    m_seconds.clear();
    return longest;
  }
  double TakeMedian() {
    std::ranges::sort(m_seconds);
    const double median = m_seconds[m_seconds.size() / 2];
    m_seconds.clear();
    return median;
  }

 private:
  static double SecondsSpent() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + 1e-9 * double(time.tv_nsec);
  }

  void EndFrame() {
    Drawing::TakePicture();
    Atlas::HandOver();
    m_seconds.push_back(SecondsSpent() - m_begin);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));  // for the workers
    m_begin = SecondsSpent();
  }

  std::vector<double> m_seconds;
  double m_begin = SecondsSpent();
  FrameWatch m_watch{[this] { EndFrame(); }};
};

void StartAtHome(Stage& stage) {
  Background::GoWithoutWorkers(false);
  Home::Start(stage);
  Progress::GoToLevel(130);
}

void Win(Stage& stage) {
  Crossword::Solve(stage);
  stage.Wait(4);
}

/// Of two levels: the first meets its pictures for the first time.
void LongestFrame(benchmark::State& state) {
  Stage stage;
  FrameTimer timer;
  StartAtHome(stage);
  for (auto _ : state)
    for (const char* level : {"first ms", "second ms"}) {
      ViewManager::instance().CloseAllDialogs(false);
      Home::Load(stage);
      Crossword::Play(stage);
      stage.Wait(1);
      timer.longestMilliseconds = 0;
      Win(stage);
      state.counters[level] = timer.longestMilliseconds;
    }
}
BENCHMARK(LongestFrame)
    ->Name("the longest frame while a level is played and won (4 ms)")
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

/// Through home's pages, to a level's first letter and back. The first time everything is new.
void LongestFrameOnATrip(benchmark::State& state) {
  Stage stage;
  FrameTimer timer;
  StartAtHome(stage);
  Home::Load(stage);
  stage.Wait(2);

  const auto measure = [&](const std::string& part, const auto& travel) {
    timer.longestMilliseconds = 0;
    travel();
    state.counters[part] = timer.longestMilliseconds;
  };
  const auto turnAllPages = [&] {
    auto pages = HomeScreen::GetActive()->homeScreenPanelGroup->allPanels();
    pages.push_back(HomeScreen::GetActive()->GetPanel<MainHomeScreenPanel>());
    for (const auto& page : pages) {
      HomeScreen::GetActive()->ShowPanel(&page->GetType(), /*animate=*/true);
      stage.Wait(1);
    }
  };
  const auto playToTheFirstLetter = [&] {
    stage.Tap("Play").WaitFor<CoreCrossLevelScreen>();
    Crossword::WaitUntilPlayable(stage);
    Crossword::Find(stage, Crossword::NextWord());
  };
  const auto goHome = [&] {
    Crossword::Screen().QuitLevel();
    stage.WaitFor<HomeScreen>();
    stage.Wait(2);
  };
  for (auto _ : state)
    for (const std::string trip : {"1st ", "2nd "}) {
      measure(trip + "pages ms", turnAllPages);
      measure(trip + "level ms", playToTheFirstLetter);
      measure(trip + "home ms", goHome);
    }
}
BENCHMARK(LongestFrameOnATrip)
    ->Name("the longest frame on the way through the game (8 ms)")
    ->Iterations(1)
    ->UseRealTime()
    ->Unit(benchmark::kSecond);

/// Has the process keep some memory that it has used. Some virtual machines take 10 us for each new page, and
/// so 40 ms for a large picture, which the software driver reserves at once.
void WarmMemory() {
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, INT_MAX);
  const std::vector<std::string> used(16, std::string(16 << 20, ' '));
}

/// Of every page and dialog, opened for the first time after a few seconds at home.
void LongestFrameOfAnOpening(benchmark::State& state) {
  Stage stage({.screenSize = {540, 960}});
  WholeFrames frames;
  StartAtHome(stage);
  Home::Load(stage);
  stage.Wait(5);
  WarmMemory();
  stage.Wait(1);
  const double ordinary = frames.TakeMedian();

  double most = 0;
  const auto judge = [&](const std::string& view) {
    stage.Wait(0.7f);
    const double times = frames.TakeLongest() / ordinary;
    if (times > most) state.SetLabel(view);
    most = std::max(most, times);
  };
  for (auto _ : state) {
    for (const auto& page : HomeScreen::GetActive()->homeScreenPanelGroup->allPanels()) {
      HomeScreen::GetActive()->ShowPanel(&page->GetType(), /*animate=*/true);
      judge(page->GetType().name);
    }
    Home::Load(stage);
    stage.Wait(2);
    frames.TakeLongest();
    stage.Tap("MapButton").WaitFor<MapDialog>();
    judge("MapDialog");
    for (const std::string& name : StageView::GetNames()) {
      const Type* type = Type::Find(name);
      if (!type || !type->Is(TypeOf<BaseDialog>())) continue;
      if (type->Is(TypeOf<LevelCompleteDialogCore>())) {  // as its level does
        ViewManager::instance().PrepareDialog(*type);
        stage.Wait(1);
        frames.TakeLongest();
      }
      ViewManager::instance().StackDialog(*type, /*hideCurrentDialog=*/true);
      judge(name);
      ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
    }
    state.counters["times"] = most;
  }
}
BENCHMARK(LongestFrameOfAnOpening)
    ->Name("the longest frame when a page or dialog first opens (12 times an ordinary one)")
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

double MegabytesInUse() {
  const auto heap = mallinfo2();
  return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

/// With the software driver's textures, which a phone keeps elsewhere, and all that home has the workers
/// prepare: they keep up with the stage's clock. A process keeps some of what earlier benchmarks have loaded,
/// so a player's memory is that of this one run alone: --benchmark_filter=memory.
void Memory(benchmark::State& state) {
  Stage stage({.screenSize = {540, 960}});
  Background::GoWithoutWorkers(false);
  const FrameWatch watch([] {
    while (!Atlas::IsReady()) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      Atlas::HandOver();
    }
  });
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
