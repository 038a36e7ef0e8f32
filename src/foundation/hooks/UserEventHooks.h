#pragma once

#include <functional>

namespace FeatureHooks {

inline std::function<void()> tryApplyExpiredEventsRewards = [] {};

}  // namespace FeatureHooks
