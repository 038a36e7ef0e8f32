/*
 * Leads to the scratch dialog when the manager is ready, and otherwise falls back to the home page
 * navigation.
 */
#include "rewards/scratch/DailyScratchNavigator.h"

#include "engine/core/Describe.h"
#include "rewards/scratch/DailyScratchManager.h"

REGISTER_TYPE(DailyScratchNavigator)

void DailyScratchNavigator::NavigateInternal() {
  if (DailyScratchManager::instance().IsReady())
    DailyScratchManager::DisplayDialog(NameOf<DailyScratchNavigator>());
  else
    HomePageNavigator::NavigateInternal();
}
