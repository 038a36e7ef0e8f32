/*
 * Measures dialogs over the started home screen in two ways: opening one up to its first picture,
 * and drawing a frame while one stays open. The opening benchmark takes the function that opens
 * the dialog as a parameter, so both dialogs share one loop.
 */
#include <benchmark/benchmark.h>

#include "engine/drawing/Graphic.h"
#include "stage/Stage.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/LocalPrefsDialog.h"

namespace {

void OpenConfirmation() {
  DialogHelper::DisplayConfirmDialog(
      {.titleText = "Leaving?", .messageText = "Your words will wait for you."},
      /*hideCurrentDialog=*/true);
}

void OpenSettings() {
  ViewManager::instance().StackDialog<LocalPrefsDialog>(/*hideCurrentDialog=*/true)->Populate();
}

/// Up to its first picture: layout, glyphs and meshes included.
void OpeningADialog(benchmark::State& state, void (*open)()) {
  Stage stage;
  stage.Start();
  Drawing::Rehearse();  // the home screen below has its pictures
  for (auto _ : state) {
    open();
    World::Step(1.0 / 60);
    Drawing::Rehearse();

    // Closing, and the frame that follows it, isn't timed. It has to happen in every round, or
    // dialogs would pile up and later rounds would measure a fuller screen.
    state.PauseTiming();
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
    World::Step(1.0 / 60);
    state.ResumeTiming();
  }
}
BENCHMARK_CAPTURE(OpeningADialog, confirmation, OpenConfirmation)
    ->Name("a confirmation made, filled and drawn (5 ms)")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpeningADialog, settings, OpenSettings)
    ->Name("the settings made, filled and drawn (5 ms)")
    ->Unit(benchmark::kMillisecond);

void AFrameWithADialog(benchmark::State& state) {
  Stage stage;
  stage.Start();
  OpenSettings();
  // Lets the opening pass, so that the loop sees only frames of a dialog that is already there.
  stage.Wait(1);
  for (auto _ : state) {
    World::Step(1.0 / 60);
    Drawing::Rehearse();
  }
}
BENCHMARK(AFrameWithADialog)
    ->Name("a frame with a dialog over the home screen (1 ms)")
    ->Unit(benchmark::kMillisecond);

}  // namespace
