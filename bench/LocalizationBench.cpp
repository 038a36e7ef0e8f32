/*
 * Measures looking up one localised text and filling in its two placeholders. The map of values is
 * built anew in each round, as a caller would do it.
 */
#include <benchmark/benchmark.h>

#include "content/texts/LocalizationManager.h"
#include "stage/Stage.h"

/// The caller's map included.
static void LocalizedTextWithTwoPlaceholders(benchmark::State& state) {
  Stage stage;
  stage.Start();
  const auto& texts = LocalizationManager::instance();
  for (auto _ : state)
    benchmark::DoNotOptimize(texts.GetText("ConfirmMessage_LanguageSelectDialog_SelectLanguage",
                                           {{"currentLanguage", "English"}, {"newLanguage", "German"}}));
}
BENCHMARK(LocalizedTextWithTwoPlaceholders)->Name("a localised text with two placeholders (2 us)");
