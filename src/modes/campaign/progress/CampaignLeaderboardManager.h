#pragma once

#include <string>

#include "modes/common/leaderboards/BaseLeaderboardManager.h"

struct CampaignLeaderboardConfig : ModeLeaderboardConfig {
  std::string leaderboardPrefix;  ///< before the world's name

  BOOST_DESCRIBE_CLASS(CampaignLeaderboardConfig, (ModeLeaderboardConfig), (leaderboardPrefix), (), ())
};

/// The marks earned in a world, and behind them its total score in tens.
class CampaignLeaderboardScore : public PairLeaderboardScore {
 public:
  static constexpr int MAX_MARKS_VALUE = 2'146;
  static constexpr int SCORE_VALUE_BUFFER = 1'000'000;
  static constexpr int SCORE_DIVISOR = 10;

  CampaignLeaderboardScore()
      : PairLeaderboardScore({"Progress", MAX_MARKS_VALUE, SCORE_VALUE_BUFFER, SCORE_DIVISOR}) {}

  int GetDecryptedMarksValue() const { return GetDecryptedProgressValue(); }

  BOOST_DESCRIBE_CLASS(CampaignLeaderboardScore, (PairLeaderboardScore), (), (), ())
};

/// Posts to one board for each world. No screen shows them.
class CampaignLeaderboardManager
    : public BaseLeaderboardManager<CampaignLeaderboardManager, CampaignLeaderboardConfig,
                                    CampaignLeaderboardScore> {
 public:
  void UpdateLeaderboard(const std::string& worldName, int marksValue, int scoreValue) const;

  std::string GetLeaderboardPrefix() const;
  std::string GetLeaderboardName(const std::string& worldName) const;  ///< empty when it can't be formed
  std::shared_ptr<LeaderboardEntryModel> GetCurrentUserLeaderboardEntry(const std::string& worldName) const;

  static int DecryptMarksValue(const LeaderboardEntryModel* entry) { return DecryptProgressValue(entry); }

  BOOST_DESCRIBE_CLASS(CampaignLeaderboardManager, (BaseLeaderboardManager), (), (), ())
};
