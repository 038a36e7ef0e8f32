/*
 * Builds trait names by putting a fixed prefix before an item or resource name, and recognises the
 * item cost ones by that prefix.
 */
#pragma once

#include <string>

/// The names of the traits that code makes.
namespace TraitUtil {

inline constexpr char ITEM_COST_MULTIPLIER[] = "ItemCostMultiplier_";

inline std::string GetItemCostMultiplierTraitName(const std::string& itemName) {
  return ITEM_COST_MULTIPLIER + itemName;
}
inline std::string GetResourceGeneratorBonusTraitName(const std::string& resourceName) {
  return "ResourceGeneratorBonus_" + resourceName;
}
inline std::string GetResourceGeneratorIntervalTraitName(const std::string& resourceName) {
  return "ResourceGeneratorInterval_" + resourceName;
}
// Looks at the prefix alone, so "ItemCostMultiplier_" with no item after it counts too.
inline bool IsItemCostMultiplierTrait(const std::string& traitName) {
  return traitName.starts_with(ITEM_COST_MULTIPLIER);
}

}  // namespace TraitUtil
