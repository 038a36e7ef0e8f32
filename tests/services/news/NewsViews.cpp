/*
 * Registers a stage view that skips the home screen's opening and stacks the filled news dialog.
 */
#include "services/news/GameNewsDialog.h"
#include "stage/Script.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

static const StageView g_news("GameNewsDialog", [](Stage& stage) {
  Home::SkipOpening(stage);
  ViewManager::instance().StackDialog<GameNewsDialog>(/*hideCurrentDialog=*/true)->Populate();
});
