#pragma once

#include <functional>
#include <string>

namespace FeatureHooks {

inline std::function<void()> tryApplyExpiredEventsRewards = [] {};
/// The theme of the first event that the player can take part in; empty when there is none.
inline std::function<std::string()> getEligibleEventTemplateFileName = [] { return ""; };

}  // namespace FeatureHooks
