/*
 * Measures how long it takes to check a list of five different conditions. The game is started and
 * a statistic is raised first, then the list is read from text once, so parsing isn't timed.
 */
#include <benchmark/benchmark.h>

#include "economy/Economy.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "stage/Stage.h"

/// All five pass, so that all are asked.
static void FiveConditions(benchmark::State& state) {
  Stage stage;
  stage.Start();
  // Enough for the first condition, which asks for 20.
  StatisticManager::instance().ModifyStatistic("CrossLevelsCompleted", 30);
  const Prerequisites prereqs{
      ReadCondition(R"(StatisticPrerequisite "name": "CrossLevelsCompleted", "value": 20)"),
      ReadCondition(
          R"(CounterPrerequisite "key": "ShopItemPurchase_StarterPack", "value": 1, "comparisonType": "lt")"),
      ReadCondition(R"(TimerPrerequisite "key": "LastOffer", "period": 3600, "evaluationType": "Expired")"),
      ReadCondition(R"(StartEndPrerequisite "start": "2020-01-01", "end": "2099-01-01")"),
      ReadCondition(R"(ResourceAmountPrerequisite "resourceName": "Premium", "amount": 25)")};
  // Tried once before the timing: if a condition fails, the benchmark ends with an error instead
  // of showing a time for a list that doesn't pass.
  if (!PrerequisiteHelper::CheckPrerequisites(prereqs)) return state.SkipWithError("a condition fails");
  for (auto _ : state) benchmark::DoNotOptimize(PrerequisiteHelper::CheckPrerequisites(prereqs));
}
BENCHMARK(FiveConditions)->Name("a list of five conditions (1 us)");
