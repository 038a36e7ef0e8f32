/*
 * Stacks the scratch card's dialog and fills it with the origin; false means that no dialog came
 * up.
 */
#include "rewards/scratch/DailyScratchDialog.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "ui/root/ViewManager.h"

bool DailyScratchManager::DisplayDialog(const std::string& origin) {
  auto* dialog = ViewManager::instance().StackDialog<DailyScratchDialog>(/*hideCurrentDialog=*/true);
  if (dialog) dialog->Populate(origin);
  return dialog != nullptr;
}
