/*
 * Looks up a recipe's name text and evaluates its two prerequisite lists, each independently of
 * the other.
 */
#include "economy/crafting/CraftingRecipeConfig.h"

#include "content/texts/LocalizationManager.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(CraftingRecipeConfig)
REGISTER_TYPE(CraftingConfig)

std::string CraftingRecipeConfig::LocalizeName() const {
  return LocalizationManager::instance().GetPrefixedText("CraftingRecipeName_", name);
}

bool CraftingRecipeConfig::CheckEnabledPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(enabledPrereqs);
}

// Mind the direction: true means that the prerequisites pass and the recipe is therefore not
// locked.
bool CraftingRecipeConfig::CheckLockedPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(lockedPrereqs);
}
