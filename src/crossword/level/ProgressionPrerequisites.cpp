/*
 * Answers conditions about the player's progression from ProgressionManager and can force them to
 * hold. The number conditions read one value for the comparison in their base class, and forcing
 * one writes through the manager with a save. Total marks and the maxed state have no single
 * setter, so these two move the position instead.
 */
#include "crossword/level/ProgressionPrerequisites.h"

#include "crossword/level/ProgressionManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(BaseProgressionPrerequisite)
REGISTER_TYPE(ProgressionWorldPrerequisite)
REGISTER_TYPE(ProgressionScenePrerequisite)
REGISTER_TYPE(ProgressionStagePrerequisite)
REGISTER_TYPE(ProgressionMarksPrerequisite)
REGISTER_TYPE(ProgressionTotalMarksPrerequisite)
REGISTER_TYPE(ProgressionMaxedPrerequisite)

BasePrerequisite::Replacements BaseProgressionPrerequisite::GetLocalizationReplacements() const {
  // The pair is the field's name and its configured number as text, such as "world" and "3".
  return {{GetFieldName(), std::to_string(GetConfiguredValue())}};
}

std::optional<int> ProgressionWorldPrerequisite::GetCurrentValue() const {
  return ProgressionManager::instance().GetWorld();
}

bool ProgressionWorldPrerequisite::SetCurrentValue(int value) {
  ProgressionManager::instance().SetWorld(value, /*saveUser=*/true);
  return true;
}

std::optional<int> ProgressionScenePrerequisite::GetCurrentValue() const {
  return ProgressionManager::instance().GetScene();
}

bool ProgressionScenePrerequisite::SetCurrentValue(int value) {
  ProgressionManager::instance().SetScene(value, /*saveUser=*/true);
  return true;
}

std::optional<int> ProgressionStagePrerequisite::GetCurrentValue() const {
  return ProgressionManager::instance().GetStage();
}

bool ProgressionStagePrerequisite::SetCurrentValue(int value) {
  ProgressionManager::instance().SetStage(value, /*saveUser=*/true);
  return true;
}

std::optional<int> ProgressionMarksPrerequisite::GetCurrentValue() const {
  return ProgressionManager::instance().GetMarks();
}

bool ProgressionMarksPrerequisite::SetCurrentValue(int value) {
  ProgressionManager::instance().SetMarks(value, /*saveUser=*/true);
  return true;
}

std::optional<int> ProgressionTotalMarksPrerequisite::GetCurrentValue() const {
  return ProgressionManager::instance().GetTotalMarks();
}

bool ProgressionTotalMarksPrerequisite::SetCurrentValue(int value) {
  auto& progression = ProgressionManager::instance();
  // AddMarks counts from the current position, so that goes back to the start first. The save is
  // left to the next call.
  progression.SetPosition({1, 1, 1}, /*saveUser=*/false);
  // Marks still in the stage would otherwise count on top of the value.
  progression.SetMarks(0, /*saveUser=*/true);
  if (value != 0) progression.AddMarks(value, /*saveUser=*/true);
  return true;
}

bool ProgressionMaxedPrerequisite::Holds() const {
  return ProgressionManager::instance().ProgressionMaxed() == value;
}

bool ProgressionMaxedPrerequisite::Force(bool passes) {
  // With `value` false, passing means not being maxed: Force(true) compares true with false and
  // resets the progression, while Force(false) goes to the last stage.
  SetMaxProgression(passes == value);
  return true;
}

void ProgressionMaxedPrerequisite::SetMaxProgression(bool maxProgress) {
  auto& progression = ProgressionManager::instance();
  if (!maxProgress) return progression.ResetProgression();

  // Scenes are counted in the last world, and stages in that world's last scene, since each may
  // have its own number.
  const int world = progression.GetWorldCount(), scene = progression.GetSceneCount(world);
  progression.SetPosition({world, scene, progression.GetStageCount(world, scene)}, /*saveUser=*/true);
}
