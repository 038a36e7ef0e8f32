/*
 * Opens the tool dialogs through replaceable functions, each of which does nothing until one is
 * assigned.
 */
#pragma once

#include <functional>

namespace FeatureHooks {

inline std::function<void()> displayDebugDialog = [] {};
inline std::function<void()> displayTimeTravelDialog = [] {};
inline std::function<void()> displayStatsDialog = [] {};
inline std::function<void()> displayExperimentDialog = [] {};

}  // namespace FeatureHooks
