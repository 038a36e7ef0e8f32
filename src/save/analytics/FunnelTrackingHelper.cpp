/*
 * Finds a funnel step in the config and reports it as a tutorial event, provided the prerequisites
 * hold. Callers give either a funnel and a number, which is resolved first, or a step they already
 * have.
 */
#include "save/analytics/FunnelTrackingHelper.h"

#include <algorithm>

#include "economy/conditions/PrerequisiteHelper.h"
#include "foundation/config/ConfigManager.h"
#include "save/analytics/AnalyticsHelper.h"

namespace FunnelTrackingHelper {

static std::shared_ptr<FunnelStepConfig> ResolveStep(const FunnelSteps& steps, int number) {
  if (number < 1) return nullptr;
  const auto numbered =
      std::ranges::find_if(steps, [&](const auto& entry) { return entry && entry->step == number; });
  if (numbered != steps.end()) return *numbered;

  if (number > std::ssize(steps)) return nullptr;
  // Places count from 1: with three unnumbered steps, number 2 takes index 1. The list is a copy
  // but its pointers are shared, so the number written here stays on the step object.
  const auto& placed = steps[number - 1];
  if (placed) placed->step = number;
  return placed;
}

std::shared_ptr<FunnelTrackingConfig> GetConfig() {
  return ConfigManager::instance().GetConfig<FunnelTrackingConfig>("config", "FunnelTrackingConfig");
}

Prerequisites GetPrerequisites() {
  const auto config = GetConfig();
  return config ? config->prereqs : Prerequisites();
}

bool IsEnabled() {
  return PrerequisiteHelper::CheckPrerequisites(GetPrerequisites());
}

FunnelSteps GetFunnelStepConfigs(const std::string& funnelType) {
  const auto config = GetConfig();
  return config && config->funnels.contains(funnelType) ? config->funnels.at(funnelType) : FunnelSteps();
}

void TryTrackFunnelStep(const std::string& type, int step) {
  // Checked here as well as in the other overload, so that no step is numbered while tracking is
  // off.
  if (IsEnabled()) TryTrackFunnelStep(ResolveStep(GetFunnelStepConfigs(type), step));
}

void TryTrackFunnelStep(const std::shared_ptr<FunnelStepConfig>& funnelStep) {
  if (!funnelStep || !IsEnabled()) return;
  // The report uses the type from the step, not the funnel key it was found under.
  Quorvane::AnalyticsHelper::TrackTutorialEvent(funnelStep->type, funnelStep->description, funnelStep->step,
                                                funnelStep->isFinal);
}

}  // namespace FunnelTrackingHelper
