#include "modes/common/ModesPage.h"

#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

void GoToModesPage() {
  ViewManager::instance().LoadHomeScreenWithPanel<FeatureMenuHomeScreenPanel>(
      /*playTransition=*/true, /*showTransitionElements=*/false);
}
