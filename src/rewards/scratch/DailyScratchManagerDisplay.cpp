#include "foundation/time/TimeManager.h"
#include "rewards/scratch/DailyScratchDialog.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "ui/home/HomeScreen.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

static bool IsMainPageFree() {
  const HomeScreen* home = HomeScreen::GetActive();
  const auto* page = home ? home->GetPanel<MainHomeScreenPanel>() : nullptr;
  return page && page->IsFreeForOffers();
}

bool DailyScratchManager::DisplayDialog(const std::string& origin) {
  auto* dialog = ViewManager::instance().StackDialog<DailyScratchDialog>(/*hideCurrentDialog=*/true);
  if (dialog) dialog->Populate(origin);
  return dialog != nullptr;
}

Routine DailyScratchManager::DisplayInterstitialDialog() {
  while (!IsMainPageFree()) co_await NextFrame();
  // It may have been played meanwhile.
  if (IsInterstitialDue() && DisplayDialog("Interstitial"))
    SetInterstitialSeenTimer(TimeManager::instance().GetServerTime());
}
