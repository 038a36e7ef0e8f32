#pragma once

#include <cstdint>
#include <string>

#include "save/analytics/AnalyticsEvent.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

class IAPBundleConfig;
class IAPPurchase;

/// Every analytics report of the game goes through here. Rows wait in order, through restarts, until the
/// publisher's service is ready; they leave with the next row after that.
namespace Quorvane::AnalyticsHelper {

// --- rows
/// Packs the row now, whenever it is sent. An economy row is followed by a "resources" row for each entry.
void TrackEvent(AnalyticsEvent& analyticsEvent);
void TrackEvent(const std::string& tableName, ValueMap data);

void TrackNavActionEvent(const std::string& origin, const std::string& navElementName,
                         const std::string& subNavElementName, const std::string& result,
                         const std::string& content = "");
void TrackLoadingEndsEvent(int64_t loadTime, const std::string& loadingType);  ///< milliseconds
void TrackFPSEvent(const std::string& eventType, const std::string& minFPS, const std::string& avgFPS);
void TrackErrorEvent(const std::string& category, const std::string& message);
void TrackTutorialEvent(const std::string& type, const std::string& description, int step,
                        bool isFinal = false);
void TrackResourceEvent(const std::string& resourceType, const std::string& resourceSubType,
                        const Value& resourceQuantity, const Value& resourceBalance,
                        const std::string& sourceType, const AnalyticsContext& sourceContext);
void TrackResourceEvents(const ResourceAnalyticsEntries& entries, const std::string& sourceType,
                         const AnalyticsContext& sourceContext);

/// "" and a warning when it has none.
std::string GetOriginFromContext(const AnalyticsContext& context);

// --- straight to the publisher, past the queue
void TrackStartPurchase(const IAPBundleConfig* bundleConfig, const AnalyticsContext& context,
                        int quantity = 1);
void TrackSuccessfulPurchase(const IAPBundleConfig* bundleConfig, const IAPPurchase* purchase);
void TrackFailedPurchase(const std::string& reason);
/// A milestone for attribution; one that the environment has no token for is not sent.
void TrackCPEEvent(const std::string& eventName);
void TrackAppInitialized();

}  // namespace Quorvane::AnalyticsHelper
