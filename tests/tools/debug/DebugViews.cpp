/*
 * Registers a stage view for the debug dialogs, one template serving them all: it gets past the
 * opening, stacks the dialog in place of the current one, populates it and lets half a second pass
 * before the view is used.
 */
#include "stage/Script.h"
#include "tools/debug/DebugDialog.h"
#include "tools/debug/ExperimentDialog.h"
#include "tools/debug/StatsDialog.h"
#include "tools/debug/TimeTravelDialog.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

namespace {

template <class Dialog>
void Open(Stage& stage) {
  Home::SkipOpening(stage);
  ViewManager::instance().StackDialog<Dialog>(/*hideCurrentDialog=*/true)->Populate();
  stage.Wait(0.5f);
}

const StageView g_debug("DebugDialog", Open<DebugDialog>);
const StageView g_stats("StatsDialog", Open<StatsDialog>);
const StageView g_timeTravel("TimeTravelDialog", Open<TimeTravelDialog>);
const StageView g_experiments("ExperimentDialog", Open<ExperimentDialog>);

}  // namespace
