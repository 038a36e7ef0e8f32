/*
 * Keeps the inventory's badge up to date by summing the unseen counts of the item types that the
 * dialog lists. It listens for closing dialogs only between activation and deactivation.
 */
#include "economy/items/views/InventoryFeatureBadge.h"

#include "economy/Amounts.h"
#include "economy/items/ItemManager.h"
#include "economy/items/views/InventoryDialog.h"
#include "engine/core/Describe.h"
#include "ui/dialogs/BaseDialog.h"

REGISTER_TYPE(InventoryFeatureBadge)

void InventoryFeatureBadge::OnActivated() {
  BaseDialog::OnDialogClosed.Add(*this, &InventoryFeatureBadge::OnDialogClosed);
}

void InventoryFeatureBadge::OnDeactivated() {
  BaseDialog::OnDialogClosed.Remove(*this);
}

void InventoryFeatureBadge::OnDialogClosed(BaseDialog& dialog) {
  // Cells mark their items as seen while the inventory is open, so its closing makes the old count
  // stale.
  if (dynamic_cast<InventoryDialog*>(&dialog)) ForceRefreshOnNextUpdate();
}

Routine InventoryFeatureBadge::RefreshBadgeCount() {
  if (!ItemManager::instance().initialized) co_return;
  for (const auto& item : ItemManager::instance().GetAvailableItemConfigs(InventoryDialog::typesToDisplay)) {
    m_refreshBadgeCount = Amounts::Sum(m_refreshBadgeCount, ItemManager::instance().GetUnseenCount(item));
    if (CheckRefreshMaxCount()) break;
    if (CheckRefreshYielder()) co_await NextFrame();
  }
}
