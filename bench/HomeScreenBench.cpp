#include <benchmark/benchmark.h>

#include "crossword/level/Progress.h"
#include "engine/drawing/Graphic.h"
#include "ui/home/Home.h"

/// With the last stage of a scene, where the most things stand.
static void StartInAFullScene(Stage& stage) {
  Home::Start(stage);
  Progress::GoTo({.world = 1, .scene = 4, .stage = 4});
  Home::Load(stage);
}

/// All the frames that it takes, the end of the home screen before it included.
static void HomeScreenLoad(benchmark::State& state) {
  Stage stage;
  StartInAFullScene(stage);
  for (auto _ : state) Home::Load(stage);
}
BENCHMARK(HomeScreenLoad)->Name("the home screen made and filled (30 ms)")->Unit(benchmark::kMillisecond);

static void HomeScreenFrame(benchmark::State& state) {
  Stage stage;
  StartInAFullScene(stage);
  Drawing::Rehearse();  // which takes the pictures
  for (auto _ : state) {
    World::Step(1.0 / 45);
    state.counters["batches"] = Drawing::Rehearse();
  }
}
BENCHMARK(HomeScreenFrame)->Name("a frame of the home screen (1 ms)")->Unit(benchmark::kMillisecond);
