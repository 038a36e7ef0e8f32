#pragma once

#include <string>
#include <vector>

#include "foundation/config/IPrerequisite.h"

/// When the player is asked for a rating, and where the answers lead.
struct RatingsConfig {
  Prerequisites enabledPrereqs, promptPrereqs;
  int maximumPrompts = 0;  ///< nothing reads it: a counter among `promptPrereqs` sets the limit
  std::vector<int> promptingDays;
  /// The store's page and the one for complaints; "%%bundleId%%" stands for the application's identifier.
  std::string positiveUrlAndroid, positiveUrlIOS, positiveUrlWeb;
  std::string negativeUrlAndroid, negativeUrlIOS, negativeUrlWeb;
  int minimumRatingToAutoTriggerRateUsFlow = 0;  ///< stars that lead straight to the store
  /// What the last levels have to have reached, the latest first.
  std::vector<float> consecutiveLevelObjectivePercentagesToRate;

  /// For the platform that the game runs on; empty when it has none.
  std::string GetPositiveUrl() const;
  std::string GetNegativeUrl() const;

  BOOST_DESCRIBE_CLASS(RatingsConfig, (),
                       (enabledPrereqs, promptPrereqs, maximumPrompts, promptingDays, positiveUrlAndroid,
                        positiveUrlIOS, positiveUrlWeb, negativeUrlAndroid, negativeUrlIOS, negativeUrlWeb,
                        minimumRatingToAutoTriggerRateUsFlow, consecutiveLevelObjectivePercentagesToRate),
                       (), ())
};
