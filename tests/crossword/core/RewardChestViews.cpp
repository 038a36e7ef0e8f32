/*
 * Registers a view of the reward chest dialog at 45 stars, stacked over the home screen once its
 * opening is skipped.
 */
#include "crossword/core/RewardChestDialog.h"
#include "crossword/level/Progress.h"
#include "stage/Script.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

namespace {

const StageView g_chest("RewardChestDialog", [](Stage& stage) {
  Progress::GoToStars(45);
  Home::SkipOpening(stage);
  ViewManager::instance().StackDialog<RewardChestDialog>(/*hideCurrentDialog=*/true)->Populate();
  stage.Wait(1);
});

}  // namespace
