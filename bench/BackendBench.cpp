/*
 * Times a save of 200,000 characters in two parts, by one function that is registered once for
 * each. It logs in first, then starts an update in every round and waits until that has ended.
 * Only the part that was asked for is reported, by manual timing.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "save/backend/PlayFabManager.h"
#include "stage/Stage.h"

namespace {

enum class Phase { Sending, Committing };

/// A save of 200 KB: what handing it over costs, and what the later frame that puts it on the disk does.
void WritingASave(benchmark::State& state, Phase measured) {
  Stage stage;
  auto& client = PlayFabManager::instance();
  const auto finish = [&](RoutineHandle request) {
    stage.WaitUntil([&] { return !request.IsRunning(); }, "the backend");
  };
  finish(client.StartRoutine(client.Initialize()));
  finish(client.StartRoutine(client.LoginWithCustomId("guest", true)));

  int round = 0;
  for (auto _ : state) {
    // The letter changes with every round, so no save equals the one before: round 1 sends b's,
    // round 26 a's.
    TextMap data = {{"user", std::string(200'000, char('a' + ++round % 26))}};
    const auto start = std::chrono::steady_clock::now();
    const RoutineHandle save = client.StartRoutine(client.UpdateUserData(std::move(data)));
    const auto sent = std::chrono::steady_clock::now();
    // Awaited in both phases, so that no round starts while an earlier save is still under way.
    finish(save);
    const auto taken = measured == Phase::Sending ? sent - start : std::chrono::steady_clock::now() - sent;
    state.SetIterationTime(std::chrono::duration<double>(taken).count());
  }
}
BENCHMARK_CAPTURE(WritingASave, Sending, Phase::Sending)
    ->Name("200 KB sent to the backend")
    ->UseManualTime()
    ->Iterations(200)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WritingASave, Committing, Phase::Committing)
    ->Name("200 KB stored by the local backend")
    ->UseManualTime()
    ->Iterations(200)
    ->Unit(benchmark::kMillisecond);

}  // namespace
