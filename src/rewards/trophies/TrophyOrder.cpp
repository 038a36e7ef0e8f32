#include "rewards/trophies/TrophyOrder.h"

#include <tuple>

#include "engine/core/Utf8.h"
#include "plate/objectives/TrophyObjectives.h"
#include "rewards/trophies/TrophyManager.h"

namespace {

int RankOf(const IObjective* objective) {
  if (dynamic_cast<const TrophiesAllAchievedObjective*>(objective)) return 3;
  if (dynamic_cast<const TrophiesClaimedObjective*>(objective)) return 2;
  return dynamic_cast<const TrophiesAchievedObjective*>(objective) ? 1 : 0;
}

auto SortKeyOf(const TrophyConfig& trophy) {
  const auto& trophies = TrophyManager::instance();
  const std::string &category = trophy.category, &name = trophy.name;
  const bool byProgress = trophies.SortTophiesByProgress(category);
  return std::tuple(trophies.IsClaimed(category, name), !trophies.IsReadyForClaim(category, name),
                    RankOf(trophies.GetActiveTierObjective(category, name).get()),
                    byProgress ? trophies.GetActiveTierObjectiveRemainingAmount(category, name) : 0,
                    byProgress ? trophies.GetAchievedTier(category, name) : 0,
                    trophies.SortTophiesByName(category) ? Utf8::ToLower(name) : "", trophy.sortIndex);
}

}  // namespace

int CompareTrophies(const TrophyConfig& first, const TrophyConfig& second) {
  const auto order = SortKeyOf(first) <=> SortKeyOf(second);
  return (order > 0) - (order < 0);
}
