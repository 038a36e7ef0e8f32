#include "plate/objectives/TrophyObjectives.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(BaseTrophiesObjective)
REGISTER_TYPE(TrophiesAchievedObjective)
REGISTER_TYPE(TrophiesAllAchievedObjective)
REGISTER_TYPE(TrophiesClaimedObjective)

using FeatureHooks::ActiveTrophy;

int BaseTrophiesObjective::SumOverTrophies(int (*amountOf)(const ActiveTrophy&)) const {
  if (!IsFieldSet(!trophyCategory.empty(), "trophyCategory")) return 0;
  int sum = 0;
  for (const ActiveTrophy& trophy : FeatureHooks::getActiveTrophiesInCategory(trophyCategory)) sum += amountOf(trophy);
  return sum;
}

int TrophiesAchievedObjective::GetRequiredAmount() const {
  return IsFieldSet(count != UNSET, "count") ? count : 0;
}

int TrophiesAchievedObjective::GetCurrentAmount() const {
  return SumOverTrophies([](const ActiveTrophy& trophy) { return trophy.isReadyForClaim ? trophy.achievedTier : 0; });
}

int TrophiesAllAchievedObjective::GetRequiredAmount() const {
  return SumOverTrophies([](const ActiveTrophy& trophy) {
    const bool waitsForTheOthers = dynamic_cast<TrophiesAllAchievedObjective*>(trophy.activeTierObjective.get());
    return waitsForTheOthers ? 0 : trophy.maxTier;
  });
}

int TrophiesAllAchievedObjective::GetCurrentAmount() const {
  return SumOverTrophies(
      [](const ActiveTrophy& trophy) { return trophy.isReadyForClaim ? trophy.achievedTier : trophy.claimedTier; });
}

BaseObjective::Replacements& TrophiesAllAchievedObjective::GetLocalizationReplacements() const {
  Replacements& replacements = BaseTrophiesObjective::GetLocalizationReplacements();
  replacements["category"] = LocalizationManager::instance().GetPrefixedText("TrophyCategoryName_", trophyCategory);
  return replacements;
}

int TrophiesClaimedObjective::GetRequiredAmount() const {
  return IsFieldSet(count != UNSET, "count") ? count : 0;
}

int TrophiesClaimedObjective::GetCurrentAmount() const {
  return SumOverTrophies([](const ActiveTrophy& trophy) { return trophy.isClaimed ? 1 : 0; });
}
