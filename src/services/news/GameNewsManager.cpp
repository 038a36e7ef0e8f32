#include "services/news/GameNewsManager.h"

#include <algorithm>

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "engine/system/Http.h"
#include "foundation/config/ConfigManager.h"
#include "save/backend/PlayFabManager.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(GameNewsConfig)
REGISTER_TYPE(GameNewsManager)

Routine GameNewsManager::Initialize() {
  m_config = ConfigManager::instance().GetConfig<GameNewsConfig>("config", "GameNewsConfig");
  if (!m_config)
    Log::Error("unable to load config.", this);
  else if (PlayFabManager::instance().newlyCreated)
    SetLastArticleSeen();  // nothing is news to a new player
  initialized = true;
  co_await NextFrame();
}

std::shared_ptr<GameNewsConfig> GameNewsManager::GetConfig() const {
  if (!m_config) Log::Warning("Cannot get config; config is not set.", this);
  return m_config;
}

std::vector<std::string> GameNewsManager::GetArticles() const {
  return GetConfig() ? m_config->articles : std::vector<std::string>();
}

bool GameNewsManager::IsEnabled() const {
  return !GetConfig() || PrerequisiteHelper::CheckPrerequisites(m_config->prereqs);
}

std::string GameNewsManager::GetLastArticle() const {
  return HasArticles() ? m_config->articles.back() : "";
}

std::string GameNewsManager::GetLastSeenArticle() const {
  return UserManager::instance().GetTag(LAST_SEEN_ARTICLE);
}

void GameNewsManager::SetLastSeenArticle(const std::string& article) {
  UserManager::instance().SetTag(LAST_SEEN_ARTICLE, article);
}

void GameNewsManager::SetLastArticleSeen() {
  if (const std::string article = GetLastArticle(); !article.empty()) SetLastSeenArticle(article);
}

int GameNewsManager::CountUnseenArticles() const {
  if (!initialized || !m_config) return 0;
  const auto& articles = m_config->articles;
  const auto seen = std::ranges::find(articles, GetLastSeenArticle());
  return int(seen == articles.end() ? articles.size() : articles.end() - seen - 1);
}

void GameNewsManager::OpenForum() const {
  if (HasForum() && !Http::OpenInBrowser(m_config->forumLink))
    Log::Warning("Cannot open " + m_config->forumLink, this);
}
