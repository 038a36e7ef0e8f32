#include "save/analytics/EconomyAnalyticsEvent.h"

#include "foundation/hooks/EconomyHooks.h"

namespace Quorvane {

EconomyAnalyticsEvent::EconomyAnalyticsEvent()
    : ResourcesChangedAnalyticsEvent("economy_transactions"),
      m_resourcesSnapshot(FeatureHooks::cloneResourceAmounts()) {}

void EconomyAnalyticsEvent::PackData() {
  ResourcesChangedAnalyticsEvent::PackData();
  AddData("type", AsField(type));
  AddData("context_of_offer", AsField(context));
  for (const auto& [name, before] : m_resourcesSnapshot)
    if (before != 0) AddResourceChange(data, name, int64_t(FeatureHooks::getResourceAmount(name)) - before);
}

void AddResourceChange(ValueMap& fields, const std::string& resourceName, int64_t change) {
  const std::string name = FeatureHooks::getResourceAnalyticsName(resourceName);
  if (!name.empty()) fields.try_emplace(name + "_change", std::to_string(change));
}

}  // namespace Quorvane
