#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "crossword/level/CrossLevelConfig.h"
#include "crossword/level/CrossLevelsConfig.h"
#include "crossword/level/CrossLevelsDifficultyConfig.h"
#include "crossword/level/ICrossLevelScreen.h"
#include "crossword/level/PreGeneratedLevels.h"
#include "foundation/managers/BaseManager.h"

class CrossLevelModel;

/// Supplies the levels of every crossword mode, answers for the crossword's configuration, and keeps its
/// records: the extra-word goal, the latest results and the levels in progress.
///
///   auto result = std::make_shared<CrossLevelConfigAndAlphaPlateConfigEntry>();
///   co_await CrossLevelManager::instance().GetCrossword(*this, result);
///   if (*result) Play(result->level, result->plate);
class CrossLevelManager : public BaseManager<CrossLevelManager> {
 public:
  static constexpr const char* EXTRA_WORDS_PROGRESS_COUNTER_KEY = "CrossLevelsExtraWordsProgress";
  static constexpr const char* EXTRA_WORDS_REQUIREMENT_COUNTER_KEY = "CrossLevelsExtraWordsRequirement";
  static constexpr const char* LAST_DEBUG_LEVEL_TAG_KEY = "CROSS_LAST_GENERATED_LEVEL";
  static constexpr const char* DEBUG_LEVEL_TAG_KEY = "CROSS_LAST_GENERATED_LEVEL_SAVED";
  static constexpr int MAX_LEVEL_OBJECTIVE_PERCENTAGES_TO_STORE_PER_SESSION = 25;  ///< always fewer than this

  using Bucket = CrossLevelsDifficultyConfig::Bucket;
  using Entry = CrossLevelConfigAndAlphaPlateConfigEntry;

  inline static Event<> extraWordsProgressModifiedEvent;

  bool DEBUG_MODE = false;  ///< the supply tells the log what it does
  /// Words above a bucket's limit become challenge words. That brings words nobody knows to the grid.
  bool HIGHER_DIFFICULTY_CHALLENGE_WORDS = false;

  std::shared_ptr<CrossLevelsConfig> config;                            ///< none when it failed to load,
  std::shared_ptr<CrossLevelsDifficultyConfig> levelsDifficultyConfig;  ///< like this

  Routine PreInitialize();
  Routine Initialize();
  Routine Reset(bool initialize = true);

  // --- the supply
  /// Fills `result`, or leaves it empty when no level can be had. Takes at least a frame.
  Routine GetCrossword(Ref<ICrossLevelScreen> screen, std::shared_ptr<Entry> result);
  bool IsGeneratingLevel() const { return m_generatingLevel; }
  void SetLevelRanksForConfig(CrossLevelConfig& level) const;
  PreGeneratedLevels& GetPreGeneratedLevels() { return m_preGeneratedLevels; }
  void ResetAllUsedLevels() { m_preGeneratedLevels.ResetAllUsedLevels(); }
  void ResetUsedLevelTags() { PreGeneratedLevels::ResetUsedLevelTags(); }

  // --- difficulty
  Bucket GetLevelDifficultyConfigByScreen(ICrossLevelScreen& screen);
  Bucket GetCurrentCoreLevelDifficultyConfig();  ///< counts as a level supplied with the offset that applies
  std::shared_ptr<StageDifficultyConfig> GetCurrentStageDifficultyConfig() const;
  float GetDifficultyDelta(int stars) const;

  // --- the configuration
  bool IsEnabled() const;
  bool IsComboMode() const;
  int GetMaxCombo() const;  ///< 0 outside combo mode
  bool CheckObjectivePrerequisites() const;
  bool CheckFirstWordLetterPrerequisites() const;
  int GetMinimumSpellLength() const;
  std::shared_ptr<CrossLevelsHintCostReductionConfig> GetHintCostReductionConfig() const;
  std::vector<std::string> GetTutorialNames() const;
  int GetTimedLevelSeconds() const;
  std::shared_ptr<ResourceCost> GetCostToPlayTimedLevel() const;
  int GetTimedCrossLevelResourceMechanicAmount() const;
  int GetTimedCrossLevelExtraWordResourceAmount() const;
  int GetLeagueCrossLevelResourceMechanicAmount() const;
  LevelCompleteRewardConfigs GetLevelCompleteRewards(int stars) const;  ///< those whose conditions pass
  LevelCompleteRewardConfigs GetLeagueLevelCompleteRewards() const;

  // --- the extra-word goal; none of these queues a save
  std::shared_ptr<CrossLevelsExtraWordsConfig> GetExtraWordsConfig() const;
  int GetExtraWordsRequirement() const;
  int GetExtraWordsProgress() const;  ///< may pass the requirement
  bool CanClaimExtraWordsRewards() const;
  void CountExtraWord();  ///< for the statistics alone
  void IncrementExtraWordsProgress();
  void ResetExtraWordsProgress();  ///< begins a new goal
  /// Gives what it has paid.
  Rewards ClaimExtraWordsRewards(SceneObject* dooberOriginTransform);

  // --- results
  void DidCompleteLevel(float levelObjectivePercentage);  ///< a core level; 0 to 1
  void DidCompleteLeagueLevel();
  int GetCoreLevelsCompleted() const;
  /// Whether the latest core results since start-up, newest first, reach these thresholds one by one.
  bool DoesHaveConsecutiveLevelObjectivePercentages(const std::vector<float>& thresholds) const;

  // --- levels in progress; none clears one
  std::shared_ptr<CrossLevelModel> GetCoreCrossLevel() const;
  std::shared_ptr<CrossLevelModel> GetLeagueCrossLevel() const;
  void SetCoreCrossLevel(std::shared_ptr<CrossLevelModel> crossLevel, bool saveUser);
  void SetLeagueCrossLevel(std::shared_ptr<CrossLevelModel> crossLevel, bool saveUser);

  // --- for developers who want to play a generated level again
  void SetAsLastDebugLevel(const std::shared_ptr<CrossLevelConfig>& level);
  void SaveDebugLevel();
  void ClearDebugLevel();
  std::shared_ptr<CrossLevelConfig> GetDebugLevel() const;

  BOOST_DESCRIBE_CLASS(CrossLevelManager, (BaseManager),
                       (DEBUG_MODE, HIGHER_DIFFICULTY_CHALLENGE_WORDS, PreInitialize, Initialize, Reset), (),
                       ())

 private:
  Routine LoadLevelFiles();
  Routine SupplyLevel(Ref<ICrossLevelScreen> screen, std::shared_ptr<Entry> result);
  Entry GetPreGeneratedLevel(const CrossLevelDifficultyConfig& bucket);
  Routine GenerateLevel(Bucket bucket, Ref<ICrossLevelScreen> screen, std::shared_ptr<Entry> result);
  void FinishLevel(CrossLevelConfig& level, ICrossLevelScreen& screen) const;

  PreGeneratedLevels m_preGeneratedLevels;
  bool m_generatingLevel = false;
  std::shared_ptr<CrossLevelConfig> m_lastReturnedLevelConfig;
  std::shared_ptr<CrossLevelConfig> m_lastGeneratedLevelConfig;  ///< never a fallback
  std::deque<float> m_sessionLevelObjectivePercentages;          ///< newest first
};
