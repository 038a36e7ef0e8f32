#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/core/OrderedMap.h"
#include "foundation/interpolation/IInterpolation.h"
#include "foundation/managers/FeatureManager.h"

struct CampaignStageAlphaPlateDifficultyConfig {
  float difficultyRange = 0;  ///< its width; 0 leaves that to the document
  std::shared_ptr<IInterpolation> difficultyByLevelInterpolation;  ///< its middle, by the level's index

  BOOST_DESCRIBE_CLASS(CampaignStageAlphaPlateDifficultyConfig, (),
                       (difficultyRange, difficultyByLevelInterpolation), (), ())
};

struct CampaignAlphaPlateDifficultyConfig {
  using Stages = std::map<int, std::shared_ptr<CampaignStageAlphaPlateDifficultyConfig>>;

  OrderedMap<std::string, Stages> stageAlphaPlateDifficulty;  ///< by world
  float defaultDifficultyRange = 0;

  BOOST_DESCRIBE_CLASS(CampaignAlphaPlateDifficultyConfig, (),
                       (stageAlphaPlateDifficulty, defaultDifficultyRange), (), ())
};

/// How hard the plates of a campaign level are, on a scale from 0 to 10.
class CampaignAlphaPlateDifficultyManager
    : public FeatureManager<CampaignAlphaPlateDifficultyManager, CampaignAlphaPlateDifficultyConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load campaign plate difficulty config.";

  static constexpr float DIFFICULTY_DEFAULT_MAX = 5;

  /// From x to y, for the selected level. Where the document is silent, the easier half of the scale.
  Vector2 GetPlateDifficultyRangeForCurrentLevel() const;

  BOOST_DESCRIBE_CLASS(CampaignAlphaPlateDifficultyManager, (FeatureManager), (), (), ())

 private:
  const CampaignStageAlphaPlateDifficultyConfig* FindStage(const std::string& worldName,
                                                           int stageIndex) const;
};
