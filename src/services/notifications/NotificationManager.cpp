/*
 * Builds sets of local notifications, drops the types the player has switched off, spaces the rest
 * out and hands them to the platform one a frame. Start-up schedules the retention reminders, and
 * ScheduleAllFeatureLocalNotifications later puts the features' own set in their place. Both go
 * through ScheduleLocalNotifications, which keeps one routine at a time, so a newer set interrupts
 * an older one. The list of scheduled notifications mirrors what has been handed over since the
 * last cancelling.
 */
#include "services/notifications/NotificationManager.h"

#include <algorithm>
#include <cmath>

#include "economy/Entries.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/device/PlatformBindings.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/startup/GameManager.h"
#include "foundation/util/EnumUtil.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "shop/core/IAPManager.h"

REGISTER_TYPE(NotificationsConfig)
REGISTER_TYPE(NotificationManager)

static bool IsOn(const NotificationsConfig::Switches& switches, LocalNotificationType type) {
  return !switches || Entries::Find(*switches, EnumUtil::GetName(type));
}

Routine NotificationManager::PreInitialize() {
  config = ConfigManager::instance().GetConfig<NotificationsConfig>("config", "NotificationsConfig",
                                                                    /*suppressError=*/true);
  // Without the config nothing below runs: permission is not asked for, and whatever the phone
  // already holds stays.
  if (!config) co_return;
  co_await NextFrame();
  if (!Quorvane::PlatformUtil::isWeb()) RegisterForLocalNotifications();
  co_await NextFrame();
  // Needed although the reminders' own scheduling cancels too: that call returns before cancelling
  // when the phone does not allow notifications.
  CancelScheduledLocalNotifications();
  co_await NextFrame();
  ScheduleRetentionLocalNotifications();
}

// --- what the phone and the player allow

bool NotificationManager::AreLocalNotificationsEnabled() const {
  return Quorvane::PlatformBindings::AreLocalNotificationsEnabled();
}

void NotificationManager::RegisterForLocalNotifications() {
  if (!AreLocalNotificationsEnabled()) Quorvane::PlatformBindings::RegisterForLocalNotifications();
}

bool NotificationManager::CanDisableType(LocalNotificationType type) const {
  return !config || IsOn(config->canBeDisabled, type);
}

bool NotificationManager::IsTypeEnabledInitially(LocalNotificationType type) const {
  return !config || IsOn(config->enabledInitially, type);
}

// Built from the enumerator's name, so renaming one loses the choice players have stored for it.
std::string NotificationManager::GetLocalPrefsKey(LocalNotificationType type) {
  return "LocalNotifEnabled__" + EnumUtil::GetName(type);
}

bool NotificationManager::IsTypeEnabled(LocalNotificationType type) const {
  return !CanDisableType(type) ||
         LocalPrefsHelper::GetBool(GetLocalPrefsKey(type), IsTypeEnabledInitially(type));
}

void NotificationManager::ToggleTypeEnabled(LocalNotificationType type) {
  if (!CanDisableType(type))
    return Log::Warning("Cannot disable local notif type " + EnumUtil::GetName(type), this);
  // The first toggle flips the initial value: with nothing stored and a type that starts off, this
  // writes true.
  LocalPrefsHelper::SetBool(GetLocalPrefsKey(type), !IsTypeEnabled(type), /*saveImmediately=*/true);
  // Types are filtered only while a set is handed over, so the set is built again for the switch
  // to reach what is already scheduled.
  if (GameManager::IsReady()) ScheduleAllFeatureLocalNotifications();
}

// --- scheduling

void NotificationManager::ScheduleAllFeatureLocalNotifications() {
  // Returning here leaves the earlier schedule untouched, as nothing has been cancelled yet.
  if (!UserManager::instance().HasUser() || IAPManager::instance().HasPendingPurchase()) return;
  Notifications all;
  AddDailyChallengeLocalNotifications(all);
  AddDailyScratchLocalNotifications(all);
  AddEnergyLocalNotifications(all);
  AddCoreCrossLevelNotifications(all);
  AddUserEventsNotifications(all);
  ScheduleLocalNotifications(std::move(all), /*cancelScheduledNotifications=*/true);
}

void NotificationManager::ScheduleRetentionLocalNotifications() {
  Notifications reminders;
  AddRetentionLocalNotifications(reminders);
  ScheduleLocalNotifications(std::move(reminders), /*cancelScheduledNotifications=*/true);
}

void NotificationManager::ScheduleLocalNotifications(Notifications notifications,
                                                     bool cancelScheduledNotifications) {
  if (!AreLocalNotificationsEnabled()) return;
  // Two routines would mix their sets in the same list. What the stopped one has already handed
  // over stays with the phone unless the new one cancels.
  m_scheduleRoutine.Stop();
  m_scheduleRoutine = StartRoutine(
      ScheduleLocalNotificationsInternal(std::move(notifications), cancelScheduledNotifications));
}

Routine NotificationManager::ScheduleLocalNotificationsInternal(Notifications notifications, bool cancel) {
  co_await NextFrame();
  if (cancel) {
    CancelScheduledLocalNotifications();
    co_await NextFrame();
  }
  if (!config) co_return Log::Warning("Notifications config is not available.", this);

  // The spacing looks back only at the notification before, so the dates must ascend. Equal dates
  // keep the order in which the features were added.
  std::ranges::stable_sort(notifications, {}, &LocalNotificationModel::fireDate);
  int64_t lastDelay = 0;
  for (LocalNotificationModel& notification : notifications) {
    if (!IsTypeEnabled(notification.type)) continue;
    if (config->testMode) notification.fireDate = Clock::Now();
    const int64_t secondsFromNow = std::llround((notification.fireDate - Clock::Now()).TotalSeconds());
    // A date less than half a second past rounds to 0 and is kept; older ones are dropped and take
    // no place in the queue.
    if (secondsFromNow < 0) continue;

    // With a quiet period of 60 and an interval of 300, notifications due in 20, 100 and 1000
    // seconds go out at 60, 360 and 1000: the first two are pushed back, the third is late enough
    // already.
    lastDelay = std::max(secondsFromNow, GetEarliestDelay(lastDelay));
    notification.fireDate = notification.fireDate + TimeSpan::Seconds(double(lastDelay - secondsFromNow));
    ScheduleLocalNotification(notification);
    co_await NextFrame();
  }
}

/// Seconds from now, for the notification that follows one at `lastDelay`; 0 stands for none before it.
int64_t NotificationManager::GetEarliestDelay(int64_t lastDelay) const {
  if (lastDelay == 0) return config->quietPeriod;
  // An interval below one gives 0, which never exceeds the notification's own delay, so those
  // after the first keep their dates.
  return config->queueInterval >= 1 ? lastDelay + config->queueInterval : 0;
}

/// The last save before the game leaves builds the set that counts, and its frames must still be played.
Routine NotificationManager::FinishScheduling() {
  co_await NextFrame();
  // Both must be idle at the same moment, since the end of a save can start a new schedule.
  co_await Until(
      [this] { return !m_scheduleRoutine.IsRunning() && !SessionManager::instance().IsSavingUser(); });
}

void NotificationManager::ScheduleLocalNotification(const LocalNotificationModel& model) {
  m_scheduledNotifications.push_back(model);
  Quorvane::PlatformBindings::ScheduleLocalNotification(model);
}

// The list and the phone are emptied together, or the list would name notifications that no longer
// exist.
void NotificationManager::CancelScheduledLocalNotifications() {
  m_scheduledNotifications.clear();
  Quorvane::PlatformBindings::CancelAllNotifications();
}
