/*
 * Offers login rewards and common properties through replaceable functions; the defaults grant
 * nothing, give an empty map and refresh nothing.
 */
#pragma once

#include <functional>

#include "engine/core/Value.h"

namespace FeatureHooks {

inline std::function<bool()> tryGrantLoginRewards = [] { return false; };
inline std::function<ValueMap()> getCommonProps = [] { return ValueMap(); };
inline std::function<void()> refreshCommonPropsInLocalPrefs = [] {};

}  // namespace FeatureHooks
