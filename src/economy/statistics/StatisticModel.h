#pragma once

#include "economy/statistics/StatisticContext.h"
#include "foundation/managers/BaseModel.h"

/// A statistic in the player save.
class StatisticModel : public BaseModel {
 public:
  int game = 0, week = 0, day = 0, level = 0;

  int* In(StatisticContext context);  ///< null for a context that is not counted

  void Reset() { game = week = day = level = 0; }
  void ResetGameValue() { game = 0; }
  void ResetWeekValue() { week = 0; }
  void ResetDayValue() { day = 0; }
  void ResetLevelValue() { level = 0; }

  BOOST_DESCRIBE_CLASS(StatisticModel, (BaseModel), (game, week, day, level), (), ())
};
