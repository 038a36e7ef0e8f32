/*
 * Shows a reward as icon, name and amount, with a bar that sets the amount owned against what a
 * recipe asks. Populate fixes the bar's maximum and m_materialName first, and Refresh then reads
 * that name to set the value, so the order matters.
 */
#include "economy/display/RewardWithProgressCell.h"

#include "economy/costs/ResourceCost.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceReward.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(RewardWithProgressCell)
REGISTER_TYPE(RewardWithProgressCellLayout)

void RewardWithProgressCell::Populate(std::shared_ptr<IReward> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (!data) return;
  SetSprite(iconImage, data->GetIcon());
  SetText(nameText, data->LocalizeName(), /*suppressDebugLog=*/true);
  SetText(amountText, data->LocalizeAmount(1));
  PopulateProgress();
  Refresh();
}

void RewardWithProgressCell::PopulateProgress() {
  // Forgets the previous reward's material first, because the early returns below would otherwise
  // leave it to Refresh.
  m_materialName.clear();
  const auto* resource = dynamic_cast<const ResourceReward*>(data.get());
  if (!resource || !progressBar) return;
  const auto costs = CraftingManager::instance().GetAllResourceCostsForResourceName(resource->resourceName);
  if (costs.empty()) return;

  m_materialName = resource->resourceName;
  // The player may own more than the recipe asks, say 7 of 5.
  progressBar->clampToMaxValue = false;
  // The first cost alone sets the goal, even when several are found.
  progressBar->SetMaxValue(float(costs.front()->amount));
}

void RewardWithProgressCell::Refresh() {
  if (!progressBar) return;
  const int owned = ResourceManager::instance().GetResourceAmount(m_materialName);
  SetActive(progressBar, owned != 0);
  if (owned != 0) progressBar->SetTweenValue(float(owned));
}
