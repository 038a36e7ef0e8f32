#pragma once

#include <map>
#include <memory>
#include <string>

#include "foundation/managers/BaseManager.h"

class UserEventScheduleConfig;

/// Settles the events that have ended: reads the player's final position, and sends its tier's reward to the
/// inbox. That happens once, since the mark and the reward travel in the same save. A read that fails leaves
/// its event for the next pass: a start, a restart, a return from the background, or a change of the event.
class UserEventRewardsManager : public BaseManager<UserEventRewardsManager> {
 public:
  using Schedule = std::shared_ptr<UserEventScheduleConfig>;

  static constexpr const char* EVENT_REWARDS_APPLIED_COUNTER_PREFIX = "EventRewardsApplied_";
  static constexpr int NO_TIER = -1;

  void OnCreate() override;
  Routine PreInitialize() { co_return; }  ///< it has no document of its own
  Routine Initialize();
  Routine Reset();

  /// 0 until the event is settled, then its tier or NO_TIER.
  int GetAppliedRewardsTier(const std::string& scheduleName) const;
  void SetAppliedRewardsTier(const std::string& scheduleName, int tier);
  bool HasBeenGrantedTieredRewards(const std::string& scheduleName) const {
    return GetAppliedRewardsTier(scheduleName) != 0;
  }
  bool HasTieredRewards() const;

  /// A pass: asks for the boards of the events to settle. True when there are any.
  bool TryApplyExpiredEventsRewards();
  /// From the board as it was last read. True when that has settled it.
  bool TryApplyEventRewards(const Schedule& scheduleConfig);

  BOOST_DESCRIBE_CLASS(UserEventRewardsManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  bool AskForBoards();
  void ReopenEventsToCome();
  bool NeedsSettling(const Schedule& schedule) const;
  void OnGetAroundPlayerLeaderboardSuccess(const std::string& leaderboardName);
  Routine SettleWhenReady(Schedule schedule);

  std::map<std::string, Schedule> m_pendingSchedules;  // by the name of the board that was asked for
  bool m_mayAskAgain = false;  // once for each pass: a backend may refuse a score for ever
};
