#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct LocalNotificationModel;

/// The game's only doorway to the phone (platform/Phone.h): notifications, the game-services account with its
/// achievements, free storage, the application's name and version.
namespace Quorvane::PlatformBindings {

std::optional<std::string> GetBundleIdentifier();
std::optional<std::string> GetBundleVersion();
bool HasStorageAvailableForBytes(int64_t bytes);  ///< more than that is free

/// Throws a std::overflow_error for a date that is further off than the phone can count.
void ScheduleLocalNotification(const LocalNotificationModel& entry);
void CancelAllNotifications();

void PresentGameCenterLogin();
void SignOutOfGameCenter();
bool IsUserGCConnected();
void AutoAuthenticateGameCenter();
void ShowGameCenterAchievements();
void UnlockGameCenterAchievement(const std::string& achievementId);

// The phone asks nobody's leave for notifications, and shares no values between applications.
inline void RegisterForPushNotifications() {}
inline void RegisterForLocalNotifications() {}
inline bool AreLocalNotificationsEnabled() {
  return true;
}
inline std::optional<std::string> GetSharedKeyValue(const std::string& key, const std::string& group) {
  return std::nullopt;
}
inline void SetSharedKeyValue(const std::string& key, const std::string& value, const std::string& group) {}

}  // namespace Quorvane::PlatformBindings
