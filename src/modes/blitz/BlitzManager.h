#pragma once

#include <climits>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "foundation/managers/FeatureManager.h"
#include "foundation/time/Pace.h"
#include "modes/blitz/BlitzConfig.h"
#include "modes/blitz/BlitzPeriodModel.h"

/// The blitz is played in periods that return every week. This keeps track of the current one, and of the
/// player's record in each. A period is known by its start; all times are server times.
class BlitzManager : public FeatureManager<BlitzManager, BlitzConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Cannot pre-initialize; unable to load config.";

  using Periods = OrderedMap<int64_t, std::shared_ptr<BlitzPeriodModel>>;

  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds between two looks at the calendar
  static constexpr const char* UPDATE_TIMER_KEY = "BlitzUpdate";
  static constexpr const char* FEATURE_LOCK_NAME = "BlitzMode";
  static constexpr int64_t NO_END = INT_MAX;

  inline static Event<> periodModifiedEvent;

  void OnCreate() override;
  void OnFrame() override;

  // --- configuration
  std::map<int, Rewards> GetMilestoneRewards() const;

  // --- the current period
  int64_t currentPeriodStartTime() const { return m_currentPeriodStartTime; }  ///< 0 when there is none
  DayOfWeek currentPeriodStartDay() const { return m_currentPeriodStartDay; }
  int64_t currentPeriodEndTime() const { return m_currentPeriodEndTime; }  ///< NO_END when there is none
  int64_t GetTimeRemainingUntilPeriodExpiration() const;
  bool HasPeriodExpired(int64_t periodStartTime) const { return periodStartTime < m_currentPeriodStartTime; }
  void TryRefreshPeriod();

  // --- the player's records
  Periods* GetPeriods() const;  ///< null without a save
  std::shared_ptr<BlitzPeriodModel> GetPeriod(int64_t periodStartTime, bool createIfEmpty) const;
  /// 0 or empty for a period without a record.
  int GetHighLevel(int64_t periodStartTime) const { return Peek(periodStartTime).highLevel; }
  int GetTotalScore(int64_t periodStartTime) const { return Peek(periodStartTime).totalScore; }
  std::string GetLeaderboardName(int64_t periodStartTime) const {
    return Peek(periodStartTime).leaderboardName;
  }
  std::string GetLeaderboardRewardGranted(int64_t periodStartTime) const {
    return Peek(periodStartTime).leaderboardRewardGranted;
  }
  /// These make the record if need be, and queue a save.
  void SetHighLevel(int64_t periodStartTime, int value);
  void SetTotalScore(int64_t periodStartTime, int value);
  void SetLeaderboardName(int64_t periodStartTime, std::string name);
  void ResetPeriod(int64_t periodStartTime);

  BOOST_DESCRIBE_CLASS(BlitzManager, (FeatureManager), (), (), ())

 private:
  void BuildState() override;

  void RefreshPeriod();
  bool TryPrune();
  int64_t GetUpdateTimer() const;
  void SetUpdateTimer(int64_t value);

  BlitzPeriodModel Peek(int64_t periodStartTime) const;
  template <class T>
  void Store(int64_t periodStartTime, T BlitzPeriodModel::*field, T value, const char* what);

  int64_t m_currentPeriodStartTime = 0, m_currentPeriodEndTime = NO_END;
  DayOfWeek m_currentPeriodStartDay = DayOfWeek::Sunday;
  Pace m_pace{UPDATE_INTERVAL};
};
