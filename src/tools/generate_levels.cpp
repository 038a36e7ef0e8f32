/*
 * Reads a plan of chapters, loads the word and plate catalogues, and writes one JSON file of
 * levels for each chapter. The catalogues load in a routine, which main's thread drives by
 * stepping the world until it is done. Errors travel as exceptions up to main, which prints them
 * and turns them into the exit code.
 */
#include <fmt/core.h>

#include <cstdio>

#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "engine/system/App.h"
#include "engine/system/Files.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/AlphaWordManager.h"
#include "tools/generator/GeneratorToolUtil.h"
#include "tools/generator/ToolFiles.h"
#include "tools/story/StoryComposer.h"

static Routine LoadCatalogues() {
  co_await AlphaWordManager::instance().PreInitialize();
  co_await AlphaPlateManager::instance().PreInitialize();
  co_await AlphaPlateManager::instance().Initialize();
}

static void GenerateLevels(const std::string& planPath) {
  const auto text = Files::Read(planPath);
  if (!text) throw std::runtime_error("Cannot read " + planPath + ".");

  // There is no game loop here, so the routine gets on only through the steps below, each a
  // sixtieth of a second.
  RoutineHandle loading = AlphaPlateManager::instance().StartRoutine(LoadCatalogues());
  while (loading.IsRunning()) World::Step(1.0 / 60);

  StoryComposer composer;
  const std::vector<StoryChapter> plan = StoryComposer::ReadPlan(*text);
  // A slip in the last line is not to cost the wait for the others.
  for (const StoryChapter& chapter : plan) {
    // Both results are dropped: what counts is that anything thrown here ends the run before the
    // first file is written.
    composer.GetFileName(chapter);
    composer.GetOrders(chapter);
  }
  for (const StoryChapter& chapter : plan) {
    const std::string path = fmt::format("{}cross_levels/{}.json", GeneratorToolUtil::GetConfigFilePath(),
                                         composer.GetFileName(chapter));
    ToolFiles::Write(path, composer.Compose(chapter));
    fmt::print("{}: {} levels\n", path, chapter.levels.size());
  }
}

/// Makes the levels of the story: `generate_levels PLAN [CONFIG]`. words/generate_levels calls it.
int main(int argc, char** argv) {
  if (argc < 2 || argc > 3 || argv[1][0] == '-') {
    std::fputs("usage: generate_levels PLAN [CONFIG]\n", stderr);
    return 2;
  }
  if (argc > 2) App::SetParameter("config", argv[2]);
  Log::SetQuiet(true);

  int result = 0;
  try {
    GenerateLevels(argv[1]);
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    result = 1;
  }
  // Reached after success and failure alike, since the catch above only notes the result.
  World::Clear();
  return result;
}
