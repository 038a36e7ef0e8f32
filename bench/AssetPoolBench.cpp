/*
 * Measures what one pooled object costs from being taken to being given back. Two JSON files
 * provided to the stage describe a cell with an animator and three child objects, and the pool
 * manager loads cells by that name. Every pass takes 400 of them, places them on a board, releases
 * them all and steps the world by one frame.
 */
#include <benchmark/benchmark.h>

#include "content/pools/AssetPoolManager.h"
#include "engine/core/Describe.h"
#include "stage/Stage.h"

namespace {

struct PooledCell : Component, IAssetPoolable {
  BOOST_DESCRIBE_CLASS(PooledCell, (Component), (), (), ())
};

/// A cell as a grid has them: told by its pool, animated, with a few parts.
void TakingAndReleasing(benchmark::State& state) {
  Stage stage;
  stage.Provide("data/animations/BenchCell.json", R"({ "parameters": { "Select": false }, "states": {
    "Idle": { "to": { "Selected": "Select" } }, "Selected": { "clip": { "Body.scale": [[0, 1], [1, 2]] } } } })");
  stage.Provide("data/templates/BenchCell.json", R"({
    "components": { "PooledCell": {}, "Animator": { "controller": "BenchCell" }, "QuorvaAnimator": {} },
    "children": [ { "name": "Body", "components": { "Image": {} },
                    "children": [ { "name": "Letter", "components": { "Label": { "text": "A" } } } ] },
                  { "name": "Glow", "active": false, "components": { "Image": {} } } ] })");
  auto& pools = AssetPoolManager::instance();
  auto& board = SceneObject::Create("Board");
  const std::string name = "BenchCell";

  std::vector<SceneObject*> cells(400);
  const auto fillAndClear = [&] {
    for (SceneObject*& cell : cells) (cell = pools.LoadAsset(name))->SetParent(&board);
    for (SceneObject* cell : cells) pools.ReleaseAsset(cell);
    World::Step(1.0 / 60);
  };
  // One pass goes untimed, so that first-time work stays out of the result. After that a pass
  // counts as 400 iterations, so the time shown is for one cell, with a 400th of the frame in it.
  fillAndClear();
  while (state.KeepRunningBatch(cells.size())) fillAndClear();
}
BENCHMARK(TakingAndReleasing)
    ->Name("a pooled object taken, placed and given back (10 us)")
    ->Unit(benchmark::kMicrosecond);

}  // namespace

REGISTER_TYPE(PooledCell)
