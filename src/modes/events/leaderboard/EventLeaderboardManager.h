#pragma once

#include "modes/common/leaderboards/PeriodicLeaderboardManager.h"

class UserEventScheduleConfig;

using EventLeaderboardTierConfig = LeaderboardTierConfig;

struct EventLeaderboardConfig : PeriodicLeaderboardConfig {
  std::vector<std::shared_ptr<EventLeaderboardTierConfig>> tiers;

  const LeaderboardTiers& GetTiers() const override { return tiers; }

  BOOST_DESCRIBE_CLASS(EventLeaderboardConfig, (PeriodicLeaderboardConfig), (tiers), (), ())
};

/// The highest level, and the meter cells collected.
class EventLeaderboardScore : public LevelLeaderboardScore {
  BOOST_DESCRIBE_CLASS(EventLeaderboardScore, (LevelLeaderboardScore), (), (), ())
};

/// The boards of the events: one for all time, and one for each schedule, of which the activated one's is the
/// current. UserEventRewardsManager rewards the final positions.
class EventLeaderboardManager
    : public PeriodicLeaderboardManager<EventLeaderboardManager, EventLeaderboardConfig,
                                        EventLeaderboardScore> {
 public:
  static constexpr const char* MECHANIC_USED_STATISTIC = "EventCrossMode_MechanicUsed";

  bool IsUnlocked() const override;  ///< while a schedule is activated

  /// These post the player's run in the activated event; for all time, with the cells of all events.
  void UpdateAllTimeLeaderboardFromModel() const;
  void UpdateEventLeaderboardFromModel();
  /// Only while the event runs: afterwards its board may be settled already.
  void UpdateEventLeaderboard(int levelValue, int scoreValue);
  /// With each level that is won: a run may be lost, and the game closed, before any post has got through.
  void KeepScore(const std::shared_ptr<UserEventScheduleConfig>& schedule) const;
  /// Whether the event's board, as it was last read, lacks the best score that was kept. It is posted then.
  bool PostWhatBoardLacks(const std::shared_ptr<UserEventScheduleConfig>& schedule) const;

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(EventLeaderboardManager, (PeriodicLeaderboardManager), (), (), ())

 private:
  std::string FormCurrentLeaderboardName() const override;
  bool MayHavePosition() const override;
  void PostWhatCurrentBoardLacks() const override;
  void OnEventExpiration();
};
