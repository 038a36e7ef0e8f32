#pragma once

#include <deque>
#include <optional>

#include "foundation/time/Pace.h"
#include "modes/common/leaderboards/PeriodicLeaderboardManager.h"

using BlitzLeaderboardTierConfig = LeaderboardTierConfig;

struct BlitzLeaderboardConfig : PeriodicLeaderboardConfig {
  int unlockLevel = 0;  ///< to be reached anew in each period
  std::string periodicLeaderboardPrefix;
  std::vector<std::shared_ptr<BlitzLeaderboardTierConfig>> periodicTiers;

  const LeaderboardTiers& GetTiers() const override { return periodicTiers; }

  BOOST_DESCRIBE_CLASS(BlitzLeaderboardConfig, (PeriodicLeaderboardConfig),
                       (unlockLevel, periodicLeaderboardPrefix, periodicTiers), (), ())
};

class BlitzLeaderboardScore : public LevelLeaderboardScore {
  BOOST_DESCRIBE_CLASS(BlitzLeaderboardScore, (LevelLeaderboardScore), (), (), ())
};

/// The boards of the blitz. Once a period has ended, it reads the player's final position on that period's
/// board and sends the tier's reward to the inbox: once, since mark and reward travel in the same save.
class BlitzLeaderboardManager
    : public PeriodicLeaderboardManager<BlitzLeaderboardManager, BlitzLeaderboardConfig,
                                        BlitzLeaderboardScore> {
 public:
  bool IsUnlocked() const override;
  int GetUnlockLevel() const { return config() ? config()->unlockLevel : 0; }

  /// Nothing is posted for a period that has ended: its board may be settled already.
  void UpdatePeriodicLeaderboard(int64_t periodStartTime, int levelValue, int scoreValue);

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(BlitzLeaderboardManager, (PeriodicLeaderboardManager), (), (), ())

 private:
  static constexpr float ASKING_INTERVAL = 5;  ///< seconds

  /// The read of an ended period's board.
  struct FinalRead {
    int64_t periodStartTime;
    std::string leaderboardName;
    double askedAt;  // real time
  };

  void BuildState() override;
  void ClearState() override;
  void Update() override;

  std::string FormCurrentLeaderboardName() const override;
  void OnPeriodModified();
  void AskForBoardNumbers();
  void OnTitleDataRefreshed() override;

  void KeepCurrentBoard();
  void PostWhatCurrentBoardLacks() const override;
  bool PostWhatBoardLacks(int64_t periodStartTime) const;

  void QueueExpiredPeriodsForRewards();
  void ProcessPeriodRewards(int64_t periodStartTime);
  void OnGetAroundPlayerLeaderboardSuccess(const std::string& leaderboardName) override;
  void GrantPeriodRewards(int64_t periodStartTime);

  /// Those of the current period. Until they come it has no board, unless its record names one.
  bool m_awaitsBoardNumbers = false;
  Pace m_askingPace{ASKING_INTERVAL};
  std::deque<int64_t> m_periodRewardsToProcess;
  std::optional<FinalRead> m_finalRead;  // one at a time
};
