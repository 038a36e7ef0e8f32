#pragma once

#include <functional>

namespace FeatureHooks {

inline std::function<void()> scheduleAllFeatureLocalNotifications = [] {};
inline std::function<void(bool hasRated)> setHasRated = [](bool) {};

}  // namespace FeatureHooks
