/*
 * Maps a context to the address of its count, so one call serves both reading and writing.
 */
#include "economy/statistics/StatisticModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(StatisticModel)

int* StatisticModel::In(StatisticContext context) {
  switch (context) {
    case StatisticContext::Game:
      return &game;
    case StatisticContext::Week:
      return &week;
    case StatisticContext::Day:
      return &day;
    case StatisticContext::Level:
      return &level;
    // None ends up here.
    default:
      return nullptr;
  }
}
