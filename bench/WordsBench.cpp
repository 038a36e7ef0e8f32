/*
 * Times two jobs on a Stage: loading the word and plate catalogues, and generating all files from
 * them. Both load through LoadCatalogues, which starts a catalogue's routine and waits on the
 * stage until it has ended. Before the generator can run, the loaded catalogues are turned back
 * into word lists in a temporary folder, and the tool's parameters are pointed there.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <set>

#include "engine/scene/Template.h"
#include "engine/system/App.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/AlphaWordManager.h"
#include "stage/Stage.h"
#include "tools/generator/PlateGeneratorTool.h"

static void LoadCatalogues(Stage& stage) {
  auto& words = AlphaWordManager::instance();
  auto& plates = AlphaPlateManager::instance();
  const auto load = [&](auto& catalogue) {
    const RoutineHandle loading = catalogue.StartRoutine(catalogue.PreInitialize());
    stage.WaitUntil([&] { return !loading.IsRunning(); }, "a catalogue");
  };
  load(words);
  load(plates);
}

static double GetMegabytesInUse() {
  const auto heap = mallinfo2();
  // Small blocks are counted in uordblks, big ones that malloc maps on their own in hblkhd; either
  // alone would miss a part.
  return double(heap.uordblks + heap.hblkhd) / 1e6;
}

static void Catalogues(benchmark::State& state) {
  std::optional<Stage> stage;
  for (auto _ : state) {
    state.PauseTiming();
    // The last stage goes and a new one comes while the clock stands, and memory is read after
    // that, so that neither counts as loading.
    stage.emplace();
    const double before = GetMegabytesInUse();
    state.ResumeTiming();
    LoadCatalogues(*stage);
    // Each iteration overwrites the counter, so the last one's value is reported.
    state.counters["MB"] = GetMegabytesInUse() - before;
  }
}
BENCHMARK(Catalogues)
    ->Name("loading all words and plates (60 ms, 40 MB)")
    ->Iterations(10)
    ->Unit(benchmark::kMillisecond);

/// Lists from which the generator makes the game's own files again, so that it needs none of their sources.
static void WriteLists(Stage& stage, const TempFolder& folder) {
  LoadCatalogues(stage);
  std::set<std::string> accepted;
  for (const auto& plate : *AlphaPlateManager::instance().GetPlates(AlphaPlateManager::ALL_KEY))
    accepted.insert(plate->words.begin(), plate->words.end());

  std::map<int, std::string> lists;
  for (const auto& [word, difficulty] : AlphaWordManager::instance().wordDifficulties()) {
    accepted.insert(word);
    // A difficulty of 0.35 puts the word in list 35. From 0.5 on, a word is in no list but still
    // accepted.
    if (difficulty < 0.5f) lists[int(std::lround(difficulty * 100))] += word + '\n';
  }
  for (const auto& [level, list] : lists)
    folder.Write("scowl-2017.08.24/english-words." + std::to_string(level) + ".txt", list);

  // Words that no plate holds are in none of the files; made-up ones bring the list to its real length.
  constexpr size_t ACCEPTED_WORDS = 42000;
  // Counts in base 26, lowest letter first: 27 gives QZXBBAA. The set's size decides the end, so a
  // word it already holds costs only a turn.
  for (int i = 0; accepted.size() < ACCEPTED_WORDS; ++i)
    accepted.insert({'Q', 'Z', 'X', char('A' + i % 26), char('A' + i / 26 % 26), char('A' + i / 676 % 26),
                     char('A' + i / 17576)});
  std::string master;
  for (const std::string& word : accepted) master += word + '\n';
  folder.Write("12dicts-6.0.2/International/3of6game.txt", master);
  folder.Write("words_swear_jar.txt", "");
  folder.Write("words_not_fun.txt", "");
}

static void Generating(benchmark::State& state) {
  Stage stage;
  const TempFolder folder;
  WriteLists(stage, folder);
  App::SetParameter("tool-data", folder.path);
  App::SetParameter("config", folder.path);

  auto& tool = *Template<>("PlateGeneratorScene").Copy().GetComponentInChildren<PlateGeneratorTool>();
  for (auto _ : state) {
    tool.Perform(tool.GenerateEverything());
    stage.WaitUntil([&] { return !tool.IsBusy(); }, "the generator");
  }
  if (tool.HasFailed()) state.SkipWithError("the generator has failed");
}
BENCHMARK(Generating)
    ->Name("generating all word and plate files (10 s)")
    ->Iterations(1)
    ->Unit(benchmark::kSecond);
