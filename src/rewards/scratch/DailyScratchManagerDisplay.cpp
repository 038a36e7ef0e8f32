#include "rewards/scratch/DailyScratchDialog.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "ui/root/ViewManager.h"

bool DailyScratchManager::DisplayInterstitialDialog() {
  auto* dialog = ViewManager::instance().StackDialog<DailyScratchDialog>(/*hideCurrentDialog=*/true);
  if (dialog) dialog->Populate("Interstitial");
  return dialog != nullptr;
}
