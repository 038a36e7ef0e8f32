/*
 * Settles a period's board prize by writing tier and position into the string whose emptiness
 * means that the prize is still owed, and counts the grant in a statistic.
 */
#include "modes/blitz/BlitzPeriodModel.h"

#include <fmt/format.h>

#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(BlitzPeriodModel)

void BlitzPeriodModel::MarkLeaderboardRewardAsGranted(int tier, int position) {
  StatisticManager::instance().IncrementStatistic(std::string(StatisticName::ALL_MODES) +
                                                  StatisticName::SUF_LEADERBOARDS_GRANTED);
  leaderboardRewardGranted = fmt::format("Tier:{},Position:{}", tier, position);
}
