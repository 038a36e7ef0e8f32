#pragma once

#include <functional>
#include <string>

#include "engine/core/Event.h"

namespace FeatureHooks {

inline std::function<void()> tryApplyExpiredEventsRewards = [] {};
/// The theme of the first event that the player can take part in; empty when there is none.
inline std::function<std::string()> getEligibleEventTemplateFileName = [] { return ""; };
inline Event<> onEventScheduleSwap;

}  // namespace FeatureHooks
