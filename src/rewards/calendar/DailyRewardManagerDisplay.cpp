/*
 * Opens the calendar in place of the current dialog and has it close on a claim; false means that
 * no dialog could be stacked.
 */
#include "rewards/calendar/DailyRewardManager.h"
#include "rewards/calendar/DailyRewardsDialog.h"
#include "ui/root/ViewManager.h"

bool DailyRewardManager::DisplayInterstitialDialog(const std::string& origin) {
  auto* dialog = ViewManager::instance().StackDialog<DailyRewardsDialog>(/*hideCurrentDialog=*/true);
  if (dialog) dialog->Populate(origin, /*closeOnClaim=*/true);
  return dialog != nullptr;
}
