#pragma once

#include "engine/core/DateTime.h"
#include "modes/common/leaderboards/BaseLeaderboardManager.h"

struct DailyChallengeLeaderboardConfig : ModeLeaderboardConfig {
  std::string dailyLeaderboardPrefix;

  BOOST_DESCRIBE_CLASS(DailyChallengeLeaderboardConfig, (ModeLeaderboardConfig), (dailyLeaderboardPrefix), (),
                       ())
};

/// The levels won on a day, and their total score.
class DailyChallengeLeaderboardScore : public PairLeaderboardScore {
 public:
  static constexpr int MAX_PROGRESS_VALUE = 213;
  static constexpr int SCORE_VALUE_BUFFER = 10'000'000;

  DailyChallengeLeaderboardScore()
      : PairLeaderboardScore({"Progress", MAX_PROGRESS_VALUE, SCORE_VALUE_BUFFER}) {}

  BOOST_DESCRIBE_CLASS(DailyChallengeLeaderboardScore, (PairLeaderboardScore), (), (), ())
};

/// Posts to a board for each day of the month, which the backend begins anew every month. Nothing reads them.
class DailyChallengeLeaderboardManager
    : public BaseLeaderboardManager<DailyChallengeLeaderboardManager, DailyChallengeLeaderboardConfig,
                                    DailyChallengeLeaderboardScore> {
 public:
  void UpdateDailyLeaderboard(DateTime date, int progressValue, int scoreValue);
  std::string GetDailyLeaderboardName(DateTime date) const;  ///< empty, with a warning, without a prefix
  std::shared_ptr<LeaderboardEntryModel> GetDailyCurrentUserLeaderboardEntry(DateTime date) const;

  BOOST_DESCRIBE_CLASS(DailyChallengeLeaderboardManager, (BaseLeaderboardManager), (), (), ())
};
