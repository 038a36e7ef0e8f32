/*
 * Rewrites the saved progression so that it looks as if the player had reached a given point.
 * Places, star totals and level numbers are each converted into a pair of stars and completed
 * levels, and Go applies that pair to the progression, statistics, chest, opening levels and
 * trophies. The script commands at the end call the same public functions.
 */
#include "crossword/level/Progress.h"

#include <algorithm>
#include <cmath>

#include "crossword/level/CrossLevelManager.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "rewards/trophies/Trophies.h"
#include "stage/Script.h"

namespace {

constexpr int OBJECTIVES_OF_A_LEVEL = 3;  // in the style "Collect"

float GetMarksOfALevel() {
  return ProgressionManager::instance().IsUsingLevelsAsMarks() ? 1 : 2.6f;
}

// Asks for the scene after the last one, because the total required for a scene covers only what
// comes before it.
int GetAllStars() {
  const auto& progression = ProgressionManager::instance();
  const int lastWorld = progression.GetWorldCount();
  return progression.GetTotalMarksRequired(lastWorld, progression.GetSceneCount(lastWorld) + 1);
}

void UseUpOpeningLevels(int levelsCompleted) {
  auto& levels = CrossLevelManager::instance();
  levels.ResetAllUsedLevels();
  levels.ResetUsedLevelTags();
  const auto opening = levels.levelsDifficultyConfig->GetLevelDifficultyConfig(0);
  // Takes one level for each one completed and stops when the opening ones run out, so a high
  // level number costs no extra rounds.
  for (int level = 0; level < levelsCompleted; ++level)
    if (!levels.GetPreGeneratedLevels().Take(*opening, "")) break;
}

void FillChest() {
  auto& progression = ProgressionManager::instance();
  int amount = progression.GetTotalRewardChestAmount();
  const auto current = progression.GetRewardChestConfig(/*current=*/true);
  if (!current) return;
  for (const auto& chest : progression.GetRewardChestConfigs()) {
    if (chest == current) break;
    if (chest) amount -= chest->amountRequired;
  }
  // What is left after the earlier chests goes into the current one. With chests of 10 and 20
  // before a current one of 30, a total of 100 leaves 70, and 70 % 30 = 10.
  progression.ModifyRewardChestAmount(amount % current->amountRequired, /*saveUser=*/true);
}

void Go(int stars, int levelsCompleted) {
  auto& progression = ProgressionManager::instance();
  progression.ResetProgression();
  if (stars > 0) progression.AddMarks(stars, /*saveUser=*/true);
  progression.SetRevealStage(false, /*saveUser=*/true);
  progression.SetMapPosition(progression.GetPosition(), /*saveUser=*/true);
  // Comes after the stars are added, as it is their share of all stars, from 0 to 1.
  progression.SetDifficulty(float(progression.GetTotalMarks()) / GetAllStars(), /*saveUser=*/true);

  auto& statistics = StatisticManager::instance();
  statistics.SetAllStatisticsContexts(StatisticName::CROSS_LEVELS_COMPLETED, levelsCompleted,
                                      /*saveUser=*/true);
  if (progression.IsUsingLevelsAsMarks())
    statistics.SetAllStatisticsContexts(StatisticName::CROSS_OBJECTIVE_COLLECTED,
                                        OBJECTIVES_OF_A_LEVEL * levelsCompleted, /*saveUser=*/true);
  FillChest();

  CrossLevelManager::instance().SetCoreCrossLevel(nullptr, /*saveUser=*/true);
  UseUpOpeningLevels(levelsCompleted);
  Trophies::SkipEarnedTiers();
}

const ScriptCommand g_progress("progress 2 3 1", "puts the player at that world, scene and stage",
                               [](Stage&, Arguments arguments) {
                                 // Arguments are taken from the end, so "progress 2 3 1" yields
                                 // stage 1, then scene 3, and world 2 last.
                                 const int stage = arguments.LastNumber(), scene = arguments.LastNumber();
                                 Progress::GoTo({int(arguments.LastNumber()), scene, stage});
                               });
const ScriptCommand g_stars("stars 45", "the same, by the stars earned; 9999 opens the league",
                            [](Stage&, Arguments arguments) { Progress::GoToStars(arguments.LastNumber()); });
const ScriptCommand g_level("level 120", "the same, by the number of the next level",
                            [](Stage&, Arguments arguments) { Progress::GoToLevel(arguments.LastNumber()); });

}  // namespace

void Progress::GoTo(ProgressionPosition position) {
  const auto& progression = ProgressionManager::instance();
  const auto [world, scene, stage] = position;
  if (std::min({world, scene, stage}) < 1 || !progression.IsValidProgressionLevel(world, scene, stage))
    throw StageError("there is no such stage");

  // Stars for all earlier scenes, then for each stage before the wanted one: stage 3 adds stages 1
  // and 2.
  int stars = progression.GetTotalMarksRequired(world, scene);
  for (int earlier = 1; earlier < stage; ++earlier)
    stars += progression.GetMarksRequired(world, scene, earlier);
  GoToStars(stars);
}

void Progress::GoToStars(int totalMarks) {
  const int stars = std::clamp(totalMarks, 0, GetAllStars());
  // Rounds up: at 2.6 stars a level, 45 stars take 17.3 and so 18 levels.
  Go(stars, int(std::ceil(stars / GetMarksOfALevel())));
}

void Progress::GoToLevel(int level) {
  const int completed = std::max(level - 1, 0);
  // Level 120 means 119 completed and 309 stars. The cap of one below the total keeps high numbers
  // out of the league.
  Go(std::min(int(completed * GetMarksOfALevel()), GetAllStars() - 1), completed);
}

void Progress::GoToLeague() {
  GoToStars(GetAllStars());
}
