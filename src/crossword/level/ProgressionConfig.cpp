/*
 * Tells how many marks the stages, scenes and worlds of the crossword way require. A question goes
 * down from the whole way to a world, a scene and a stage, and a missing step on that path ends it
 * with 0 or null. GetNumbered turns the numbers that count from 1 into list places, and
 * GetTotalBefore adds up what lies ahead of a number. Nothing is cached, so sums follow the lists
 * as they are.
 */
#include "crossword/level/ProgressionConfig.h"

#include <fmt/core.h>

#include <numeric>

#include "economy/rewards/IReward.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(ProgressionSceneConfig)
REGISTER_TYPE(ProgressionWorldConfig)
REGISTER_TYPE(RewardChestConfig)
REGISTER_TYPE(ProgressionConfig)

namespace {

/// The entry with that number; `noun` is what the list holds, `wanted` what the warning calls the answer.
template <class T>
const T* GetNumbered(const std::vector<T>& list, int number, const char* noun, const char* wanted) {
  // Number 1 is the entry at index 0. The pointer leads into the list itself and holds only as
  // long as the list is not changed.
  if (number >= 1 && number <= std::ssize(list)) return &list[number - 1];
  if (list.empty())
    Log::Warning(fmt::format("Cannot get {}; {}s is null or empty.", wanted, noun));
  else
    Log::Warning(fmt::format("Cannot get {}; {} is out of range {}.", wanted, noun, number));
  return nullptr;
}

template <class T>
int GetTotalBefore(const std::vector<T>& list, int number) {
  // Number 3 adds the entries at index 0 and 1; number 1 or less adds nothing. A number past the
  // end adds the whole list, without a warning.
  int total = 0;
  for (int i = 0; i + 1 < number && i < std::ssize(list); ++i) total += list[i].GetTotalMarksRequired();
  return total;
}

}  // namespace

// --- a scene

int ProgressionSceneConfig::GetMarksRequired(int stage) const {
  // A stage that requires 0 marks and a stage that does not exist both give 0; only the second
  // logs a warning.
  const int* marks = GetNumbered(stages, stage, "stage", "marks");
  return marks ? *marks : 0;
}

int ProgressionSceneConfig::GetTotalMarksRequired() const {
  return std::accumulate(stages.begin(), stages.end(), 0);
}

// --- a world

const ProgressionSceneConfig* ProgressionWorldConfig::GetSceneConfig(int scene) const {
  return GetNumbered(scenes, scene, "scene", "scene config");
}

int ProgressionWorldConfig::GetStageCount(int scene) const {
  const auto* config = GetSceneConfig(scene);
  return config ? config->GetStageCount() : 0;
}

int ProgressionWorldConfig::GetMarksRequired(int scene, int stage) const {
  const auto* config = GetSceneConfig(scene);
  return config ? config->GetMarksRequired(stage) : 0;
}

int ProgressionWorldConfig::GetTotalMarksRequired() const {
  // One past the last scene puts all of them before it, so the sum covers the whole world.
  return GetTotalMarksRequiredToScene(GetSceneCount() + 1);
}

int ProgressionWorldConfig::GetTotalMarksRequiredForScene(int scene) const {
  const auto* config = GetSceneConfig(scene);
  return config ? config->GetTotalMarksRequired() : 0;
}

int ProgressionWorldConfig::GetTotalMarksRequiredToScene(int scene) const {
  return GetTotalBefore(scenes, scene);
}

// --- the whole way

const ProgressionWorldConfig* ProgressionConfig::GetWorldConfig(int world) const {
  return GetNumbered(worlds, world, "world", "world config");
}

int ProgressionConfig::GetSceneCount(int world) const {
  const auto* config = GetWorldConfig(world);
  return config ? config->GetSceneCount() : 0;
}

const ProgressionSceneConfig* ProgressionConfig::GetSceneConfig(int world, int scene) const {
  const auto* config = GetWorldConfig(world);
  return config ? config->GetSceneConfig(scene) : nullptr;
}

int ProgressionConfig::GetStageCount(int world, int scene) const {
  const auto* config = GetWorldConfig(world);
  return config ? config->GetStageCount(scene) : 0;
}

int ProgressionConfig::GetMarksRequired(int world, int scene, int stage) const {
  const auto* config = GetWorldConfig(world);
  return config ? config->GetMarksRequired(scene, stage) : 0;
}

int ProgressionConfig::GetTotalMarksRequired(int world, int scene) const {
  const auto* config = GetWorldConfig(world);
  // If the first world requires 10 marks and the second world's first scene 5, world 2 and scene 2
  // give 15. A world past the end gives the total of all worlds.
  return GetTotalBefore(worlds, world) + (config ? config->GetTotalMarksRequiredToScene(scene) : 0);
}
