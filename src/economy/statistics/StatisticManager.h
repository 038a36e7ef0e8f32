#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "economy/statistics/StatisticContext.h"
#include "engine/core/DateTime.h"
#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "foundation/managers/FeatureManager.h"
#include "foundation/time/Pace.h"

class StatisticModel;

struct StatisticsConfig {
  TimeSpan dailyResetTime;  ///< at the studio; the week turns at the same time of day
  DayOfWeek weeklyResetDay = DayOfWeek::Sunday;

  BOOST_DESCRIBE_CLASS(StatisticsConfig, (), (dailyResetTime, weeklyResetDay), (), ())
};

/// Counts what the player does, under any name, for the whole game, the week, the day and the level at once.
/// A statistic exists from its first change on.
class StatisticManager : public FeatureManager<StatisticManager, StatisticsConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load statistics config.";

  using Statistics = OrderedMap<std::string, std::shared_ptr<StatisticModel>>;

  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds between two looks at the calendar
  static constexpr char DAILY_UPDATE_TIMER_KEY[] = "DailyStatisticsUpdate";
  static constexpr char WEEKLY_UPDATE_TIMER_KEY[] = "WeeklyStatisticsUpdate";

  inline static Event<const std::string&> statisticModifiedEvent;
  inline static Event<> dailyStatisticsResetEvent, weeklyStatisticsResetEvent;

  void OnFrame() override;

  int GetStatisticValue(const std::string& name, StatisticContext context = StatisticContext::Game) const;
  Statistics* GetStatistics() const;  ///< null without a save
  std::shared_ptr<StatisticModel> GetStatistic(const std::string& name, bool createIfEmpty) const;

  /// Only the level's count can go down, and only when that is allowed.
  void ModifyStatistic(const std::string& name, int delta, bool saveUser = false,
                       bool allowNegativeLevelDeltas = false);
  void IncrementStatistic(const std::string& name, bool saveUser = false);
  void SetStatisticValue(const std::string& name, int value, StatisticContext context, bool saveUser,
                         bool triggerEvent);
  void SetAllStatisticsContexts(const std::string& name, int value, bool saveUser);

  void ResetStatistic(const std::string& name, bool saveUser);
  void ResetDayStatistics(bool saveUser) { ResetContext(StatisticContext::Day, saveUser); }
  void ResetWeekStatistics(bool saveUser) { ResetContext(StatisticContext::Week, saveUser); }
  void ResetLevelStatistics(bool saveUser) { ResetContext(StatisticContext::Level, saveUser); }

  /// The server times at which the next day and the next week begin.
  int64_t dailyResetTime() const { return m_dailyResetTime; }
  int64_t weeklyResetTime() const { return m_weeklyResetTime; }

  /// When the calendar was last looked at. The setters queue no save.
  int64_t GetDailyUpdateTimer() const;
  void SetDailyUpdateTimer(int64_t value);
  int64_t GetWeekyUpdateTimer() const;
  void SetWeeklyUpdateTimer(int64_t value);

  DayOfWeek GetWeeklyResetDay() const;
  TimeSpan GetDailyResetTimeSpan() const;

  BOOST_DESCRIBE_CLASS(StatisticManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  void BuildState() override;

  void CheckCalendar();
  void TryResetDailyStatistics();
  void TryResetWeeklyStatistics();
  int64_t FindNextDay() const;
  int64_t FindNextWeek() const;
  void ResetContext(StatisticContext context, bool saveUser);
  void OnChanged(bool saveUser);

  int64_t m_dailyResetTime = 0, m_weeklyResetTime = 0;  ///< 0 until there is a server time
  Pace m_pace{UPDATE_INTERVAL};
};
