#pragma once

#include <functional>
#include <string>

namespace FeatureHooks {

inline std::function<void()> scheduleAllFeatureLocalNotifications = [] {};
inline std::function<void(bool hasRated)> setHasRated = [](bool) {};
inline std::function<bool(const std::string& source)> tryShowRatingsDialog = [](auto&&...) { return false; };

}  // namespace FeatureHooks
