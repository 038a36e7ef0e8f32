/*
 * Measures saving and loading a user whose serialized form has at least 200,000 characters. Both
 * benchmarks grow a user with the same helper. Saving then writes the session's own user, while
 * loading puts the serialized text into the backend's user data and has the session read it from
 * there.
 */
#include <benchmark/benchmark.h>

#include "economy/resources/ResourceModel.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "stage/Stage.h"

namespace {

/// Of many small entries, as a save is after years of play.
void GrowTo200KB(UserModel& user) {
  // Serializing is slow, so the size is checked only at every 50th entry; for other values of i
  // the left side already decides. The user may therefore end up slightly above the limit.
  for (int i = 0; i % 50 || UserModel::Serialize(user).size() < 200'000; ++i) {
    const std::string name = std::to_string(i);
    user.counters["ShopItemPurchase_" + name] = i;
    user.timers["ShopItemCollect_" + name] = 1'767'225'600 + i;
    user.flags["Tutorial_" + name] = true;
    (user.resources["Character" + name] = std::make_shared<ResourceModel>())->amount = i;
  }
}

void Saving(benchmark::State& state) {
  Stage stage;
  stage.Start();
  auto& session = SessionManager::instance();
  GrowTo200KB(*UserManager::instance().GetUser());
  for (auto _ : state) {
    // Off the clock, the write before is awaited and a counter is raised, so that each save starts
    // alone and has something new to store.
    state.PauseTiming();
    stage.WaitUntil([&] { return !session.IsSavingUser(); }, "the write before");
    UserManager::instance().IncrementCounter("Stars", false);
    state.ResumeTiming();
    session.SaveUserImmediately();
  }
}
BENCHMARK(Saving)
    ->Name("a save of 200 KB made, kept on the device and handed over (3 ms)")
    ->Unit(benchmark::kMillisecond);

void Loading(benchmark::State& state) {
  Stage stage;
  stage.Start().Wait(10);  // until the writes of the start-up are over
  UserModel user;
  GrowTo200KB(user);
  (*PlayFabManager::instance().userData)[SessionManager::USER_KEY].Value = UserModel::Serialize(user);
  auto& session = SessionManager::instance();
  for (auto _ : state) {
    session.StartRoutine(session.LoadUser(false));
    // Only what runs while the routine is started is timed. The wait gives the rest time to end
    // before the next load.
    state.PauseTiming();
    stage.Wait(0.05f);
    state.ResumeTiming();
  }
}
BENCHMARK(Loading)->Name("a save of 200 KB loaded (10 ms)")->Unit(benchmark::kMillisecond)->Iterations(100);

}  // namespace
