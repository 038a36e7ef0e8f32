/*
 * Measures how long a crossword level takes to be supplied, over all buckets of difficulty in
 * turn. Each request is also timed by hand, because the median and the worst case can't be had
 * from the library's mean.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "crossword/level/LevelRequest.h"
#include "stage/Stage.h"

/// Bucket after bucket, from a catalogue that has just been loaded: the first level of each is the dearest.
static void SupplyLevels(benchmark::State& state) {
  Stage stage;
  stage.Start();
  const auto& buckets = CrossLevelManager::instance().levelsDifficultyConfig->levelDifficulties;

  std::vector<double> milliseconds;
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    // The number of times taken so far is also the round, so its remainder walks through the
    // buckets and starts again after the last.
    LevelRequest(CrossMode::Event, buckets[milliseconds.size() % buckets.size()]->levelDifficulty)
        .Supply(stage);
    milliseconds.push_back(
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  std::ranges::sort(milliseconds);
  state.counters["median ms"] = milliseconds[milliseconds.size() / 2];
  state.counters["worst ms"] = milliseconds.back();
}
BENCHMARK(SupplyLevels)
    ->Name("a crossword level is supplied (20 ms at the median, 100 ms at worst)")
    ->Iterations(1800)
    ->Unit(benchmark::kMillisecond);
