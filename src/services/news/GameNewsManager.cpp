/*
 * Serves the articles from the config and remembers how far the player has read as a single tag,
 * the key of the last article seen. What comes after that key in the list is unseen, so the order
 * of the list matters and articles need no marks of their own.
 */
#include "services/news/GameNewsManager.h"

#include <algorithm>

#include "economy/conditions/RegisterFeature.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/system/Http.h"
#include "foundation/config/ConfigManager.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(GameNewsConfig)
REGISTER_FEATURE(GameNewsManager)

/// Start-up gives it one step alone.
Routine GameNewsManager::Initialize() {
  co_await PreInitialize();
  initialized = true;
}

void GameNewsManager::ReadConfig() {
  if (!m_config) return Log::Error("unable to load config.", this);
  // Nothing is news to a new player, whose first start may have been broken off.
  const int levels = StatisticManager::instance().GetStatisticValue(StatisticName::CROSS_LEVELS_COMPLETED);
  if (levels == 0) SetLastArticleSeen();
}

std::vector<std::string> GameNewsManager::GetArticles() const {
  return GetConfig() ? m_config->articles : std::vector<std::string>();
}

std::string GameNewsManager::GetLastArticle() const {
  // The check covers a missing config as well as an empty list, on which back() would be
  // undefined.
  return HasArticles() ? m_config->articles.back() : "";
}

std::string GameNewsManager::GetLastSeenArticle() const {
  return UserManager::instance().GetTag(LAST_SEEN_ARTICLE);
}

void GameNewsManager::SetLastSeenArticle(const std::string& article) {
  UserManager::instance().SetTag(LAST_SEEN_ARTICLE, article);
}

void GameNewsManager::SetLastArticleSeen() {
  // Without articles the old tag is kept.
  if (const std::string article = GetLastArticle(); !article.empty()) SetLastSeenArticle(article);
}

int GameNewsManager::CountUnseenArticles() const {
  if (!initialized || !m_config) return 0;
  const auto& articles = m_config->articles;
  const auto seen = std::ranges::find(articles, GetLastSeenArticle());
  // With a, b, c and b seen, 3 - 1 - 1 = 1 is unseen. A key that isn't in the list makes all 3
  // unseen.
  return int(seen == articles.end() ? articles.size() : articles.end() - seen - 1);
}

void GameNewsManager::OpenForum() const {
  if (HasForum() && !Http::OpenInBrowser(m_config->forumLink))
    Log::Warning("Cannot open " + m_config->forumLink, this);
}
