#pragma once

#include <functional>

namespace FeatureHooks {

inline std::function<void()> processPendingProvisions = [] {};

}  // namespace FeatureHooks
