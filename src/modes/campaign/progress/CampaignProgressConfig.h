#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Type.h"

/// A world is a list of stages, and a stage a list of levels' names. Indices count from 0; what lies beyond a
/// list is empty.
struct CampaignWorldConfig {
  std::string name;  ///< its key in the save, the texts, the leaderboards and the plates' difficulty
  std::string sceneryTemplateName;
  int ranksPerLevel = 0;
  std::vector<std::vector<std::string>> stages;

  int GetStageCount() const { return int(stages.size()); }
  const std::vector<std::string>& GetLevels(int stageIndex) const;
  int GetLevelCount(int stageIndex) const { return int(GetLevels(stageIndex).size()); }
  std::string GetLevelName(int stageIndex, int levelIndex) const;
  int GetLevelNumber(int stageIndex, int levelIndex) const;  ///< within the world, from 1

  int GetMaxRankForStage(int stageIndex) const { return GetLevelCount(stageIndex) * ranksPerLevel; }
  int GetMaxRank() const;

  bool IsLastLevel(int stageIndex, int levelIndex) const;
  bool IsLastLevelForStage(int stageIndex, int levelIndex) const;

  BOOST_DESCRIBE_CLASS(CampaignWorldConfig, (), (name, sceneryTemplateName, ranksPerLevel, stages), (), ())
};

struct CampaignProgressConfig {
  int pointsPerExtraMove = 0;                           ///< for each move that a winner has left
  OrderedMap<std::string, std::string> levelTutorials;  ///< by the level's name
  std::vector<std::shared_ptr<CampaignWorldConfig>> worlds;

  int GetMaxRank() const;

  BOOST_DESCRIBE_CLASS(CampaignProgressConfig, (), (pointsPerExtraMove, levelTutorials, worlds), (), ())
};
