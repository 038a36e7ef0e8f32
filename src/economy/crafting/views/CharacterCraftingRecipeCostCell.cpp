/*
 * Draws one material of a recipe as an icon, a name and a bar of owned against required. Populate
 * keeps the cost as a ResourceCost and sets the bar at once; later balance events for the same
 * resource go through Refresh, which tweens it.
 */
#include "economy/crafting/views/CharacterCraftingRecipeCostCell.h"

#include "economy/costs/ResourceCost.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(CharacterCraftingRecipeCostCell)
REGISTER_TYPE(CharacterCraftingRecipeCostCellLayout)

void CharacterCraftingRecipeCostCell::OnCreate() {
  ResourceManager::resourceAmountModifiedEvent.Add(
      *this, &CharacterCraftingRecipeCostCell::OnResourceAmountModified);
}

void CharacterCraftingRecipeCostCell::Populate(std::shared_ptr<ICost> cost) {
  BaseCell::Populate(std::move(cost));
  m_resourceCost = std::dynamic_pointer_cast<ResourceCost>(data);
  // A cost of another kind leaves m_resourceCost null, which also makes later refreshes and
  // balance events do nothing.
  if (!m_resourceCost) return;

  SetSprite(iconImage, m_resourceCost->GetIcon());
  SetText(nameText, m_resourceCost->LocalizeName());
  if (!progressBar) return;
  // The player may own more than is asked: with 12 owned of 5, the bar is given 12.
  progressBar->clampToMaxValue = false;
  progressBar->SetMaxValue(float(m_resourceCost->amount));
  progressBar->SetCurrentValue(GetOwnedAmount());
}

void CharacterCraftingRecipeCostCell::Refresh() {
  if (m_resourceCost && progressBar) progressBar->SetTweenValue(GetOwnedAmount());
}

float CharacterCraftingRecipeCostCell::GetOwnedAmount() const {
  // Needs a non-null m_resourceCost; both callers check it first.
  return float(ResourceManager::instance().GetResourceAmount(m_resourceCost->resourceName));
}

void CharacterCraftingRecipeCostCell::OnResourceAmountModified(const std::string& resourceName, int) {
  if (m_resourceCost && m_resourceCost->resourceName == resourceName) Refresh();
}
