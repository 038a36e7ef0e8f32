/*
 * Holds a replaceable function for scheduling notifications, which does nothing until one is
 * assigned.
 */
#pragma once

#include <functional>
#include <string>

namespace FeatureHooks {

inline std::function<void()> scheduleAllFeatureLocalNotifications = [] {};

}  // namespace FeatureHooks
