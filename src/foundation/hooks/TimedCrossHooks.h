#pragma once

#include <functional>

namespace FeatureHooks {

/// With the transition and its elements.
inline std::function<void()> loadTimedCrossLevelScreen = [] {};

}  // namespace FeatureHooks
