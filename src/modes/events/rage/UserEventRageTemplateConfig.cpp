/*
 * Answers, for a given level, what the rules of a rage event say. The curve readers all go through
 * ValueAt, so a missing curve, like a missing mechanic, reads as 0. The milestone readers search
 * one map that is ordered by level.
 */
#include "modes/events/rage/UserEventRageTemplateConfig.h"

#include <cmath>

#include "economy/costs/AmountCostConfig.h"
#include "economy/costs/ResourceCost.h"
#include "engine/core/Describe.h"
#include "foundation/interpolation/LinearInterpolation.h"
#include "foundation/interpolation/StepInterpolation.h"

REGISTER_TYPE(UserEventBoardMechanicConfig)
REGISTER_TYPE(UserEventRageTemplateConfig)

static float ValueAt(const IInterpolation* curve, int level) {
  const float value = curve ? curve->Interpolate(float(level)) : 0;
  // NaN or infinity let through here would spread into each sum or comparison made with it.
  return std::isfinite(value) ? value : 0;
}

// A config that names no cost still has a ResourceCost here, not null.
UserEventRageTemplateConfig::UserEventRageTemplateConfig()
    : checkpointCost(std::make_shared<ResourceCost>()) {}

float UserEventRageTemplateConfig::GetLevelPenalty(int level) const {
  return ValueAt(penalties.get(), level);
}

float UserEventRageTemplateConfig::GetLevelDifficulty(int level) const {
  return ValueAt(difficulty.get(), level);
}

float UserEventRageTemplateConfig::GetLevelMeterMechanicPlacementProbability(int level) const {
  return mechanic ? ValueAt(mechanic->placementProbabilities.get(), level) : 0;
}

float UserEventRageTemplateConfig::GetLevelMeterMechanicAmount(int level) const {
  return mechanic ? ValueAt(mechanic->amounts.get(), level) : 0;
}

std::string UserEventRageTemplateConfig::GetMilestoneRewardSetName(int level) const {
  if (milestoneRewardSetNames.empty())
    Log::Warning("Cannot get milestone reward set names; milestoneRewardSetNames is not set");
  // The level must match exactly: with milestones at 10 and 20, level 15 gives an empty name.
  const auto milestone = milestoneRewardSetNames.find(level);
  return milestone == milestoneRewardSetNames.end() ? "" : milestone->second;
}

int UserEventRageTemplateConfig::GetNextMilestoneLevel(int level) const {
  if (milestoneRewardSetNames.empty())
    Log::Warning("Cannot get next milestone level; milestoneRewardSetNames is not set");
  // Strictly above: with milestones at 10 and 20, level 10 gives 20 and level 20 gives 0.
  const auto next = milestoneRewardSetNames.upper_bound(level);
  return next == milestoneRewardSetNames.end() ? 0 : next->first;
}
