/*
 * Keeps the selected world, stage and level, and hands out the level documents. Questions about
 * the selection are passed on to CampaignProgressManager, which must know its worlds before
 * Initialize can pick the first. FindNextLevel works out the step ahead without taking it, and
 * both SelectNextLevel and the questions about unlocking build on it. Documents are cached by
 * level name; LoadLevelConfig fills that cache and SetLevelConfig can overwrite it.
 */
#include "modes/campaign/progress/CampaignManager.h"

#include <fmt/core.h>

#include "economy/Entries.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/util/Lists.h"
#include "modes/campaign/progress/CampaignProgressManager.h"
#include "modes/campaign/progress/PuzzleLevelConfig.h"

REGISTER_TYPE(CampaignManager)

static CampaignProgressManager& Progress() {
  return CampaignProgressManager::instance();
}

Routine CampaignManager::PreInitialize() {
  // Only the selection is cleared; level documents that were loaded stay cached.
  m_selected = {};
  co_await NextFrame();
}

Routine CampaignManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  // With no worlds known, the name is left as it was.
  if (!Progress().worldNames().empty()) m_selected.worldName = Progress().worldNames().front();
  initialized = true;
  co_await NextFrame();
}

Routine CampaignManager::Reset(bool initialize) {
  // Cleared first, as Initialize would otherwise return at once.
  initialized = false;
  return initialize ? Initialize() : PreInitialize();
}

// --- the selection

std::shared_ptr<CampaignWorldConfig> CampaignManager::GetSelectedWorldConfig() const {
  return Progress().GetWorldConfig(m_selected.worldName);
}

std::string CampaignManager::GetSelectedLevelName() const {
  return Progress().GetLevelName(m_selected.worldName, m_selected.stageIndex, m_selected.levelIndex);
}

int CampaignManager::GetSelectedLevelHighScore() const {
  return Progress().GetHighScoreForLevel(m_selected.worldName, m_selected.stageIndex, m_selected.levelIndex);
}

std::shared_ptr<PuzzleLevelConfig> CampaignManager::GetSelectedLevelConfig() {
  // A document that fails to load is replaced by the default level, but an empty level name still
  // gives null.
  return GetLevelConfig(GetSelectedLevelName(), /*allowDefault=*/true);
}

void CampaignManager::SelectWorld(const std::string& worldName) {
  // Choosing the selected world again changes nothing, so its stage and level are kept and no
  // event is sent.
  if (worldName.empty() || worldName == m_selected.worldName) return;
  if (!Contains(Progress().worldNames(), worldName)) return;
  // Set before the event, so that listeners who ask for the selection find the new world at its
  // first level.
  m_selected = {worldName, 0, 0};
  worldSelectedEvent(worldName);
}

// The indexes are stored as they come and have to fit the selected world.
void CampaignManager::SelectLevel(int stageIndex, int levelIndex) {
  m_selected.stageIndex = stageIndex;
  m_selected.levelIndex = levelIndex;
}

void CampaignManager::SelectNextLevel() {
  // This may move on to the next world, without the event that SelectWorld sends. After the very
  // last level the selection stays.
  if (const auto next = FindNextLevel()) m_selected = *next;
}

bool CampaignManager::IsNextLevelUnlocked() const {
  const auto next = FindNextLevel();
  return next && Progress().IsLevelUnlocked(next->worldName, next->stageIndex, next->levelIndex);
}

bool CampaignManager::CanSeeNextStageUnlock() const {
  const auto next = FindNextLevel();
  // The next level has index 0 when the step enters a new stage or world, so within a stage the
  // answer is no.
  return next && next->levelIndex == 0 && !Progress().HasSeenStageReveal(next->worldName, next->stageIndex);
}

// Tries the next level of the stage, then the next stage, then the next world. In a stage of 10
// levels, level 8 leads to 9, and 9 leads to level 0 of the stage after it.
auto CampaignManager::FindNextLevel() const -> std::optional<Selection> {
  const auto world = GetSelectedWorldConfig();
  if (!world) return std::nullopt;

  const auto& [worldName, stage, level] = m_selected;
  if (!world->IsLastLevelForStage(stage, level)) return Selection{worldName, stage, level + 1};
  // Only the last level of a stage gets this far, so the stage can be raised without looking at
  // the level again.
  if (!world->IsLastLevel(stage, level)) return Selection{worldName, stage + 1, 0};

  const std::string nextWorldName = Progress().GetNextWorldName(worldName);
  // No name means that this was the last world, and nothing follows.
  if (nextWorldName.empty()) return std::nullopt;
  return Selection{nextWorldName, 0, 0};
}

// --- the documents

std::shared_ptr<PuzzleLevelConfig> CampaignManager::GetLevelConfig(const std::string& levelName,
                                                                   bool allowDefault) {
  if (levelName.empty()) {
    Log::Warning("Unable to load level config, level name is null.", this);
    return nullptr;
  }
  if (auto config = LoadLevelConfig(levelName)) return config;
  Log::Warning("Unable to load level config for " + levelName + ".", this);
  // The default is cached under its own name and not under the one asked for, so that level is
  // tried again next time. If the default fails too, the result is null.
  return allowDefault ? LoadLevelConfig(DEFAULT_LEVEL) : nullptr;
}

std::shared_ptr<PuzzleLevelConfig> CampaignManager::GetLevelConfig(const std::string& worldName,
                                                                   int stageIndex, int levelIndex,
                                                                   bool allowDefault) {
  return GetLevelConfig(Progress().GetLevelName(worldName, stageIndex, levelIndex), allowDefault);
}

std::shared_ptr<PuzzleLevelConfig> CampaignManager::LoadLevelConfig(const std::string& levelName) {
  // A cached document is neither read nor checked for faults again.
  if (auto known = Entries::Find(m_levelConfigsByName, levelName)) return known;

  auto config = ConfigManager::instance().GetConfig<PuzzleLevelConfig>(LEVELS_DIRECTORY, levelName);
  // A failure is not remembered, so a later call reads the document anew.
  if (!config) return nullptr;
  // It is handed out all the same, or the level editor could not mend it.
  if (const std::string fault = config->FindFault(); !fault.empty())
    Log::Error(fmt::format("The level {}/{}.json is faulty: {}.", LEVELS_DIRECTORY, levelName, fault), this);
  SetLevelConfig(levelName, config);
  return config;
}

void CampaignManager::SetLevelConfig(const std::string& levelName,
                                     std::shared_ptr<PuzzleLevelConfig> config) {
  // Replaces what was cached under the name. Whoever still holds the old document keeps it, and
  // later calls get the new one.
  m_levelConfigsByName[levelName] = std::move(config);
}
