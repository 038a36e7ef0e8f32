#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/ConditionalConfig.h"

class IInterpolation;

/// A bucket: what the levels of one difficulty are like.
class CrossLevelDifficultyConfig {
 public:
  int level = 0;  ///< of a timed bucket: it serves from so many levels completed in the run
  float levelDifficulty = 0;
  float minAverageWordDifficulty = 0, maxAverageWordDifficulty = 0;  ///< of all words of a plate
  float maxWordDifficulty = 0;                                       ///< of a word on the grid
  int minPlateSize = 0, maxPlateSize = 0;
  int minWords = 0, maxWords = 0;  ///< without the challenge words
  int minChallengeWords = 0;
  int minWordLength = 0;
  std::vector<std::string> preGeneratedLevelKeys;  ///< the core mode uses these up, in order, first
  bool reusePreGeneratedLevels = false;            ///< the last key starts over

  BOOST_DESCRIBE_CLASS(CrossLevelDifficultyConfig, (),
                       (level, levelDifficulty, minAverageWordDifficulty, maxAverageWordDifficulty,
                        maxWordDifficulty, minPlateSize, maxPlateSize, minWords, maxWords, minChallengeWords,
                        minWordLength, preGeneratedLevelKeys, reusePreGeneratedLevels),
                       (), ())
};

/// Makes core levels easier or harder while its conditions pass.
class OffsetDifficultyConfig : public ConditionalConfig {
 public:
  std::string name;
  float offset = 0;

  BOOST_DESCRIBE_CLASS(OffsetDifficultyConfig, (ConditionalConfig), (name, offset), (), ())
};

class StageDifficultyConfig {
 public:
  float minimumLevelDifficulty = 0;
  std::vector<std::string> mechanicNames;  ///< a core level draws one of them

  BOOST_DESCRIBE_CLASS(StageDifficultyConfig, (), (minimumLevelDifficulty, mechanicNames), (), ())
};

/// The difficulty tables of all crossword modes. Each question gives none where its table is missing.
class CrossLevelsDifficultyConfig {
 public:
  using Bucket = std::shared_ptr<CrossLevelDifficultyConfig>;

  std::vector<Bucket> levelDifficulties;       ///< core, league and events; by ascending `levelDifficulty`
  std::vector<Bucket> timedLevelDifficulties;  ///< by ascending `level`
  std::shared_ptr<IInterpolation> leagueLevelDifficultyByLevelInterpolation;  ///< must be linear
  bool shouldLoopLeagueDifficulty = false;
  std::map<int, float> difficultyDeltaByLevelRank;  ///< how a core win moves the player's difficulty
  /// By world, scene and stage. A stage without an entry gets no levels.
  std::map<int, std::map<int, std::map<int, std::shared_ptr<StageDifficultyConfig>>>> stageDifficultyConfigs;
  std::vector<std::shared_ptr<OffsetDifficultyConfig>> offsetDifficultyByLevelConfigs;
  std::shared_ptr<IInterpolation> levelDifficultyByLevelInterpolation;  ///< by the core level's number

  Bucket GetLevelDifficultyConfig(float levelDifficulty) const;
  /// That for which the levels of the key are made: the others name it later in their lists, as a reserve.
  Bucket GetLevelDifficultyConfigOfKey(const std::string& preGeneratedLevelKey) const;
  Bucket GetLeagueLevelDifficultyConfig(int level) const;
  Bucket GetTimedLevelDifficultyConfig(int level) const;
  std::shared_ptr<StageDifficultyConfig> GetStageDifficultyConfig(int world, int scene, int stage) const;
  std::shared_ptr<OffsetDifficultyConfig> GetOffsetDifficultyConfig() const;  ///< the first that passes
  float GetDifficultyDelta(int stars) const;

  BOOST_DESCRIBE_CLASS(CrossLevelsDifficultyConfig, (),
                       (levelDifficulties, timedLevelDifficulties, leagueLevelDifficultyByLevelInterpolation,
                        shouldLoopLeagueDifficulty, difficultyDeltaByLevelRank, stageDifficultyConfigs,
                        offsetDifficultyByLevelConfigs, levelDifficultyByLevelInterpolation),
                       (), ())
};
