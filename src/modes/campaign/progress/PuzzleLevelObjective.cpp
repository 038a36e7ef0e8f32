/*
 * Measures a level's goal by comparing a required amount with a statistic of the running level,
 * and finds its icon by the statistic's name.
 */
#include "modes/campaign/progress/PuzzleLevelObjective.h"

#include "content/assets/SpriteManager.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(PuzzleLevelObjective)

const std::vector<std::string> PuzzleLevelObjective::allowedObjectives = {
    "CollectGoals",      "CollectGoodBalloons", "CollectBadBalloons", "CollectStones",
    "CollectPointGates", "SpellWordLength_3",   "SpellWordLength_4",  "SpellWordLength_5",
    "SpellWordLength_6", "SpellWordLength_7"};

// An amount of 0 counts as a field left unset.
int PuzzleLevelObjective::GetRequiredAmount() const {
  return IsFieldSet(amount != 0, "amount") ? amount : 0;
}

int PuzzleLevelObjective::GetCurrentAmount() const {
  // Without a name there is no statistic to ask for, so the progress reads as 0 and the lookup is
  // skipped.
  if (!IsFieldSet(!name.empty(), "name")) return 0;
  return StatisticManager::instance().GetStatisticValue(name, StatisticContext::Level);
}

std::shared_ptr<Sprite> PuzzleLevelObjective::LoadSprite() const {
  return SpriteManager::instance().LoadPrefixedSprite("PuzzleLevelObjectiveIcon_", name);
}
