#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>
#include <thread>

#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "engine/core/Background.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Graphic.h"
#include "engine/drawing/Texture.h"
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

/// Draws each frame, and times it from the end of the one before. It keeps the display's pace, so that the
/// workers have as much time as in the game.
class FrameTimer {
 public:
  enum class Part { Game, WithDriver };
  explicit FrameTimer(Part part = Part::Game) : m_part(part) {}

  double longestMilliseconds = 0;

 private:
  using Clock = std::chrono::steady_clock;

  void EndFrame() {
    if (m_part == Part::Game) {
      Drawing::Rehearse();
    } else {
      Drawing::TakePicture();
      Atlas::HandOver();
    }
    const std::chrono::duration<double, std::milli> taken = Clock::now() - m_begin;
    longestMilliseconds = std::max(longestMilliseconds, taken.count());
    std::this_thread::sleep_until(m_begin + std::chrono::microseconds(16'667));
    m_begin = Clock::now();
  }

  const Part m_part;
  Clock::time_point m_begin = Clock::now();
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

/// Whatever home leads to, opened for the first time. Software draws for the driver here, so what counts is
/// how much longer the longest frame is than home's own.
void LongestFrameOfAnOpening(benchmark::State& state) {
  Stage stage({.screenSize = {540, 960}});
  FrameTimer timer(FrameTimer::Part::WithDriver);
  StartAtHome(stage);
  Home::Load(stage);
  stage.Wait(5);

  const auto measure = [&](const auto& open) {
    timer.longestMilliseconds = 0;
    open();
    stage.Wait(0.7f);
    return timer.longestMilliseconds;
  };
  const double ordinary = measure([] {});
  double worst = 0;
  const auto judge = [&](const std::string& name, double milliseconds) {
    std::printf("%5.1f %s\n", milliseconds / ordinary, name.c_str());
    if (milliseconds <= worst) return;
    worst = milliseconds;
    state.SetLabel(name);
  };
  for (auto _ : state) {
    for (const auto& page : HomeScreen::GetActive()->homeScreenPanelGroup->allPanels())
      judge(page->GetType().name,
            measure([&] { HomeScreen::GetActive()->ShowPanel(&page->GetType(), /*animate=*/true); }));
    for (const std::string& name : StageView::GetNames()) {
      const Type* type = Type::Find(name);
      if (!type || !type->Is(TypeOf<BaseDialog>())) continue;
      judge(name, measure([&] { ViewManager::instance().StackDialog(*type, /*hideCurrentDialog=*/true); }));
      ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
      stage.Wait(0.1f);
    }
    state.counters["times"] = worst / ordinary;
  }
}
BENCHMARK(LongestFrameOfAnOpening)
    ->Name("the longest frame when a page or dialog first opens, by an ordinary one (3 times)")
    ->Iterations(1)
    ->UseRealTime()
    ->Unit(benchmark::kSecond);

double MegabytesInUse() {
  const auto heap = mallinfo2();
  return double(heap.uordblks + heap.hblkhd) / (1 << 20);
}

/// With the software driver's textures, which a phone keeps elsewhere, and all that home has the workers
/// prepare: they keep up with the stage's clock.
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
