#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/managers/FeatureManager.h"
#include "modes/campaign/progress/CampaignProgressConfig.h"
#include "modes/campaign/progress/CampaignProgressModel.h"

/// The campaign's worlds, stages and levels, and the player's best result in each. What is not configured or
/// was never played reads as 0, empty or none.
class CampaignProgressManager : public FeatureManager<CampaignProgressManager, CampaignProgressConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load campaign progress config.";

  // --- the campaign
  const std::vector<std::string>& worldNames() const { return m_worldNames; }
  std::shared_ptr<CampaignWorldConfig> GetWorldConfig(const std::string& worldName) const;
  std::string GetNextWorldName(const std::string& worldName) const;
  std::string GetLevelName(const std::string& worldName, int stageIndex, int levelIndex) const;
  int GetLevelNumber(const std::string& worldName, int stageIndex, int levelIndex) const;
  int GetLevelCountForStage(const std::string& worldName, int stageIndex) const;
  int GetMaxRank() const { return m_config ? m_config->GetMaxRank() : 0; }
  int GetMaxRankForWorld(const std::string& worldName) const;
  int GetMaxRankForStage(const std::string& worldName, int stageIndex) const;
  int GetPointsPerExtraMove() const { return m_config ? m_config->pointsPerExtraMove : 0; }
  std::string GetLevelTutorialName(const std::string& levelName) const;

  // --- the save; `createIfEmpty` also makes all entries that lead to the one asked for
  std::shared_ptr<CampaignProgressModel> GetProgressModel() const;
  std::shared_ptr<CampaignWorldModel> GetWorldModel(const std::string& worldName,
                                                    bool createIfEmpty = false) const;
  std::shared_ptr<CampaignStageModel> GetStageModel(const std::string& worldName, int stageIndex,
                                                    bool createIfEmpty = false) const;
  std::shared_ptr<CampaignLevelModel> GetLevelModel(const std::string& worldName, int stageIndex,
                                                    int levelIndex, bool createIfEmpty = false) const;

  // --- what the player has reached
  int GetEarnedRank() const;
  int GetEarnedRankForWorld(const std::string& worldName) const;
  int GetEarnedRankForStage(const std::string& worldName, int stageIndex) const;
  int GetEarnedRankForLevel(const std::string& worldName, int stageIndex, int levelIndex) const;
  int GetTotalScoreForWorld(const std::string& worldName) const;
  int GetHighScoreForLevel(const std::string& worldName, int stageIndex, int levelIndex) const;
  /// A world's first level is open; any other once the one before it has earned a mark.
  bool IsLevelUnlocked(const std::string& worldName, int stageIndex, int levelIndex) const;
  int GetHighestUnlockedStageIndex(const std::string& worldName) const;  ///< -1 when it has no stages

  /// Keeps the best rank and the best score, which may come from different games.
  void UpdateLevelProgress(const std::string& worldName, int stageIndex, int levelIndex, int rank, int score);
  bool HasSeenStageReveal(const std::string& worldName, int stageIndex) const;
  void SetStageRevealSeen(const std::string& worldName, int stageIndex, bool hasSeen);

  // --- for developers
  /// Gives all levels before it a mark. It queues no save.
  void UnlockLevel(const std::string& worldName, int targetStage, int targetLevel);
  void UnlockAllLevels();
  void ResetAllLevels();

  // --- names for the player
  std::string LocalizeWorld(const std::string& worldName) const;
  std::string LocalizeStage(const std::string& worldName, int stageIndex) const;
  std::string LocalizeLevel(const std::string& worldName, int stageIndex, int levelIndex) const;

  BOOST_DESCRIBE_CLASS(CampaignProgressManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;

  void OnProgressChanged();

  std::vector<std::string> m_worldNames;
  OrderedMap<std::string, std::shared_ptr<CampaignWorldConfig>> m_worldConfigsByName;
};
