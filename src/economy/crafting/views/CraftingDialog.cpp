/*
 * Fills the dialog with recipes and resource balances, and keeps the header and cells current.
 * Crafting events and changes of the chosen amount do not redraw anything themselves: they mark
 * m_pace, and OnFrame redraws when it is due. The chosen amount lives in CraftingManager, so a
 * click only increments it there.
 */
#include "economy/crafting/views/CraftingDialog.h"

#include "content/texts/OwnText.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/display/ResourceCell.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "modes/events/UserEventManager.h"

REGISTER_TYPE(CraftingDialog)

void CraftingDialog::OnStart() {
  CraftingManager::craftAmountUpdatedCallbacks.Add(*this, &CraftingDialog::ForceRefreshOnNextUpdate);
  CraftingManager::recipeCraftedEvent.Add(*this, [this](const std::string&) { ForceRefreshOnNextUpdate(); });
}

void CraftingDialog::Populate(const std::string&) {
  // Has to come first, since the list it fills decides which balances are shown and whether their
  // layout is active. With the empty base version the layout is hidden.
  LoadResourcesToPopulate();
  RefreshHeader();
  if (resourceCellLayout) resourceCellLayout->PopulateCells(m_resourcesToPopulate, nullptr);
  SetActive(resourceCellLayout, !m_resourcesToPopulate.empty());
  PopulateCells(GetRecipeConfigsToPopulate());
}

auto CraftingDialog::GetRecipeConfigsToPopulate() const -> CellDatas {
  return CraftingManager::instance().GetCraftingRecipeConfigs();
}

std::string CraftingDialog::GetNavActionElementContent() const {
  return UserEventManager::instance().GetActivatedScheduleName();
}

void CraftingDialog::OnFrame() {
  if (!m_pace.IsDue()) return;
  RefreshHeader();
  RefreshCells();
}

void CraftingDialog::RefreshHeader() {
  const int amount = CraftingManager::instance().craftAmount().Get();
  const char* key = amount == CraftingManager::CRAFT_MAX ? "CraftMaxText" : "CraftAmountText";
  SetText(craftAmountLabel, OwnText(*this, key, {{"amount", std::to_string(amount)}}));
}

void CraftingDialog::OnChangeCraftAmountClick() {
  CraftingManager::instance().IncrementCraftAmount();
}
