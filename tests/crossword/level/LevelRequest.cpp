/*
 * Starts the manager's routine, lets the stage run until generation is over and returns the entry,
 * which tests as false if no level could be had.
 */
#include "crossword/level/LevelRequest.h"

#include "stage/Stage.h"

CrossLevelManager::Entry LevelRequest::Supply(Stage& stage) {
  auto& levels = CrossLevelManager::instance();
  const auto result = std::make_shared<CrossLevelManager::Entry>();
  RoutineHandle supply = levels.StartRoutine(levels.GetCrossword(*this, result));
  stage.WaitUntil([&] { return !levels.IsGeneratingLevel(); }, "a level");
  supply.Stop();
  return *result;
}

void LevelRequest::PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) {
  if (placeMechanics) placeMechanics(level, grid);
}
