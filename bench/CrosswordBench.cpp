#include <benchmark/benchmark.h>

#include "crossword/grid/CrossGrid.h"
#include "crossword/level/LevelRequest.h"
#include "crossword/level/Progress.h"
#include "crossword/mechanics/CrossMechanicPlacement.h"
#include "crossword/screen/Crossword.h"
#include "engine/drawing/Graphic.h"
#include "plate/plate/Spelling.h"

/// The one with the most letters of some expert levels, with a gem on every cell.
static std::shared_ptr<CrossLevelConfig> GetFullestLevel(Stage& stage) {
  const auto countLetters = [](const CrossLevelConfig& level) {
    size_t letters = 0;
    for (const auto& entry : level.objectiveWords) letters += entry->word.size();
    return letters;
  };
  std::shared_ptr<CrossLevelConfig> fullest;
  for (int i = 0; i < 30; ++i) {
    const auto level = LevelRequest(CrossMode::Event, 1).Supply(stage).level;
    if (!fullest || countLetters(*level) > countLetters(*fullest)) fullest = level;
  }
  CrossMechanicPlacement::AddResourceMechanicToSlots(*fullest, CrossGrid(*fullest), "Premium", 1);
  return fullest;
}

/// Half solved, with the combo burning and a finger on the plate.
static void FrameOfTheFullestLevel(benchmark::State& state) {
  Stage stage;
  stage.Start();
  Progress::GoTo({.world = 3, .scene = 2, .stage = 4});
  const auto level = GetFullestLevel(stage);
  Crossword::Play(stage, level);
  Crossword::Solve(stage, int(level->objectiveWords.size()) / 2);
  Swipe(stage, Crossword::NextWord());

  const auto playFrame = [] {
    World::Step(1.0 / 60);
    return Drawing::Rehearse();
  };
  for (int frame = 0; frame < 60; ++frame) playFrame();  // until all pictures are there
  for (auto _ : state) state.counters["batches"] = playFrame();
  stage.Release();  // the next benchmark has the same finger
}
BENCHMARK(FrameOfTheFullestLevel)
    ->Name("a frame of the fullest crossword level (1 ms)")
    ->Iterations(2000)
    ->Unit(benchmark::kMillisecond);
