/*
 * Joins two trees that share the same keys, a world's name and then stage and level indices: the
 * configured campaign, and the player's results in the save. Config lookups go through
 * GetWorldConfig; save lookups descend from GetProgressModel through world and stage to level, and
 * turn a null along the way into 0 or false. Whether a level is open is not stored but worked out
 * from the rank of the level before it, with the config telling how long each stage is. Methods
 * that write ask for missing entries to be created, and all but UnlockLevel end in
 * OnProgressChanged, which saves the user.
 */
#include "modes/campaign/progress/CampaignProgressManager.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "economy/SavedModels.h"
#include "economy/conditions/RegisterFeature.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"

REGISTER_FEATURE(CampaignProgressManager)

void CampaignProgressManager::ReadConfig() {
  m_worldNames = Entries::Names(m_config->worlds);
  // The map is emptied first, so that a world dropped from a newly read config does not linger.
  // Null entries in the list are skipped, so the loops over this map need no null check.
  m_worldConfigsByName.clear();
  for (const auto& world : m_config->worlds)
    if (world) m_worldConfigsByName[world->name] = world;
}

// --- the campaign

std::shared_ptr<CampaignWorldConfig> CampaignProgressManager::GetWorldConfig(
    const std::string& worldName) const {
  // An empty name means that no world is chosen and is answered quietly; only a name that is given
  // but unknown logs a warning.
  if (worldName.empty()) return nullptr;
  auto world = Entries::Find(m_worldConfigsByName, worldName);
  if (!world) Log::Warning("Cannot find world config for " + worldName + ".", this);
  return world;
}

// Worlds follow each other in the order of the config. The distance to the end is 0 for an unknown
// name and 1 for the last world, and both give an empty name. For the second of three worlds it is
// 2, so the third is returned.
std::string CampaignProgressManager::GetNextWorldName(const std::string& worldName) const {
  const auto world = std::ranges::find(m_worldNames, worldName);
  return m_worldNames.end() - world > 1 ? *std::next(world) : "";
}

std::string CampaignProgressManager::GetLevelName(const std::string& worldName, int stageIndex,
                                                  int levelIndex) const {
  const auto world = GetWorldConfig(worldName);
  return world ? world->GetLevelName(stageIndex, levelIndex) : "";
}

// 0 can only mean an unknown world where the indices are valid, since numbers start at 1.
int CampaignProgressManager::GetLevelNumber(const std::string& worldName, int stageIndex,
                                            int levelIndex) const {
  const auto world = GetWorldConfig(worldName);
  return world ? world->GetLevelNumber(stageIndex, levelIndex) : 0;
}

int CampaignProgressManager::GetLevelCountForStage(const std::string& worldName, int stageIndex) const {
  const auto world = GetWorldConfig(worldName);
  return world ? world->GetLevelCount(stageIndex) : 0;
}

int CampaignProgressManager::GetMaxRankForWorld(const std::string& worldName) const {
  const auto world = GetWorldConfig(worldName);
  return world ? world->GetMaxRank() : 0;
}

int CampaignProgressManager::GetMaxRankForStage(const std::string& worldName, int stageIndex) const {
  const auto world = GetWorldConfig(worldName);
  return world ? world->GetMaxRankForStage(stageIndex) : 0;
}

std::string CampaignProgressManager::GetLevelTutorialName(const std::string& levelName) const {
  return m_config ? Entries::Find(m_config->levelTutorials, levelName) : "";
}

// --- the save

template <class Model>
static std::shared_ptr<Model> EntryAt(std::vector<std::shared_ptr<Model>>& models, int index,
                                      bool createIfEmpty) {
  // Asking for index 2 in an empty list makes entries 0, 1 and 2, because an entry's place in the
  // list is its only key. A slot that exists but holds null is filled too. A negative index
  // creates nothing.
  if (createIfEmpty && index >= 0) {
    while (std::ssize(models) <= index) models.push_back(std::make_shared<Model>());
    if (!models[index]) models[index] = std::make_shared<Model>();
  }
  return Entries::At(models, index);
}

// Even a plain read puts an empty model into the save when there is none yet, so callers get null
// only when the user's field itself cannot be reached.
std::shared_ptr<CampaignProgressModel> CampaignProgressManager::GetProgressModel() const {
  auto* progress = SavedModels::GetField(&UserModel::campaignProgress);
  if (!progress) return nullptr;
  if (!*progress) *progress = std::make_shared<CampaignProgressModel>();
  return *progress;
}

std::shared_ptr<CampaignWorldModel> CampaignProgressManager::GetWorldModel(const std::string& worldName,
                                                                           bool createIfEmpty) const {
  const auto progress = GetProgressModel();
  return progress ? SavedModels::Find(&progress->worlds, worldName, createIfEmpty) : nullptr;
}

std::shared_ptr<CampaignStageModel> CampaignProgressManager::GetStageModel(const std::string& worldName,
                                                                           int stageIndex,
                                                                           bool createIfEmpty) const {
  const auto world = GetWorldModel(worldName, createIfEmpty);
  return world ? EntryAt(world->stages, stageIndex, createIfEmpty) : nullptr;
}

std::shared_ptr<CampaignLevelModel> CampaignProgressManager::GetLevelModel(const std::string& worldName,
                                                                           int stageIndex, int levelIndex,
                                                                           bool createIfEmpty) const {
  // The flag is handed down through stage and world, so that a new level hangs in the saved tree.
  // Without it, a missing parent ends the search with null and the save gains no entry.
  const auto stage = GetStageModel(worldName, stageIndex, createIfEmpty);
  return stage ? EntryAt(stage->levels, levelIndex, createIfEmpty) : nullptr;
}

void CampaignProgressManager::OnProgressChanged() {
  SessionManager::instance().SaveUser();
}

// --- what the player has reached

int CampaignProgressManager::GetEarnedRank() const {
  const auto progress = GetProgressModel();
  return progress ? progress->GetEarnedRank() : 0;
}

int CampaignProgressManager::GetEarnedRankForWorld(const std::string& worldName) const {
  const auto world = GetWorldModel(worldName);
  return world ? world->GetEarnedRank() : 0;
}

int CampaignProgressManager::GetEarnedRankForStage(const std::string& worldName, int stageIndex) const {
  const auto stage = GetStageModel(worldName, stageIndex);
  return stage ? stage->GetEarnedRank() : 0;
}

int CampaignProgressManager::GetEarnedRankForLevel(const std::string& worldName, int stageIndex,
                                                   int levelIndex) const {
  const auto level = GetLevelModel(worldName, stageIndex, levelIndex);
  return level ? level->rank : 0;
}

int CampaignProgressManager::GetTotalScoreForWorld(const std::string& worldName) const {
  const auto world = GetWorldModel(worldName);
  return world ? world->GetTotalScore() : 0;
}

int CampaignProgressManager::GetHighScoreForLevel(const std::string& worldName, int stageIndex,
                                                  int levelIndex) const {
  const auto level = GetLevelModel(worldName, stageIndex, levelIndex);
  return level ? level->score : 0;
}

bool CampaignProgressManager::IsLevelUnlocked(const std::string& worldName, int stageIndex,
                                              int levelIndex) const {
  if (stageIndex == 0 && levelIndex == 0) return true;
  const auto world = GetWorldConfig(worldName);
  if (!world) return false;

  // The first level of a later stage depends on the last level of the stage before. For stage 2,
  // level 0, with 5 levels in stage 1, stageIndex becomes 1 and levelIndex 5, so the next line
  // checks level 4 of stage 1. The count must come from the config, because the save may hold
  // fewer levels than the stage has.
  if (levelIndex == 0) levelIndex = world->GetLevelCount(--stageIndex);
  return GetEarnedRankForLevel(worldName, stageIndex, levelIndex - 1) > 0;
}

// Counts the open stages from the start and stops at the first locked one. With stages 0 and 1
// open and 2 locked, the count is 2 and the result 1. An unknown world also gives -1.
int CampaignProgressManager::GetHighestUnlockedStageIndex(const std::string& worldName) const {
  const auto world = GetWorldConfig(worldName);
  int unlocked = 0;
  while (world && unlocked < world->GetStageCount() && IsLevelUnlocked(worldName, unlocked, 0)) ++unlocked;
  return unlocked - 1;
}

void CampaignProgressManager::UpdateLevelProgress(const std::string& worldName, int stageIndex,
                                                  int levelIndex, int rank, int score) {
  const auto level = GetLevelModel(worldName, stageIndex, levelIndex, /*createIfEmpty=*/true);
  if (!level) return;
  // Rank and score are compared separately: a stored 2 and 900 followed by a game with 3 and 700
  // leaves 3 and 900. The save is requested even when neither has improved.
  level->rank = std::max(level->rank, rank);
  level->score = std::max(level->score, score);
  OnProgressChanged();
}

bool CampaignProgressManager::HasSeenStageReveal(const std::string& worldName, int stageIndex) const {
  const auto stage = GetStageModel(worldName, stageIndex);
  return stage && stage->stageRevealSeen;
}

void CampaignProgressManager::SetStageRevealSeen(const std::string& worldName, int stageIndex, bool hasSeen) {
  // The reveal can come before any level of the stage has been played, so the entry is created to
  // hold the flag.
  const auto stage = GetStageModel(worldName, stageIndex, /*createIfEmpty=*/true);
  if (!stage) return;
  stage->stageRevealSeen = hasSeen;
  OnProgressChanged();
}

// --- for developers

void CampaignProgressManager::UnlockLevel(const std::string& worldName, int targetStage, int targetLevel) {
  const auto world = GetWorldConfig(worldName);
  if (!world) return;

  for (int stage = 0; stage <= targetStage && stage < world->GetStageCount(); ++stage)
    for (int index = 0; index < world->GetLevelCount(stage); ++index) {
      // The target itself gets no mark; it opens because the level before it has one. For stage 1,
      // level 2, that marks all of stage 0 and levels 0 and 1 of stage 1. Ranks already earned are
      // kept, as only a rank of 0 is raised to 1.
      if (stage == targetStage && index >= targetLevel) return;
      const auto level = GetLevelModel(worldName, stage, index, /*createIfEmpty=*/true);
      if (level && level->rank == 0) level->rank = 1;
    }
}

void CampaignProgressManager::UnlockAllLevels() {
  for (const auto& [name, world] : m_worldConfigsByName) {
    // The target stage lies one past the last, so the early return in UnlockLevel is not reached
    // and the final level is marked as well. With 3 stages the target is 3, while the loop ends
    // after stage 2.
    UnlockLevel(name, world->GetStageCount(), 0);
    for (int index = 0; index < world->GetStageCount(); ++index)
      if (const auto stage = GetStageModel(name, index, /*createIfEmpty=*/true))
        stage->stageRevealSeen = true;
  }
  // One save covers the changes to all worlds, which is why it stands outside the loop.
  OnProgressChanged();
}

void CampaignProgressManager::ResetAllLevels() {
  const auto progress = GetProgressModel();
  if (!progress) return;
  // Ranks, scores and the flags for seen reveals go together, since all of them live below the
  // worlds. The progress model itself stays in the save.
  progress->worlds.clear();
  OnProgressChanged();
}

// --- names for the player

std::string CampaignProgressManager::LocalizeWorld(const std::string& worldName) const {
  return LocalizationManager::instance().GetPrefixedText("CampaignWorldName_", worldName);
}

// A stage may have a text of its own, keyed by world and one-based number, so stage index 0 looks
// for a key ending in "_1". Without one, the general text is filled with the world's name and that
// number.
std::string CampaignProgressManager::LocalizeStage(const std::string& worldName, int stageIndex) const {
  const auto& texts = LocalizationManager::instance();
  const std::string number = std::to_string(stageIndex + 1);
  const std::string ownKey = "CampaignStageName_" + worldName + "_" + number;
  if (texts.HasText(ownKey)) return texts.GetText(ownKey);
  return texts.GetText("CampaignStageName",
                       {{"worldName", LocalizeWorld(worldName)}, {"stageNumber", number}});
}

std::string CampaignProgressManager::LocalizeLevel(const std::string& worldName, int stageIndex,
                                                   int levelIndex) const {
  // The number runs on through the world's stages, so the player sees no restart at 1 when a new
  // stage begins.
  const std::string number = std::to_string(GetLevelNumber(worldName, stageIndex, levelIndex));
  return LocalizationManager::instance().GetText(
      "CampaignLevelName", {{"worldName", LocalizeWorld(worldName)}, {"levelNumber", number}});
}
