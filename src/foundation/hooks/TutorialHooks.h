/*
 * Holds a replaceable yes-or-no question, answered with no until a function is assigned.
 */
#pragma once

#include <functional>

namespace FeatureHooks {

inline std::function<bool()> isAnyTutorialInescapable = [] { return false; };

}  // namespace FeatureHooks
