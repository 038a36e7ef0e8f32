#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Value.h"

class CrossLevelModel;

/// What start-up, content and the save ask of the features that stand on them. Without the feature, each hook
/// answers as that feature does when it has nothing to offer. A feature takes its hooks over, or replaces
/// them with direct calls; tests put their own in.
///
///   if (!FeatureHooks::tryGrantUser()) FeatureHooks::tryDisplayScratchInterstitial();
namespace FeatureHooks {

// --- economy and rewards
inline std::function<bool()> tryGrantUser = [] { return false; };
inline std::function<bool()> tryDisplayScratchInterstitial = [] { return false; };
inline Event<const std::string&> statisticModifiedEvent;
/// Every configured resource with the amount that the player holds.
inline std::function<OrderedMap<std::string, int>()> cloneResourceAmounts = [] {
  return OrderedMap<std::string, int>();
};
inline std::function<int(const std::string& resourceName)> getResourceAmount = [](const std::string&) {
  return 0;
};
inline std::function<std::string(const std::string& resourceName)> getResourceAnalyticsName =
    [](const std::string&) { return ""; };
/// The name under which a resource has its texts and its icon: an event's resource ends in the event's theme.
inline std::function<std::string(const std::string& resourceName)> getThemedResourceName =
    [](const std::string& resourceName) { return resourceName; };

// --- progression
/// The word of the level in progress that a notification gives away.
inline std::function<std::string(const CrossLevelModel&)> getNotificationHintWord =
    [](const CrossLevelModel&) { return ""; };
inline std::function<int(int world)> getSceneCount = [](int) { return 0; };

// --- events
inline std::function<void()> tryApplyExpiredEventsRewards = [] {};

// --- inbox
/// The admin inbox as JSON when it has changed since it was last taken.
inline std::function<std::optional<std::string>()> takeChangedAdminInbox = [] { return std::nullopt; };

// --- shop
inline std::function<void()> processPendingProvisions = [] {};

// --- tutorials
inline std::function<bool()> isAnyTutorialInescapable = [] { return false; };

// --- experiments
/// The path that the player's variant puts in place of an asset's file; empty when there is none.
inline std::function<std::string(const std::string& assetFileName)> getActiveAssetPath =
    [](const std::string&) { return ""; };

// --- ads
inline Event<> bannerAdDisplayedEvent, bannerAdHiddenEvent;

// --- notifications and news
inline std::function<void()> scheduleAllFeatureLocalNotifications = [] {};
inline std::function<void()> setLastArticleSeen = [] {};

// --- publisher
inline std::function<bool()> tryGrantLoginRewards = [] { return false; };
inline std::function<ValueMap()> getCommonProps = [] { return ValueMap(); };
inline std::function<void()> refreshCommonPropsInLocalPrefs = [] {};

}  // namespace FeatureHooks
