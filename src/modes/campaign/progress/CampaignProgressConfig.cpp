/*
 * Answers lookups in the configured worlds, stages and levels. GetLevels is the one bounds check
 * for stages: a stage outside the list gives a shared empty list, so counts, ranks and names built
 * on it come out as 0 or empty.
 */
#include "modes/campaign/progress/CampaignProgressConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(CampaignWorldConfig)
REGISTER_TYPE(CampaignProgressConfig)

const std::vector<std::string>& CampaignWorldConfig::GetLevels(int stageIndex) const {
  static const std::vector<std::string> none;
  return stageIndex >= 0 && stageIndex < GetStageCount() ? stages[stageIndex] : none;
}

std::string CampaignWorldConfig::GetLevelName(int stageIndex, int levelIndex) const {
  return levelIndex >= 0 && levelIndex < GetLevelCount(stageIndex) ? stages[stageIndex][levelIndex] : "";
}

// Adds up the earlier stages, then the one-based position. With stages of 5 and 4 levels, stage 1,
// level 2 gives 3 + 5 = 8. The level index itself is not checked against its stage.
int CampaignWorldConfig::GetLevelNumber(int stageIndex, int levelIndex) const {
  int number = levelIndex + 1;
  for (int stage = 0; stage < stageIndex; ++stage) number += GetLevelCount(stage);
  return number;
}

int CampaignWorldConfig::GetMaxRank() const {
  int rank = 0;
  for (int stage = 0; stage < GetStageCount(); ++stage) rank += GetMaxRankForStage(stage);
  return rank;
}

bool CampaignWorldConfig::IsLastLevel(int stageIndex, int levelIndex) const {
  return stageIndex + 1 == GetStageCount() && IsLastLevelForStage(stageIndex, levelIndex);
}

bool CampaignWorldConfig::IsLastLevelForStage(int stageIndex, int levelIndex) const {
  return levelIndex + 1 == GetLevelCount(stageIndex);
}

int CampaignProgressConfig::GetMaxRank() const {
  int rank = 0;
  for (const auto& world : worlds)
    if (world) rank += world->GetMaxRank();
  return rank;
}
