/*
 * Measures the trophies of one category by adding up a number for each. SumOverTrophies walks the
 * manager's list, and the subclasses pass it a function that says what one trophy contributes. Two
 * of them take their goal from a configured count; TrophiesAllAchievedObjective works it out from
 * the trophies themselves.
 */
#include "plate/objectives/TrophyObjectives.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "rewards/trophies/TrophyManager.h"

REGISTER_TYPE(BaseTrophiesObjective)
REGISTER_TYPE(TrophiesAchievedObjective)
REGISTER_TYPE(TrophiesAllAchievedObjective)
REGISTER_TYPE(TrophiesClaimedObjective)

int BaseTrophiesObjective::SumOverTrophies(const std::function<int(const TrophyModel&)>& amountOf) const {
  if (!IsFieldSet(!trophyCategory.empty(), "trophyCategory")) return 0;
  int sum = 0;
  for (const auto& trophy : TrophyManager::instance().ListOf(trophyCategory)) sum += amountOf(*trophy);
  return sum;
}

int TrophiesAchievedObjective::GetRequiredAmount() const {
  // UNSET is the lowest int, so a configured count of 0 passes as set.
  return IsFieldSet(count != UNSET, "count") ? count : 0;
}

int TrophiesAchievedObjective::GetCurrentAmount() const {
  // Adds tiers, not trophies: two claimable ones at tiers 2 and 3 give 5.
  return SumOverTrophies(
      [](const TrophyModel& trophy) { return trophy.CanBeClaimed() ? trophy.achievedTier : 0; });
}

int TrophiesAllAchievedObjective::GetRequiredAmount() const {
  return SumOverTrophies([this](const TrophyModel& trophy) {
    const auto& trophies = TrophyManager::instance();
    const auto objective = trophies.GetActiveTierObjective(trophyCategory, trophy.name);
    // A trophy whose active tier has this same kind of objective adds 0, or the goal would include
    // tiers that wait for the goal itself. A null objective casts to null, so that trophy adds its
    // full number of tiers.
    const bool waitsForTheOthers = dynamic_cast<TrophiesAllAchievedObjective*>(objective.get());
    return waitsForTheOthers ? 0 : trophies.GetMaxTier(trophy.name);
  });
}

int TrophiesAllAchievedObjective::GetCurrentAmount() const {
  return SumOverTrophies([](const TrophyModel& trophy) {
    // A tier counts before it is claimed: with claimedTier 1 and achievedTier 3, a claimable
    // trophy adds 3.
    return trophy.CanBeClaimed() ? trophy.achievedTier : trophy.claimedTier;
  });
}

BaseObjective::Replacements& TrophiesAllAchievedObjective::GetLocalizationReplacements() const {
  Replacements& replacements = BaseTrophiesObjective::GetLocalizationReplacements();
  replacements["category"] =
      LocalizationManager::instance().GetPrefixedText("TrophyCategoryName_", trophyCategory);
  return replacements;
}

int TrophiesClaimedObjective::GetRequiredAmount() const {
  return IsFieldSet(count != UNSET, "count") ? count : 0;
}

int TrophiesClaimedObjective::GetCurrentAmount() const {
  return SumOverTrophies([](const TrophyModel& trophy) { return trophy.IsClaimed() ? 1 : 0; });
}
