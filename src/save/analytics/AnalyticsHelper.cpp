/*
 * Turns game events into rows of named fields and passes them to the publisher's service. A row is
 * packed and queued at once, then the queue is emptied if the service is ready; nothing else here
 * empties it, so rows that came too early leave with the next tracked one. The helpers for fixed
 * tables all end in TrackEvent, and an economy row makes further "resources" rows through it.
 * Purchases, attribution events and the start-up stat skip the queue, so they keep no order with
 * waiting rows.
 */
#include "save/analytics/AnalyticsHelper.h"

#include <deque>

#include "economy/rewards/RewardHelper.h"
#include "engine/core/Log.h"
#include "platform/Publisher.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "services/publisher/HarbindaManager.h"
#include "shop/core/IAPBundleConfig.h"
#include "shop/core/IAPPurchase.h"

namespace Quorvane::AnalyticsHelper {

namespace {

// Holds just what sending needs, because the event object belongs to the caller and may be gone
// when the row leaves.
struct PackedRow {
  std::string tableName;
  ValueMap data;
};
std::deque<PackedRow> g_queue;

void SendQueue() {
  // A manager that does not exist is not ready, and a row that is tracked while the game goes down must not
  // make one.
  if (!HarbindaManager::exists() || !HarbindaManager::instance().IsReady()) return;
  while (!g_queue.empty()) {
    // Taken out before it is handed over: if that call tracked another row, the nested run would
    // go on with the next one and not send this one twice.
    const PackedRow row = std::move(g_queue.front());
    g_queue.pop_front();
    HarbindaManager::instance().AddAnalyticsEvent(row.tableName, row.data);
  }
}

// Both keys are there even when the bundle has no type or the context is missing; the value is
// then none.
ValueMap PurchaseFields(const IAPBundleConfig& bundleConfig, const AnalyticsContext& context) {
  return {{"type", AsField(bundleConfig.analyticsType)}, {"context_of_offer", AsField(context)}};
}

}  // namespace

// --- rows

void TrackEvent(AnalyticsEvent& analyticsEvent) {
  analyticsEvent.PackData();
  // The fields are moved, not copied, so the event cannot be used for a second row afterwards.
  g_queue.push_back({analyticsEvent.tableName, std::move(analyticsEvent.data)});
  SendQueue();

  // Runs after the economy row is queued, so its entries come behind it. Their rows are plain
  // AnalyticsEvents, for which this cast gives null, and the recursion ends there: a transaction
  // with three entries makes four rows.
  if (const auto* economy = dynamic_cast<const EconomyAnalyticsEvent*>(&analyticsEvent))
    TrackResourceEvents(economy->GetAllEntries(economy->combineRewards), economy->type, economy->context);
}

void TrackEvent(const std::string& tableName, ValueMap data) {
  AnalyticsEvent row(tableName, std::move(data));
  TrackEvent(row);
}

void TrackNavActionEvent(const std::string& origin, const std::string& navElementName,
                         const std::string& subNavElementName, const std::string& result,
                         const std::string& content) {
  TrackEvent("nav_actions", {{"origin", AsField(origin)},
                             {"nav_element_name", AsField(navElementName)},
                             {"sub_nav_element_name", AsField(subNavElementName)},
                             {"result", AsField(result)},
                             {"nav_element_content", AsField(content)}});
}

void TrackLoadingEndsEvent(int64_t loadTime, const std::string& loadingType) {
  // Text goes in as it is here, so an empty loading type is not turned into none as the navigation
  // fields are.
  TrackEvent("loading_ends", {{"load_time_ms", loadTime}, {"loading_type", loadingType}});
}

void TrackFPSEvent(const std::string& eventType, const std::string& minFPS, const std::string& avgFPS) {
  // The two rates are both strings, so swapped arguments would compile; the order is minimum, then
  // average.
  TrackEvent("fps", {{"event", eventType}, {"avg_fps", avgFPS}, {"min_fps", minFPS}});
}

void TrackErrorEvent(const std::string& category, const std::string& message) {
  TrackEvent("error", {{"category", category}, {"message", message}});
}

void TrackTutorialEvent(const std::string& type, const std::string& description, int step, bool isFinal) {
  TrackEvent("tutorial_step_ends", {{"tutorial_type", AsField(type)},
                                    {"description", AsField(description)},
                                    {"step_number", step},
                                    {"is_final", isFinal}});
}

void TrackResourceEvent(const std::string& resourceType, const std::string& resourceSubType,
                        const Value& resourceQuantity, const Value& resourceBalance,
                        const std::string& sourceType, const AnalyticsContext& sourceContext) {
  // A list of one, so that the source fields are added in one place for single and combined
  // changes.
  TrackResourceEvents({{resourceType, resourceSubType, resourceQuantity, resourceBalance}}, sourceType,
                      sourceContext);
}

void TrackResourceEvents(const ResourceAnalyticsEntries& entries, const std::string& sourceType,
                         const AnalyticsContext& sourceContext) {
  for (const auto& entry : entries) {
    ValueMap data = entry.ToDictionary();
    // Set for each entry, since every row must make sense without its neighbours.
    data["source_type"] = AsField(sourceType);
    data["source_context"] = AsField(sourceContext);
    TrackEvent("resources", std::move(data));
  }
}

std::string GetOriginFromContext(const AnalyticsContext& context) {
  if (!context) {
    Log::Warning("Cannot get origin from context; context is null.");
    return "";
  }
  std::string origin;
  if (const auto it = context->find(AnalyticsContextName::ORIGIN); it != context->end()) {
    // A null origin counts as absent. Any other type gets its own warning and then the one below
    // as well, because `origin` is still empty.
    if (it->second.IsText())
      origin = it->second.ToText();
    else if (!it->second.IsNull())
      Log::Warning("Cannot get origin from context; origin is not a string.");
  }
  if (origin.empty()) Log::Warning("Cannot get origin from context; origin not found.");
  return origin;
}

// --- straight to the publisher

void TrackStartPurchase(const IAPBundleConfig* bundleConfig, const AnalyticsContext& context, int quantity) {
  if (!bundleConfig) {
    Log::Error("Cannot track start purchase; bundleConfig is null.");
    return;
  }
  Publisher::Current().StartPurchase(bundleConfig->productId(), quantity,
                                     PurchaseFields(*bundleConfig, context));
}

void TrackSuccessfulPurchase(const IAPBundleConfig* bundleConfig, const IAPPurchase* purchase) {
  if (!bundleConfig || !purchase) {
    Log::Error("Cannot track successful purchase; bundleConfig and/or purchase are null.");
    return;
  }
  ValueMap fields = PurchaseFields(*bundleConfig, purchase->context);
  // Gives each resource a field of its own, as an economy row has; resources without an analytics
  // name are left out.
  for (const auto& [resourceName, amount] : RewardHelper::GetResourceRewardAmounts(bundleConfig->rewards))
    AddResourceChange(fields, resourceName, amount);
  // The same rewards once more as a list of entries, or none when there are no entries.
  fields["resources_change"] =
      PackEntries(RewardHelper::GetResourceAnalyticsEntries(bundleConfig->rewards, true));
  Publisher::Current().FinishPurchase("SUCCESS", purchase->purchaseData, fields, purchase->validationCode);
}

void TrackFailedPurchase(const std::string& reason) {
  // No purchase data or validation code is passed for a failure, just the reason.
  Publisher::Current().FinishPurchase("FAIL", "", {{"fail_reason", reason}}, "");
}

void TrackCPEEvent(const std::string& eventName) {
  auto& harbinda = HarbindaManager::instance();
  // The token takes the place of a table name, and the event carries no fields.
  const std::string token = harbinda.GetCPETokenForEvent(eventName);
  if (!token.empty()) harbinda.AddAnalyticsEvent(token);
}

void TrackAppInitialized() {
  HarbindaManager::instance().SubmitStat("loaded", 1);
}

}  // namespace Quorvane::AnalyticsHelper
