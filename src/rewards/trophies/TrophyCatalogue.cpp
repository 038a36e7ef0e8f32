// How the trophy manager reads its documents, and what it knows from them.

#include "economy/conditions/PrerequisiteHelper.h"
#include "foundation/config/ConfigManager.h"
#include "rewards/trophies/TrophyManager.h"

// Starts from empty maps, so that a second run doesn't take the names of the first for duplicates.
// Without the main config it gives up, whereas a category file that can't be used costs only that
// category.
Routine TrophyManager::PreInitialize() {
  m_trophyConfigsByName.clear();
  m_trophyCategoryConfigsByCategory.clear();
  m_trophyConfigsByCategory.clear();
  m_pace.Restart();

  m_config = ConfigManager::instance().GetConfig<TrophiesConfig>("config", "TrophiesConfig");
  if (!m_config) {
    GiveUp("Unable to load trophies config.");
    co_return;
  }
  if (m_config->categoryFiles.empty()) Warn("Cannot set trophies; config.categoryFiles is not set");
  for (const std::string& categoryFile : m_config->categoryFiles) LoadCategoryFile(categoryFile);
  co_await NextFrame();
}

// The document is checked as a whole before the maps are touched, so a file turned down here
// leaves no empty category behind.
void TrophyManager::LoadCategoryFile(const std::string& categoryFile) {
  if (categoryFile.empty()) return Warn("Cannot set trophies; categoryFile is not set");
  const auto document = ConfigManager::instance().GetConfig<TrophyCategoryConfig>(CONFIG_PATH, categoryFile);
  if (!document) return Warn("Cannot add trophies; trophyCategoryConfig is not set");
  const std::string& category = document->category;
  if (category.empty()) return Warn("Cannot add trophies; trophyCategoryConfig.category is not set");
  if (document->trophies.empty())
    return Warn("Cannot add trophies; trophyCategoryConfig " + category + " does not have trophies");

  // try_emplace keeps the config of the first file that names a category. A later file with the
  // same category still adds its trophies to the existing map, with sort indices from 0 again.
  m_trophyCategoryConfigsByCategory.try_emplace(category, document);
  m_trophyConfigsByCategory.try_emplace(category);
  int sortIndex = 0;
  // The index also advances for entries that AddTrophy turns down: if the second of three is null,
  // the others get 0 and 2.
  for (const Trophy& trophy : document->trophies) AddTrophy(trophy, category, sortIndex++);
}

void TrophyManager::AddTrophy(const Trophy& trophy, const std::string& category, int sortIndex) {
  if (!trophy || trophy->name.empty())
    return Warn("Cannot add trophy; trophyConfig or trophyConfig.name are not set");
  trophy->sortIndex = sortIndex;
  trophy->category = category;
  // Names must be unique across all categories, not just within one, because lookups by name alone
  // go through a single map. The first trophy of a name stays.
  if (m_trophyConfigsByName.contains(trophy->name))
    return Warn("Cannot add trophy; trophy names must be unique, duplicated name : " + trophy->name);
  // Both maps share one object, so a change made through either lookup shows in the other.
  m_trophyConfigsByName[trophy->name] = m_trophyConfigsByCategory[category][trophy->name] = trophy;
}

// Null until PreInitialize has found the config, with a warning on each such call, so callers have
// to check the result.
std::shared_ptr<TrophiesConfig> TrophyManager::GetConfig() const {
  if (!m_config) Warn("TrophyManager is not initialized yet.");
  return m_config;
}

bool TrophyManager::IsEnabled() const {
  return GetConfig() && PrerequisiteHelper::CheckPrerequisites(m_config->prereqs);
}

// --- categories

std::shared_ptr<TrophyCategoryConfig> TrophyManager::GetTrophyCategoryConfig(
    const std::string& trophyCategory) const {
  const auto category = Entries::Find(m_trophyCategoryConfigsByCategory, trophyCategory);
  if (!category) Warn("Cannot get trophy category config; cannot find config for " + trophyCategory);
  return category;
}

// The prerequisites are tested afresh on each call, so the answer may change while the game runs.
// An unknown category counts as disabled.
bool TrophyManager::IsCategoryEnabled(const std::string& trophyCategory) const {
  const auto category = GetTrophyCategoryConfig(trophyCategory);
  return category && PrerequisiteHelper::CheckPrerequisites(category->prereqs);
}

bool TrophyManager::SortTophiesByProgress(const std::string& trophyCategory) const {
  const auto category = GetTrophyCategoryConfig(trophyCategory);
  return category && category->sortByProgression;
}

bool TrophyManager::SortTophiesByName(const std::string& trophyCategory) const {
  const auto category = GetTrophyCategoryConfig(trophyCategory);
  return category && category->sortByName;
}

// An unknown category gives null without a warning, unlike in GetTrophyCategoryConfig. The pointer
// leads into the manager's own map, so it must not be kept across PreInitialize, which clears that
// map.
auto TrophyManager::GetTrophyConfigsByNameInCategory(const std::string& trophyCategory) const
    -> const TrophiesByName* {
  const auto found = m_trophyConfigsByCategory.find(trophyCategory);
  return found == m_trophyConfigsByCategory.end() ? nullptr : &found->second;
}

// --- trophies

auto TrophyManager::GetTrophyConfig(const std::string& trophyName) const -> Trophy {
  const Trophy trophy = Entries::Find(m_trophyConfigsByName, trophyName);
  if (!trophy) Warn("Cannot find trophy config for " + trophyName + ".");
  return trophy;
}

std::string TrophyManager::GetTrophyCategory(const std::string& trophyName) const {
  const Trophy trophy = GetTrophyConfig(trophyName);
  return trophy ? trophy->category : "";
}

int TrophyManager::GetMaxTier(const std::string& trophyName) const {
  if (const Trophy trophy = GetTrophyConfig(trophyName)) return trophy->GetMaxTier();
  Warn("Trophy config is null");
  return 0;
}
