#pragma once

#include <functional>

namespace FeatureHooks {

inline std::function<void()> scheduleAllFeatureLocalNotifications = [] {};

}  // namespace FeatureHooks
