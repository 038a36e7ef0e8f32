/*
 * Forwards calls to the phone object that Phone::Current() returns, asked for anew each time, so
 * nothing is kept here between calls. The storage check and the scheduling of a notification add a
 * little work of their own before or after the phone is asked.
 */
#include "foundation/device/PlatformBindings.h"

#include <climits>
#include <stdexcept>

#include "engine/core/Clock.h"
#include "foundation/text/Numbers.h"
#include "platform/Phone.h"
#include "services/notifications/LocalNotificationModel.h"

namespace Quorvane::PlatformBindings {

std::optional<std::string> GetBundleIdentifier() {
  return Phone::Current().GetPackageName();
}

std::optional<std::string> GetBundleVersion() {
  return Phone::Current().GetVersionName();
}

bool HasStorageAvailableForBytes(int64_t bytes) {
  return Phone::Current().GetTotalBytesAvailable() > bytes;
}

void ScheduleLocalNotification(const LocalNotificationModel& entry) {
  // The phone is given a delay in whole seconds, not a date: one 90.4 s ahead becomes 90. A date
  // in the past gives a negative delay, which is passed on as it is.
  const double seconds = RoundHalfToEven((entry.fireDate - Clock::Now()).TotalSeconds());
  // Checked while it is still a double, since converting one beyond the range of int is undefined
  // behaviour.
  if (seconds < INT_MIN || seconds > INT_MAX)
    throw std::overflow_error("Cannot schedule a notification for " + entry.fireDate.ToString() + '.');
  Phone::Current().ScheduleLocalNotification(entry.message, int(seconds));
}

void CancelAllNotifications() {
  Phone::Current().ClearAllLocalNotifications();
}

void PresentGameCenterLogin() {
  Phone::Current().PresentGameCenterLogin();
}

void SignOutOfGameCenter() {
  Phone::Current().SignOutOfGameCenter();
}

bool IsUserGCConnected() {
  return Phone::Current().IsUserGCConnected();
}

void AutoAuthenticateGameCenter() {
  Phone::Current().AuthenticateGCUser();
}

void ShowGameCenterAchievements() {
  Phone::Current().ShowAchievements();
}

void UnlockGameCenterAchievement(const std::string& achievementId) {
  Phone::Current().UnlockAchievement(achievementId);
}

}  // namespace Quorvane::PlatformBindings
