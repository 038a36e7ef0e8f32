#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Value.h"

enum class LocalNotificationType {
  Ad,
  DailyChallenge,
  DailyReward,
  DailyScratch,
  Retention,
  Shop,
  Subscription,
  Energy,
  Hint,
  Engagement
};
BOOST_DESCRIBE_ENUM(LocalNotificationType, Ad, DailyChallenge, DailyReward, DailyScratch, Retention, Shop,
                    Subscription, Energy, Hint, Engagement)

/// A reminder that the phone shows while the game is closed.
struct LocalNotificationModel {
  LocalNotificationType type = LocalNotificationType::Ad;
  std::string name;
  DateTime fireDate;  ///< in the device's zone
  std::string message;
  ValueMap userInfo;  ///< for whoever handles a tap on it; no reminder has any so far
};

namespace LocalNotificationDataName {

/// Also a timer of the player: when they last played a core level.
inline constexpr char CORE_CROSS_HINT[] = "CoreCrossHint";
inline constexpr char CORE_CROSS_HINT_TIMESTAMP[] = "CoreCrossHintTimestamp";

}  // namespace LocalNotificationDataName
