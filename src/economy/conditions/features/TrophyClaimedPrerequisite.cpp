/*
 * Reads and writes a trophy's claimed tier for the comparison base class.
 */
#include "economy/conditions/features/TrophyClaimedPrerequisite.h"

#include "engine/core/Describe.h"
#include "rewards/trophies/TrophyManager.h"

REGISTER_TYPE(TrophyClaimedPrerequisite)

std::optional<int> TrophyClaimedPrerequisite::GetCurrentValue() const {
  const auto& trophies = TrophyManager::instance();
  const auto trophy = trophies.GetTrophyConfig(name);
  // An unknown trophy gives no value, which keeps it apart from a tier of 0.
  return trophy ? std::optional(trophies.GetClaimedTier(trophy->category, name)) : std::nullopt;
}

bool TrophyClaimedPrerequisite::SetCurrentValue(int value) {
  const auto& trophies = TrophyManager::instance();
  // Writing needs the active model, not just the config; without one nothing changes and forcing
  // the value fails.
  const auto model = trophies.GetActiveTrophy(trophies.GetTrophyCategory(name), name);
  if (model) model->claimedTier = value;
  return bool(model);
}
