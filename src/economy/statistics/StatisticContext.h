#pragma once

#include <boost/describe/enum.hpp>

/// The span of time over which a statistic is counted.
enum class StatisticContext { None, Game, Week, Day, Level };
BOOST_DESCRIBE_ENUM(StatisticContext, None, Game, Week, Day, Level)
