#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "foundation/managers/BaseModel.h"

/// The player's best results in a campaign level.
class CampaignLevelModel : public BaseModel {
 public:
  int rank = 0;  ///< marks; 0 until the level is won
  int score = 0;

  BOOST_DESCRIBE_CLASS(CampaignLevelModel, (BaseModel), (rank, score), (), ())
};

class CampaignStageModel : public BaseModel {
 public:
  std::vector<std::shared_ptr<CampaignLevelModel>> levels;
  bool stageRevealSeen = false;

  int GetEarnedRank() const;
  int GetTotalScore() const;

  BOOST_DESCRIBE_CLASS(CampaignStageModel, (BaseModel), (levels, stageRevealSeen), (), ())
};

class CampaignWorldModel : public BaseModel {
 public:
  std::vector<std::shared_ptr<CampaignStageModel>> stages;

  int GetEarnedRank() const;
  int GetTotalScore() const;

  BOOST_DESCRIBE_CLASS(CampaignWorldModel, (BaseModel), (stages), (), ())
};

/// The campaign in the player save. It holds only the worlds, stages and levels that were played.
class CampaignProgressModel : public BaseModel {
 public:
  OrderedMap<std::string, std::shared_ptr<CampaignWorldModel>> worlds;  ///< by name

  int GetEarnedRank() const;

  BOOST_DESCRIBE_CLASS(CampaignProgressModel, (BaseModel), (worlds), (), ())
};
