/*
 * Finds the box by index, compares its completion with the wanted state, and forces it by
 * rewriting the player's progress.
 */
#include "economy/conditions/holdings/IsGachaBoxCompletedPrerequisite.h"

#include "economy/Amounts.h"
#include "economy/Entries.h"
#include "economy/gacha/GachaBoxConfig.h"
#include "economy/gacha/GachaBoxManager.h"
#include "economy/gacha/GachaBoxModel.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(IsGachaBoxCompletedPrerequisite)

bool IsGachaBoxCompletedPrerequisite::Holds() const {
  const auto box = FindBox();
  return box && GachaBoxManager::instance().IsGachaBoxCompleted(box->name) == completed;
}

bool IsGachaBoxCompletedPrerequisite::Force(bool passes) {
  const auto box = FindBox();
  const auto progress = box ? GachaBoxManager::instance().GetGachaBox(box->name) : nullptr;
  if (!progress) return false;
  const auto items = Entries::AllOf<GachaBoxItemConfig>(box->boxItems);
  // Reopening the box takes the first item, so an empty list must stop here.
  if (items.empty()) return false;

  // Failing with completed = false also completes the box, since the two flags are equal.
  progress->completed = passes == completed;
  // Completing records every item's full count as pulled; reopening rewrites the first item only,
  // and the pulls of the others stay.
  if (progress->completed)
    for (const auto& item : items) progress->pulledItems[item->name] = item->count;
  else
    progress->pulledItems[items.front()->name] = Amounts::Room(1, items.front()->count);
  return true;
}

// Gives null while gacha boxes are disabled, so that both Holds and Force fail.
std::shared_ptr<GachaBoxConfig> IsGachaBoxCompletedPrerequisite::FindBox() const {
  const auto& boxes = GachaBoxManager::instance();
  return boxes.IsEnabled() ? boxes.GetGachaBoxConfig(index) : nullptr;
}
