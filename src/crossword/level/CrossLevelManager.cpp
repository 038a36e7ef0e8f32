/*
 * Loads the crossword configuration and answers questions about it. PreInitialize has to find the
 * main config first, because LoadLevelFiles reads it unchecked to fill the stock of pre-generated
 * levels; the difficulty tables follow. Initialize then sees to it that the player has an
 * extra-word goal. The getters read the config at call time and fall back to a default while there
 * is none, so a failed load does not break them.
 */
#include "crossword/level/CrossLevelManager.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/grants/LevelCompleteRewardConfig.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/performance/TargetFrameRateYielder.h"

// Loading and the configuration. CrossLevelSupply.cpp and CrossLevelRecords.cpp have the rest.

REGISTER_TYPE(CrossLevelManager)

namespace {

constexpr const char* LEVELS_DIRECTORY = "config/cross_levels";

// The list comes in by value, so erasing thins a copy and the configuration keeps its options.
// Null options are dropped too.
LevelCompleteRewardConfigs GetPassing(LevelCompleteRewardConfigs options) {
  std::erase_if(options, [](const auto& option) {
    return !option || !PrerequisiteHelper::CheckPrerequisites(option->prereqs);
  });
  return options;
}

}  // namespace

Routine CrossLevelManager::PreInitialize() {
  auto& configs = ConfigManager::instance();
  config = configs.GetConfig<CrossLevelsConfig>("config", "CrossLevelsConfig");
  if (!config) {
    GiveUp("Unable to load CrossLevelsConfig.");
    co_return;
  }

  co_await LoadLevelFiles();
  if (!config->levelDifficultyConfig.empty())
    levelsDifficultyConfig =
        configs.GetConfig<CrossLevelsDifficultyConfig>(LEVELS_DIRECTORY, config->levelDifficultyConfig);
  co_await NextFrame();
}

Routine CrossLevelManager::LoadLevelFiles() {
  // Starting from a new stock keeps a second load from adding the same levels twice. The log flag
  // belongs to the stock, so it is set again afterwards.
  m_preGeneratedLevels = {};
  m_preGeneratedLevels.logsDetails = DEBUG_MODE;

  TargetFrameRateYielder yielder;
  for (const auto& [key, fileName] : OrderedMap(config->levelsByKey)) {
    if (key.empty() || fileName.empty()) continue;
    if (const auto file = ConfigManager::instance().GetConfig<CrossLevelFile>(LEVELS_DIRECTORY, fileName))
      m_preGeneratedLevels.AddLevels(key, file->levels);
    if (yielder.Check()) co_await NextFrame();
  }
}

Routine CrossLevelManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  // A requirement of 0 would let CanClaimExtraWordsRewards pass with no progress, so a player
  // without a goal gets one here.
  if (GetExtraWordsRequirement() < 1) ResetExtraWordsProgress();
  initialized = true;
  co_await NextFrame();
}

// The flag is cleared first because Initialize returns at once while it is set. Only PreInitialize
// reads the configuration again; with `initialize` true the loaded one stays.
Routine CrossLevelManager::Reset(bool initialize) {
  initialized = false;
  m_generatingLevel = false;
  // After a restart the save may be another player's, who has had none of them: the save's tags decide.
  m_preGeneratedLevels.ResetAllUsedLevels();
  co_await (initialize ? Initialize() : PreInitialize());
}

// No configuration counts as enabled, whereas the condition checks below then answer no.
bool CrossLevelManager::IsEnabled() const {
  return !config || config->CheckPrerequisites();
}

bool CrossLevelManager::IsComboMode() const {
  return config && PrerequisiteHelper::CheckPrerequisites(config->comboModePrereqs);
}

int CrossLevelManager::GetMaxCombo() const {
  return IsComboMode() ? config->maxCombo : 0;
}

bool CrossLevelManager::CheckObjectivePrerequisites() const {
  return config && PrerequisiteHelper::CheckPrerequisites(config->objectivePrereqs) && !IsComboMode();
}

bool CrossLevelManager::CheckFirstWordLetterPrerequisites() const {
  return config && PrerequisiteHelper::CheckPrerequisites(config->firstWordLetterPrereqs);
}

int CrossLevelManager::GetMinimumSpellLength() const {
  return config ? config->minimumSpellLength : 2;
}

std::shared_ptr<CrossLevelsHintCostReductionConfig> CrossLevelManager::GetHintCostReductionConfig() const {
  return config ? config->hintCostReductionConfig : nullptr;
}

std::vector<std::string> CrossLevelManager::GetTutorialNames() const {
  return config ? config->progressionTutorialNames : std::vector<std::string>();
}

int CrossLevelManager::GetTimedLevelSeconds() const {
  return config ? config->timedCrossLevelSeconds : 0;
}

std::shared_ptr<ResourceCost> CrossLevelManager::GetCostToPlayTimedLevel() const {
  return config ? config->costToPlayTimedLevel : nullptr;
}

int CrossLevelManager::GetTimedCrossLevelResourceMechanicAmount() const {
  return config ? config->timedCrossLevelResourceMechanicAmount : 1;
}

int CrossLevelManager::GetTimedCrossLevelExtraWordResourceAmount() const {
  return config ? config->timedCrossLevelExtraWordResourceAmount : 1;
}

int CrossLevelManager::GetLeagueCrossLevelResourceMechanicAmount() const {
  return config ? config->leagueCrossLevelResourceMechanicAmount : 1;
}

LevelCompleteRewardConfigs CrossLevelManager::GetLevelCompleteRewards(int stars) const {
  // Stars count from 1 and the list from 0: with three entries, 3 stars read index 2, while 0 or 4
  // stars give no rewards.
  if (!config || stars < 1 || stars > std::ssize(config->levelCompleteRewards)) return {};
  return GetPassing(config->levelCompleteRewards[stars - 1]);
}

LevelCompleteRewardConfigs CrossLevelManager::GetLeagueLevelCompleteRewards() const {
  return config ? GetPassing(config->leagueLevelCompleteRewards) : LevelCompleteRewardConfigs();
}
