/*
 * Compares the resources held when the event was made with those held when it is packed. The
 * snapshot is taken in the constructor, so the payment must lie between the two.
 */
#include "save/analytics/EconomyAnalyticsEvent.h"

#include "economy/resources/ResourceManager.h"

namespace Quorvane {

EconomyAnalyticsEvent::EconomyAnalyticsEvent()
    : ResourcesChangedAnalyticsEvent("economy_transactions"),
      m_resourcesSnapshot(ResourceManager::instance().CloneResourceAmounts()) {}

void EconomyAnalyticsEvent::PackData() {
  ResourcesChangedAnalyticsEvent::PackData();
  AddData("type", AsField(type));
  AddData("context_of_offer", AsField(context));
  // With 100 before and 80 now, the field holds the text "-20". The cast widens the subtraction so
  // that it cannot overflow int.
  for (const auto& [name, before] : m_resourcesSnapshot)
    if (before != 0)
      AddResourceChange(data, name, int64_t(ResourceManager::instance().GetResourceAmount(name)) - before);
}

void AddResourceChange(ValueMap& fields, const std::string& resourceName, int64_t change) {
  const std::string name = ResourceManager::instance().GetResourceAnalyticsName(resourceName);
  if (!name.empty()) fields.try_emplace(name + "_change", std::to_string(change));
}

}  // namespace Quorvane
