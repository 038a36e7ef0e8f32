#pragma once

#include <functional>
#include <string>

class CrossLevelModel;

namespace FeatureHooks {

/// The word of the level in progress that a notification gives away.
inline std::function<std::string(const CrossLevelModel&)> getNotificationHintWord =
    [](const CrossLevelModel&) { return ""; };
inline std::function<int(int world)> getSceneCount = [](int) { return 0; };

}  // namespace FeatureHooks
