#pragma once

#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/IPrerequisite.h"
#include "foundation/managers/BaseManager.h"

class GameNewsConfig {
 public:
  std::vector<std::shared_ptr<IPrerequisite>> prereqs;
  std::string forumLink;
  std::vector<std::string> articles;  ///< their keys in the text table, the newest last

  BOOST_DESCRIBE_CLASS(GameNewsConfig, (), (prereqs, forumLink, articles), (), ())
};

/// The game's news, and how far the player has read them.
class GameNewsManager : public BaseManager<GameNewsManager> {
 public:
  static constexpr const char* LAST_SEEN_ARTICLE = "LastSeenArticle";

  Routine Initialize();

  std::shared_ptr<GameNewsConfig> GetConfig() const;
  const std::shared_ptr<GameNewsConfig>& config() const { return m_config; }  ///< without a warning
  std::vector<std::string> GetArticles() const;

  bool IsEnabled() const;
  bool HasArticles() const { return !GetArticles().empty(); }
  bool IsReady() const { return initialized && IsEnabled() && HasArticles(); }

  std::string GetLastArticle() const;
  std::string GetLastSeenArticle() const;
  void SetLastSeenArticle(const std::string& article);
  void SetLastArticleSeen();
  int CountUnseenArticles() const;

  bool HasForum() const { return m_config && !m_config->forumLink.empty(); }
  void OpenForum() const;

  BOOST_DESCRIBE_CLASS(GameNewsManager, (BaseManager), (Initialize), (), ())

 private:
  std::shared_ptr<GameNewsConfig> m_config;
};
