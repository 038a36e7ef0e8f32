/*
 * Keeps the ordered list of help pages and answers where a page stands and which come before and
 * after it. The page getters first ask HasPages, then read the configuration directly; turning
 * past either end goes round. Titles and descriptions are looked up by prefix and page name.
 */
#include "ui/tutorials/GameHelpManager.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "economy/conditions/RegisterFeature.h"
#include "foundation/config/ConfigManager.h"

REGISTER_TYPE(GameHelpConfig)
REGISTER_FEATURE(GameHelpManager)

/// Start-up gives it one step alone.
Routine GameHelpManager::Initialize() {
  co_await PreInitialize();
  initialized = true;
}

void GameHelpManager::ReadConfig() {
  if (!m_config) Log::Error("unable to load config.", this);
}

std::vector<std::string> GameHelpManager::GetPages() const {
  return GetConfig() ? m_config->pages : std::vector<std::string>();
}

int GameHelpManager::GetPageCount() const {
  // Only warns: the count is then 0, as GetPages gives an empty list.
  if (!m_config) Log::Warning("Cannot get page count; pages is null.", this);
  return int(GetPages().size());
}

int GameHelpManager::GetIndexOfPage(const std::string& pageName, bool suppressDebugLog) const {
  const auto pages = GetPages();
  const auto found = std::ranges::find(pages, pageName);
  // If a name is listed twice, the first place counts.
  if (found != pages.end()) return int(found - pages.begin());

  const std::string reason = m_config ? "page not found " + pageName : "pages is null";
  if (!suppressDebugLog) Log::Warning("Cannot get page index; " + reason + ".", this);
  return -1;
}

std::string GameHelpManager::GetFirstPage() const {
  // HasPages is true only with a configuration and at least one page, so front() has something to
  // return.
  return HasPages("first") ? m_config->pages.front() : "";
}

std::string GameHelpManager::GetPreviousPage(const std::string& pageName) const {
  return HasPages("previous") ? TurnPage(pageName, -1) : "";
}

std::string GameHelpManager::GetNextPage(const std::string& pageName) const {
  return HasPages("next") ? TurnPage(pageName, 1) : "";
}

/// With a warning when there are none.
bool GameHelpManager::HasPages(const std::string& wantedPage) const {
  if (!GetPages().empty()) return true;
  Log::Warning("Cannot get " + wantedPage + " page; pages is null or empty.", this);
  return false;
}

std::string GameHelpManager::TurnPage(const std::string& pageName, int step) const {
  const int index = GetIndexOfPage(pageName), count = GetPageCount();
  // Adding count keeps the left side of % from going negative. With 5 pages, back from index 0
  // gives (0 - 1 + 5) % 5 = 4, and on from 4 gives (4 + 1 + 5) % 5 = 0. The callers' HasPages
  // check rules out a division by zero.
  return m_config->pages[index < 0 ? 0 : (index + step + count) % count];
}

std::string GameHelpManager::LocalizeGameHelpTitle(const std::string& pageName) const {
  return LocalizationManager::instance().GetPrefixedText("GameHelpTitle_", pageName);
}

std::string GameHelpManager::LocalizeGameHelpDescription(const std::string& pageName) const {
  return LocalizationManager::instance().GetPrefixedText("GameHelpDescription_", pageName);
}
