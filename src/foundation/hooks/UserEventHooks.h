#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Value.h"

namespace FeatureHooks {

inline std::function<void()> tryApplyExpiredEventsRewards = [] {};
/// The theme of the first event that the player can take part in; empty when there is none.
inline std::function<std::string()> getEligibleEventTemplateFileName = [] { return ""; };
inline Event<> onEventScheduleSwap;
inline std::function<bool()> hasEligibleEvent = [] { return false; };
/// Of the activated schedule, while that is active.
inline std::function<std::optional<std::string>()> getRunningEventTemplateFile = [] { return std::nullopt; };
inline std::function<std::string()> getActivatedEventTheme = [] { return ""; };
inline std::function<std::string()> getActivatedScheduleName = [] { return ""; };
/// While an event is activated: the name and the id of its schedule, as "eventScheduleName" and
/// "eventTemplateName".
inline std::function<void(ValueMap& analyticsContext)> addActivatedEventToContext = [](auto&&...) {};

}  // namespace FeatureHooks
