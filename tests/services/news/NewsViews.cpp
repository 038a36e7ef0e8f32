#include "services/news/GameNewsDialog.h"
#include "stage/Script.h"
#include "ui/root/ViewManager.h"

static const StageView g_news("GameNewsDialog", [](Stage&) {
  ViewManager::instance().StackDialog<GameNewsDialog>(/*hideCurrentDialog=*/true)->Populate();
});
