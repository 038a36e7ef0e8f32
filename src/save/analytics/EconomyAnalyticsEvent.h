#pragma once

#include "save/analytics/ResourcesChangedAnalyticsEvent.h"

namespace Quorvane {

/// One transaction. It reports how the resources changed between its making and its tracking, so make it
/// before anything is paid or given:
///
///   EconomyAnalyticsEvent row;
///   row.type = "PurchaseItem";
///   row.AddCost(cost->TryDeduct(1, true));
///   AnalyticsHelper::TrackEvent(row);
class EconomyAnalyticsEvent : public ResourcesChangedAnalyticsEvent {
 public:
  std::string type;  ///< what happened
  AnalyticsContext context;

  EconomyAnalyticsEvent();
  void PackData() override;

 private:
  OrderedMap<std::string, int> m_resourcesSnapshot;
};

/// Adds the field "…_change" of a resource, unless analytics have no name for it or the field is there
/// already.
void AddResourceChange(ValueMap& fields, const std::string& resourceName, int64_t change);

}  // namespace Quorvane
