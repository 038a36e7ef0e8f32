#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "engine/core/Event.h"
#include "foundation/managers/BaseManager.h"

class PuzzleLevelConfig;
struct CampaignWorldConfig;

/// Which level of the campaign is selected, and the levels' documents.
class CampaignManager : public BaseManager<CampaignManager> {
 public:
  static constexpr const char* LEVELS_DIRECTORY = "config/campaign_levels";
  static constexpr const char* DEFAULT_LEVEL = "default";  ///< serves for a level without a document

  inline static Event<const std::string&> worldSelectedEvent;

  Routine PreInitialize();
  Routine Initialize();
  Routine Reset(bool initialize);

  /// Players are not offered the campaign: only the developers' tools lead to it.
  bool IsEnabled() const { return false; }
  bool IsReady() const { return false; }

  // --- the selection
  const std::string& selectedWorldName() const { return m_selected.worldName; }
  int selectedStageIndex() const { return m_selected.stageIndex; }
  int selectedLevelIndex() const { return m_selected.levelIndex; }
  std::shared_ptr<CampaignWorldConfig> GetSelectedWorldConfig() const;
  std::string GetSelectedLevelName() const;
  int GetSelectedLevelHighScore() const;
  std::shared_ptr<PuzzleLevelConfig> GetSelectedLevelConfig();

  void SelectWorld(const std::string& worldName);  ///< another one, at its first level
  void SelectLevel(int stageIndex, int levelIndex);
  void SelectNextLevel();  ///< across stages and worlds; the very last level stays selected
  bool IsNextLevelUnlocked() const;
  /// Whether the next level begins a stage that has not been revealed to the player.
  bool CanSeeNextStageUnlock() const;

  // --- the documents; each is shared by all who ask, and a faulty one is an error when it is first read
  std::shared_ptr<PuzzleLevelConfig> GetLevelConfig(const std::string& levelName, bool allowDefault);
  std::shared_ptr<PuzzleLevelConfig> GetLevelConfig(const std::string& worldName, int stageIndex,
                                                    int levelIndex, bool allowDefault);
  /// For the level editor: takes the place of the document that was read.
  void SetLevelConfig(const std::string& levelName, std::shared_ptr<PuzzleLevelConfig> config);

  BOOST_DESCRIBE_CLASS(CampaignManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  struct Selection {
    std::string worldName;
    int stageIndex = 0, levelIndex = 0;
  };

  std::optional<Selection> FindNextLevel() const;
  std::shared_ptr<PuzzleLevelConfig> LoadLevelConfig(const std::string& levelName);

  Selection m_selected;
  std::unordered_map<std::string, std::shared_ptr<PuzzleLevelConfig>> m_levelConfigsByName;
};
