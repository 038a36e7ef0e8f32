/*
 * Stacks a GachaBoxRewardsDialog and fills it with the drawn items; without a dialog from
 * StackDialog nothing happens.
 */
#include "economy/gacha/GachaBoxManager.h"
#include "economy/gacha/views/GachaBoxRewardsDialog.h"
#include "ui/root/ViewManager.h"

void GachaBoxManager::DisplayRewardsDialog(const GachaBoxItemAmounts& drawn, bool hideCurrentDialog) {
  if (auto* dialog = ViewManager::instance().StackDialog<GachaBoxRewardsDialog>(hideCurrentDialog))
    dialog->Populate(drawn);
}
