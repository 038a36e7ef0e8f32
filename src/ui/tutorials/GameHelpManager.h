#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"

struct GameHelpConfig {
  Prerequisites prereqs;
  std::vector<std::string> pages;  ///< in reading order

  BOOST_DESCRIBE_CLASS(GameHelpConfig, (), (prereqs, pages), (), ())
};

/// The pages of the help. Each has the texts "GameHelpTitle_" and "GameHelpDescription_" + its name, and may
/// have the picture "GameHelpBanner_" + its name.
class GameHelpManager : public FeatureManager<GameHelpManager, GameHelpConfig> {
 public:
  static constexpr const char* NO_CONFIG = "Cannot get config; config is not set.";

  Routine Initialize() override;

  std::vector<std::string> GetPages() const;
  int GetPageCount() const;
  int GetIndexOfPage(const std::string& pageName, bool suppressDebugLog = false) const;  ///< -1 for none
  bool HasPage(const std::string& pageName) const { return GetIndexOfPage(pageName, true) >= 0; }
  /// These go round; from a page that is not in the book they lead to the first. Empty without any page.
  std::string GetFirstPage() const;
  std::string GetPreviousPage(const std::string& pageName) const;
  std::string GetNextPage(const std::string& pageName) const;

  std::string LocalizeGameHelpTitle(const std::string& pageName) const;
  std::string LocalizeGameHelpDescription(const std::string& pageName) const;

  BOOST_DESCRIBE_CLASS(GameHelpManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;

  bool HasPages(const std::string& wantedPage) const;
  std::string TurnPage(const std::string& pageName, int step) const;
};
