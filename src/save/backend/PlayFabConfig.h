#pragma once

#include <vector>

#include "engine/core/Type.h"
#include "platform/BackendMessages.h"

/// When a request to the backend is tried again. As constructed: never.
class PlayFabConfig {
 public:
  int maxAttempts = 0;  ///< the first included
  /// Seconds of game time before the second attempt, the third, …; the last serves all later ones.
  std::vector<float> retryAttemptWaitPeriods;
  std::vector<BackendErrorCode> retryableErrorCodes;

  BOOST_DESCRIBE_CLASS(PlayFabConfig, (), (maxAttempts, retryAttemptWaitPeriods, retryableErrorCodes), (), ())
};
