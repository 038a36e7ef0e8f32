#include "foundation/time/TimeManager.h"
#include "rewards/scratch/DailyScratchDialog.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

bool DailyScratchManager::DisplayDialog(const std::string& origin) {
  auto* dialog = ViewManager::instance().StackDialog<DailyScratchDialog>(/*hideCurrentDialog=*/true);
  if (dialog) dialog->Populate(origin);
  return dialog != nullptr;
}

Routine DailyScratchManager::DisplayInterstitialDialog() {
  co_await Until(MainHomeScreenPanel::IsAnyFreeForOffers);
  // It may have been played meanwhile.
  if (IsInterstitialDue() && DisplayDialog("Interstitial"))
    SetInterstitialSeenTimer(TimeManager::instance().GetServerTime());
}
