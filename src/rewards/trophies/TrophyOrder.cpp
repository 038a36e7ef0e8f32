/*
 * Takes a snapshot of a trophy's state as a sort key. The defaulted comparison goes through the
 * fields in their order of declaration and the smaller value leads, so a rank is outdated once the
 * trophy changes.
 */
#include "rewards/trophies/TrophyOrder.h"

#include "engine/core/Utf8.h"
#include "plate/objectives/TrophyObjectives.h"
#include "rewards/trophies/TrophyManager.h"

static int KindOf(const IObjective* objective) {
  if (dynamic_cast<const TrophiesAllAchievedObjective*>(objective)) return 3;
  if (dynamic_cast<const TrophiesClaimedObjective*>(objective)) return 2;
  return dynamic_cast<const TrophiesAchievedObjective*>(objective) ? 1 : 0;
}

TrophyRank::TrophyRank(const TrophyConfig& trophy) {
  const auto& trophies = TrophyManager::instance();
  const std::string &category = trophy.category, &name = trophy.name;
  const bool byProgress = trophies.SortTophiesByProgress(category);
  m_isClaimed = trophies.IsClaimed(category, name);
  // False sorts before true, so the negation puts claimable trophies first.
  m_isInProgress = !trophies.IsReadyForClaim(category, name);
  m_kind = KindOf(trophies.GetActiveTierObjective(category, name).get());
  // Zero for a whole category makes this field a tie, and the next one decides. By progress, 2
  // remaining goes before 5.
  m_remainingAmount = byProgress ? trophies.GetActiveTierObjectiveRemainingAmount(category, name) : 0;
  m_tier = byProgress ? trophies.GetAchievedTier(category, name) : 0;
  m_name = trophies.SortTophiesByName(category) ? Utf8::ToLower(name) : "";
  m_sortIndex = trophy.sortIndex;
}
