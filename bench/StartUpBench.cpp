#include <benchmark/benchmark.h>

#include "engine/core/Clock.h"
#include "foundation/startup/GameManager.h"
#include "game/RealGame.h"
#include "stage/Stage.h"
#include "stage/TempFolder.h"

/// Frames count as much as the processor's time does: a phone shows 45 of them a second.
static void CountFrames(benchmark::State& state, int firstFrame) {
  state.counters["frames"] = {double(Clock::Frame() - firstFrame), benchmark::Counter::kAvgIterations};
}

/// A new player's. Assets stay loaded once a process has them, so what a player meets is this one run alone:
/// --benchmark_filter=start-up.
static void StartUp(benchmark::State& state) {
  const int firstFrame = Clock::Frame();
  Stage stage;
  for (auto _ : state) stage.Start();
  CountFrames(state, firstFrame);
}
BENCHMARK(StartUp)
    ->Name("start-up until the game is ready (500 ms)")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

/// The first start is a new player's, the others are those of one who returns.
static void ProcessStart(benchmark::State& state) {
  const TempFolder data;
  for (auto _ : state) {
    RealGame game("540x960", data.path);
    if (!game.AwaitHomeScreen()) state.SkipWithError("the game has ended");
    state.PauseTiming();
    game.Quit();
    state.ResumeTiming();
  }
}
BENCHMARK(ProcessStart)
    ->Name("from process start to a home screen that takes taps (1 s)")
    ->Iterations(5)
    ->UseRealTime()
    ->Unit(benchmark::kSecond);

static void Restart(benchmark::State& state, Routine (GameManager::*restart)(bool)) {
  Stage stage;
  stage.Start();
  const int firstFrame = Clock::Frame();
  for (auto _ : state) {
    auto& game = GameManager::instance();
    game.StartRoutine((game.*restart)(true));
    stage.WaitUntilReady();
  }
  CountFrames(state, firstFrame);
}
BENCHMARK_CAPTURE(Restart, Soft, &GameManager::SoftRestart)
    ->Name("a soft restart")
    ->Iterations(20)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Restart, Hard, &GameManager::HardRestart)
    ->Name("a hard restart")
    ->Iterations(20)
    ->Unit(benchmark::kMillisecond);
