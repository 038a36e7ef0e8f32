/*
 * Measures the engine's basic work without the game: filling grid cells, frames with many tweens,
 * widgets or waiting routines, copying templates, JSON in both directions, and a whole process up
 * to its first picture. Scenes and input texts are prepared before each loop, so that only the
 * repeated work is timed. Several benchmarks build on the same small cell, an image with a letter
 * on it.
 */
#include <benchmark/benchmark.h>
#include <fmt/core.h>

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Template.h"
#include "engine/text/Label.h"
#include "stage/Stage.h"

namespace {

constexpr double FRAME = 1.0 / 60;

constexpr std::string_view CELL = R"({ "name": "Cell", "size": [40, 40],
  "components": { "Image": { "sprite": "CellPaper" } },
  "children": [ { "name": "Letter", "stretch": [0, 0, 0, 0], "components": { "Label": { "text": "A", "fontSize": 28 } } } ] })";

/// Of two widgets each.
SceneObject& ShowCells(Stage& stage, int count, const std::string& components = "") {
  // The components are pasted between the braces of a JSON object, so they must be complete
  // members, such as "GridGroup": {...}. With none, the object is simply empty.
  auto& board = stage.Show(R"({ "size": [1000, 1000], "components": {)" + components + "} }");
  const auto cell = Templates::Read(std::string(CELL), "Cell");
  // Rows of 25, at 42 units from cell to cell, which leaves 2 between cells of 40. Cell 30 is in
  // column 5 and row 1, so it goes to (-7, -9) * 42 = (-294, -378).
  for (int i = 0; i < count; ++i)
    SceneObject::Copy(*cell, &board)
        .placement.SetAnchoredPosition(Vector2{float(i % 25 - 12), float(i / 25 - 10)} * 42);
  return board;
}

void FillingGridCells(benchmark::State& state) {
  Stage stage;
  auto& board = ShowCells(stage, 400, R"("GridGroup": { "columns": 20 })");
  auto& pool = SceneObject::Create("Pool");
  // Cells that are parked below an inactive object are inactive too, so each round also pays for
  // switching them off and on.
  pool.SetActive(false);
  const auto cells = board.Children();
  const std::shared_ptr<Sprite> sprites[] = {Sprite::Load("CellPaper"), Sprite::Load("CellGold")};
  int round = 0;
  for (auto _ : state) {
    // The round picks the sprite and the letter, so both differ from the round before and setting
    // them is a real change: round 1 shows CellGold and B, round 2 CellPaper and C.
    ++round;
    for (const auto& cell : cells) cell->SetParent(&pool);
    for (const auto& cell : cells) {
      cell->SetParent(&board);
      cell->GetComponent<Image>()->SetSprite(sprites[round % 2]);
      cell->GetComponentInChildren<Label>()->SetText({char('A' + round % 26)});
    }
  }
}
BENCHMARK(FillingGridCells)
    ->Name("400 pooled grid cells filled again (0.3 ms)")
    ->Unit(benchmark::kMillisecond);

void FrameOfTweens(benchmark::State& state) {
  Stage stage;
  auto& object = SceneObject::Create("Icon");
  // They last so long that none ends during the measurement, and every frame has all 1,000 to
  // move.
  for (int i = 0; i < 1000; ++i) Tween::Scale(object, {2, 2}, 1e6).SetEase(Ease::BackOut);
  for (auto _ : state) World::Step(FRAME);
}
BENCHMARK(FrameOfTweens)->Name("a frame of 1,000 tweens (0.1 ms)")->Unit(benchmark::kMillisecond);

void FrameOfWidgets(benchmark::State& state, bool move) {
  Stage stage;
  auto& board = ShowCells(stage, 500);
  float step = 0.7f;
  for (auto _ : state) {
    // The sign flips each frame, so the cells swing between two places instead of drifting off the
    // board.
    step = -step;
    if (move)
      for (const auto& cell : board.Children())
        cell->placement.SetAnchoredPosition(cell->placement.AnchoredPosition() + Vector2{step, step});
    World::Step(FRAME);
    state.counters["batches"] = Drawing::Rehearse();
  }
}
BENCHMARK_CAPTURE(FrameOfWidgets, , false)
    ->Name("a frame of 1,000 widgets, unchanged (0.5 ms, 20 batches)")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FrameOfWidgets, , true)
    ->Name("a frame of 1,000 widgets, all moving (3 ms)")
    ->Unit(benchmark::kMillisecond);

Routine Sleep() {
  // Far longer than the benchmark runs, so every routine is still waiting in each measured frame.
  co_await Seconds(1e9);
}

void WaitingRoutines(benchmark::State& state) {
  Stage stage;
  auto& host = SceneObject::Create("Host").AddComponent<Component>();
  for (int i = 0; i < 10000; ++i) host.StartRoutine(Sleep());
  for (auto _ : state) World::Step(FRAME);
}
BENCHMARK(WaitingRoutines)
    ->Name("a frame of 10,000 waiting routines (0.5 ms)")
    ->Unit(benchmark::kMillisecond);

void CopyingATemplate(benchmark::State& state) {
  Stage stage;
  // The empty first child lets each later one start with a comma. With the row itself, it and 24
  // cells of two objects make 1 + 1 + 48 = 50.
  std::string cells = "{}";
  for (int i = 0; i < 24; ++i) cells += ',' + std::string(CELL);
  const auto original = Templates::Read(R"({ "children": [)" + cells + "] }", "Row");
  for (auto _ : state) {
    SceneObject::Copy(*original);
    // The copy is removed off the clock. Without this, copies would pile up from round to round.
    state.PauseTiming();
    World::Clear();
    state.ResumeTiming();
  }
}
BENCHMARK(CopyingATemplate)
    ->Name("a copy of a template with 50 objects (60 us)")
    ->Unit(benchmark::kMicrosecond);

struct WordFile {
  OrderedMap<std::string, int> words;
  BOOST_DESCRIBE_CLASS(WordFile, (), (words), (), ())
};

WordFile MakeWords(int count) {
  WordFile file;
  // Each index gives another key, so the file has exactly as many members as asked for: index 2
  // becomes WORD15838 with the value 2. The largest product, 24,999 * 7919, still fits an int.
  for (int i = 0; i < count; ++i) file.words[fmt::format("WORD{}", i * 7919)] = i % 100;
  return file;
}

void ReadingWords(benchmark::State& state) {
  const std::string text = WriteJson(MakeWords(25000), true);
  for (auto _ : state) benchmark::DoNotOptimize(ReadJson<WordFile>(text));
}
BENCHMARK(ReadingWords)->Name("reading a word file of 25,000 members (8 ms)")->Unit(benchmark::kMillisecond);

void WritingJson(benchmark::State& state) {
  const WordFile file = MakeWords(11500);
  for (auto _ : state) state.counters["bytes"] = double(WriteJson(file).size());
}
BENCHMARK(WritingJson)->Name("writing 200 KB of JSON (2 ms)")->Unit(benchmark::kMillisecond);

/// As in the game, its pictures are decoded while the driver starts.
void FirstPicture(benchmark::State& state) {
  // The shell's printf turns each \n into a line break and feeds the lines to the stage program.
  // The path is quoted so that it may contain spaces.
  const std::string command = "printf 'size 540 960\\nscene Gallery\\ndecode\\ndraw\\n' | '" +
                              Assets::ResourceFolder() + "/../stage'";
  // A pipeline's status is that of its last command, so a failure of the stage itself is what
  // shows here.
  for (auto _ : state)
    if (std::system(command.c_str()) != 0) state.SkipWithError("the stage failed");
}
// Real time, because the work is done in child processes, whose processor time the benchmark
// wouldn't count.
BENCHMARK(FirstPicture)
    ->Name("from process start to the gallery's first picture (400 ms)")
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace

REGISTER_TYPE(WordFile)
