/*
 * Declares the news config and the manager that reads it. The manager has no fields of its own
 * here: articles and forum link come from the config, and the reading position lives in a tag of
 * the user.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"

class GameNewsConfig {
 public:
  std::vector<std::shared_ptr<IPrerequisite>> prereqs;
  std::string forumLink;
  std::vector<std::string> articles;  ///< their keys in the text table, the newest last

  BOOST_DESCRIBE_CLASS(GameNewsConfig, (), (prereqs, forumLink, articles), (), ())
};

/// The game's news, and how far the player has read them.
class GameNewsManager : public FeatureManager<GameNewsManager, GameNewsConfig> {
 public:
  static constexpr const char* NO_CONFIG = "Cannot get config; config is not set.";

  // Key of that tag; under another key, the position already stored for a player would no longer
  // be found.
  static constexpr const char* LAST_SEEN_ARTICLE = "LastSeenArticle";

  Routine Initialize() override;

  std::vector<std::string> GetArticles() const;

  bool HasArticles() const { return !GetArticles().empty(); }
  // An enabled feature with an empty list of articles isn't ready.
  bool IsReady() const { return initialized && IsEnabled() && HasArticles(); }

  std::string GetLastArticle() const;
  std::string GetLastSeenArticle() const;
  void SetLastSeenArticle(const std::string& article);
  void SetLastArticleSeen();
  int CountUnseenArticles() const;

  // False without a config too, so OpenForum may read the link after asking this.
  bool HasForum() const { return m_config && !m_config->forumLink.empty(); }
  void OpenForum() const;

  BOOST_DESCRIBE_CLASS(GameNewsManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
};
