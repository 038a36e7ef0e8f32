/*
 * Holds a replaceable count of a world's scenes, 0 until a function is assigned.
 */
#pragma once

#include <functional>

namespace FeatureHooks {

inline std::function<int(int world)> getSceneCount = [](int) { return 0; };

}  // namespace FeatureHooks
