#pragma once

#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "economy/conditions/ConditionalConfig.h"
#include "economy/rewards/IReward.h"
#include "engine/core/OrderedMap.h"

class IInterpolation;
class LevelCompleteRewardConfig;
class ResourceCost;

/// When a player seems stuck enough to be offered cheaper hints for a video: all of these must be met.
class CrossLevelsHintCostReductionConfig {
 public:
  float minDifficulty = 0;
  float minIdleTime = 0;  ///< seconds since the last attempt to spell
  int minMisspelledWords = 0;
  Prerequisites prereqs;

  BOOST_DESCRIBE_CLASS(CrossLevelsHintCostReductionConfig, (),
                       (minDifficulty, minIdleTime, minMisspelledWords, prereqs), (), ())
};

class CrossLevelsExtraWordsConfig {
 public:
  std::shared_ptr<IInterpolation> difficultyCurve;  ///< the words that a goal asks for, by player difficulty
  Rewards rewards;

  BOOST_DESCRIBE_CLASS(CrossLevelsExtraWordsConfig, (), (difficultyCurve, rewards), (), ())
};

using LevelCompleteRewardConfigs = std::vector<std::shared_ptr<LevelCompleteRewardConfig>>;

/// What all crossword modes share. Mind that an absent list of conditions passes.
class CrossLevelsConfig : public ConditionalConfig {
 public:
  OrderedMap<std::string, std::string> levelsByKey;  ///< the names of the level files
  Prerequisites comboModePrereqs;
  Prerequisites firstWordLetterPrereqs;
  int maxCombo = 0;
  std::vector<float> levelRankPercentages;  ///< three
  Prerequisites objectivePrereqs;
  std::shared_ptr<CrossLevelsHintCostReductionConfig> hintCostReductionConfig;
  std::shared_ptr<CrossLevelsExtraWordsConfig> extraWordsConfig;
  std::vector<LevelCompleteRewardConfigs> levelCompleteRewards;  ///< for one, two and three marks
  LevelCompleteRewardConfigs leagueLevelCompleteRewards;
  std::string levelDifficultyConfig;  ///< the name of the file with the difficulty tables
  int progressScorePerRank = 500;
  int minimumSpellLength = 3;
  bool shouldSaveLevels = false;  ///< the last generated one, for developers to replay
  std::vector<std::string> progressionTutorialNames;
  int leagueCrossLevelResourceMechanicAmount = 1;
  std::shared_ptr<ResourceCost> costToPlayTimedLevel;
  int timedCrossLevelResourceMechanicAmount = 1;
  int timedCrossLevelExtraWordResourceAmount = 1;
  int timedCrossLevelSeconds = 60;
  float timedCrossLevelIntroAudioOffsetTime = 14;

  BOOST_DESCRIBE_CLASS(CrossLevelsConfig, (ConditionalConfig),
                       (levelsByKey, comboModePrereqs, firstWordLetterPrereqs, maxCombo, levelRankPercentages,
                        objectivePrereqs, hintCostReductionConfig, extraWordsConfig, levelCompleteRewards,
                        leagueLevelCompleteRewards, levelDifficultyConfig, progressScorePerRank,
                        minimumSpellLength, shouldSaveLevels, progressionTutorialNames,
                        leagueCrossLevelResourceMechanicAmount, costToPlayTimedLevel,
                        timedCrossLevelResourceMechanicAmount, timedCrossLevelExtraWordResourceAmount,
                        timedCrossLevelSeconds, timedCrossLevelIntroAudioOffsetTime),
                       (), ())
};
