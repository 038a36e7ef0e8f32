#pragma once

#include "save/analytics/FunnelTrackingConfig.h"

/// Reports how far new players get. It remembers nothing: a step is reported as often as it is reached.
namespace FunnelTrackingHelper {

inline constexpr char CHARACTER_SYSTEM[] = "CharacterSystem";

std::shared_ptr<FunnelTrackingConfig> GetConfig();
Prerequisites GetPrerequisites();
bool IsEnabled();  ///< also without the document
FunnelSteps GetFunnelStepConfigs(const std::string& funnelType);

/// The step of that number. When there is none, the one at that place (from 1), which keeps the number.
void TryTrackFunnelStep(const std::string& type, int step);
void TryTrackFunnelStep(const std::shared_ptr<FunnelStepConfig>& funnelStep);

}  // namespace FunnelTrackingHelper
