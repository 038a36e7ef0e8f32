#pragma once

#include <memory>
#include <vector>

#include "foundation/config/IPrerequisite.h"

class IReward;

// Worlds, scenes and stages count from 1. A question about one that does not exist gives 0 or null, with a
// warning.

class ProgressionSceneConfig {
 public:
  std::vector<int> stages;  ///< the marks that each requires

  int GetStageCount() const { return int(stages.size()); }
  int GetMarksRequired(int stage) const;
  int GetTotalMarksRequired() const;

  BOOST_DESCRIBE_CLASS(ProgressionSceneConfig, (), (stages), (), ())
};

class ProgressionWorldConfig {
 public:
  int world = 0;  ///< for the reader: its place in the list decides
  std::vector<ProgressionSceneConfig> scenes;

  int GetSceneCount() const { return int(scenes.size()); }
  const ProgressionSceneConfig* GetSceneConfig(int scene) const;
  int GetStageCount(int scene) const;
  int GetMarksRequired(int scene, int stage) const;
  int GetTotalMarksRequired() const;
  int GetTotalMarksRequiredForScene(int scene) const;
  int GetTotalMarksRequiredToScene(int scene) const;  ///< of the scenes before it

  BOOST_DESCRIBE_CLASS(ProgressionWorldConfig, (), (world, scenes), (), ())
};

class RewardChestConfig {
 public:
  int amountRequired = 0;
  std::shared_ptr<IReward> reward;

  BOOST_DESCRIBE_CLASS(RewardChestConfig, (), (amountRequired, reward), (), ())
};

using RewardChestConfigs = std::vector<std::shared_ptr<RewardChestConfig>>;

/// The way through the core crossword mode, and the chests along it.
class ProgressionConfig {
 public:
  std::vector<ProgressionWorldConfig> worlds;
  /// While these pass, as an absent list does, a win earns one mark and the chest counts objectives.
  Prerequisites levelsAsMarksPrereqs;
  Prerequisites rewardChestFeatureButtonPrereqs;
  RewardChestConfigs rewardChestConfigs;
  float comicRevealContinueDelayTime = 2.66f;  ///< seconds

  const std::vector<ProgressionWorldConfig>& GetWorlds() const { return worlds; }
  int GetWorldCount() const { return int(worlds.size()); }
  const ProgressionWorldConfig* GetWorldConfig(int world) const;
  int GetSceneCount(int world) const;
  const ProgressionSceneConfig* GetSceneConfig(int world, int scene) const;
  int GetStageCount(int world, int scene) const;
  int GetMarksRequired(int world, int scene, int stage) const;
  int GetTotalMarksRequired(int world, int scene) const;  ///< to get to the scene's beginning

  BOOST_DESCRIBE_CLASS(ProgressionConfig, (),
                       (worlds, levelsAsMarksPrereqs, rewardChestFeatureButtonPrereqs, rewardChestConfigs,
                        comicRevealContinueDelayTime),
                       (), ())
};
