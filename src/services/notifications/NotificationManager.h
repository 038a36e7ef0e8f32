#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "foundation/managers/BaseManager.h"
#include "services/notifications/LocalNotificationModel.h"

class UserEventScheduleConfig;

struct NotificationsConfig {
  /// By the type's name. Without the map it is true for all; one that the map lacks is false.
  using Switches = std::optional<OrderedMap<std::string, bool>>;

  bool testMode = false;  ///< all are due at once, and only the next two spread them out
  int quietPeriod = 0;    ///< seconds before the first
  int queueInterval = 0;  ///< seconds between two
  Switches enabledInitially, canBeDisabled;

  BOOST_DESCRIBE_CLASS(NotificationsConfig, (),
                       (testMode, quietPeriod, queueInterval, enabledInitially, canBeDisabled), (), ())
};

/// Keeps the phone's reminders in step with the game. It never edits one: after every save it builds all of
/// them anew from the features' timers, and spreads them out in time.
class NotificationManager : public BaseManager<NotificationManager> {
 public:
  using Notifications = std::vector<LocalNotificationModel>;

  static constexpr int ONE_MINUTE = 60, HALF_HOUR = 1800, ONE_HOUR = 3600, ONE_DAY = 86400;  ///< seconds

  std::shared_ptr<NotificationsConfig> config;

  Routine PreInitialize();
  Routine OnAppPause(bool paused) override { return paused ? FinishScheduling() : Routine(); }
  Routine OnAppQuit() override { return FinishScheduling(); }

  // --- what the phone and the player allow
  bool AreLocalNotificationsEnabled() const;
  void RegisterForLocalNotifications();
  bool CanDisableType(LocalNotificationType type) const;
  bool IsTypeEnabledInitially(LocalNotificationType type) const;
  static std::string GetLocalPrefsKey(LocalNotificationType type);
  bool IsTypeEnabled(LocalNotificationType type) const;
  void ToggleTypeEnabled(LocalNotificationType type);

  // --- scheduling
  void ScheduleAllFeatureLocalNotifications();
  /// They stay only if start-up never finishes.
  void ScheduleRetentionLocalNotifications();
  /// Hands them to the phone one a frame, unless the next call interrupts it.
  void ScheduleLocalNotifications(Notifications notifications, bool cancelScheduledNotifications);
  void ScheduleLocalNotification(const LocalNotificationModel& model);
  void CancelScheduledLocalNotifications();
  const Notifications& scheduledNotifications() const { return m_scheduledNotifications; }

  // --- what each feature has to tell (NotificationBuilders.cpp)
  static void AddDailyChallengeLocalNotifications(Notifications& list);
  static void AddDailyScratchLocalNotifications(Notifications& list);
  static void AddEnergyLocalNotifications(Notifications& list);
  static void AddCoreCrossLevelNotifications(Notifications& list);
  static void AddUserEventsNotifications(Notifications& list);
  static void AddUserEventNotifications(Notifications& list, const UserEventScheduleConfig* schedule,
                                        const std::string& suffix);
  static void AddRetentionLocalNotifications(Notifications& list);
  /// These two are in no set so far.
  static void AddDailyRewardLocalNotifications(Notifications& list);
  static void AddShopLocalNotifications(Notifications& list);

  BOOST_DESCRIBE_CLASS(NotificationManager, (BaseManager), (PreInitialize), (), ())

 private:
  Routine ScheduleLocalNotificationsInternal(Notifications notifications, bool cancel);
  Routine FinishScheduling();
  int64_t GetEarliestDelay(int64_t lastDelay) const;

  Notifications m_scheduledNotifications;
  RoutineHandle m_scheduleRoutine;
};
