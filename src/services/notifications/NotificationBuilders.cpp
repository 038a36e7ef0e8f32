/*
 * Builds the reminders that the phone is to show later, one method for each feature. Each appends
 * to the caller's list and works in seconds from now, which Add turns into a date on the device's
 * clock. Most features first check that they are ready, and a time below 1 stands for "nothing to
 * remind of". The shop adds one reminder at most, while an event schedule can add two, one about
 * its start and one about its end.
 */
#include "content/texts/LocalizationManager.h"
#include "economy/conditions/time/TimerPrerequisite.h"
#include "economy/energy/EnergyManager.h"
#include "engine/core/Clock.h"
#include "foundation/time/TimeHelper.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/events/UserEventManager.h"
#include "rewards/calendar/DailyRewardManager.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "save/user/UserManager.h"
#include "services/notifications/NotificationManager.h"
#include "shop/core/ShopManager.h"
#include "ui/features/FeatureLockHelper.h"

namespace {

using Kind = LocalNotificationType;
using Notifications = NotificationManager::Notifications;

// The braces fill LocalNotificationModel in the order of its fields, so a change of order there
// has to be made here too. userInfo stays empty.
void Add(Notifications& list, Kind type, std::string name, int64_t seconds, std::string message) {
  list.push_back(
      {type, std::move(name), Clock::Now() + TimeSpan::Seconds(double(seconds)), std::move(message)});
}

/// With the text of its name.
void AddNamed(Notifications& list, Kind type, const std::string& name, int64_t seconds,
              const LocalizationManager::Replacements& replacements = {}) {
  Add(list, type, name, seconds,
      LocalizationManager::instance().GetPrefixedText("LocalNotification_", name, replacements));
}

/// Nobody is called to a feature that they can't enter yet.
bool IsOpen(const std::string& feature) {
  const auto lock = FeatureLockHelper::GetFeatureLockConfigByName(feature);
  // A feature whose lock is ready to open counts as open, even if the player hasn't unlocked it
  // yet.
  return FeatureLockHelper::IsUnlocked(lock) || FeatureLockHelper::IsReadyToUnlock(lock);
}

/// Two hours before a countdown offer ends, or when a gift can be collected again. Below 1 for never.
int64_t GetSecondsUntilReminder(ShopItemConfig& item) {
  const auto& shop = ShopManager::instance();
  if (const auto countdown = item.GetCountdownTimerPrerequisite()) {
    const int64_t start = shop.GetShopItemCountdownTimer(countdown->key);
    // The countdown isn't running, so there is no end to count back from.
    if (start < 1) return 0;
    // With a period of 24 hours, begun 10 hours ago, 14 hours remain and the reminder comes in 12.
    // With less than two hours left the result is negative and the caller skips the item.
    return TimeHelper::GetTimeRemainingUntilEvent(start + countdown->period) -
           2 * NotificationManager::ONE_HOUR;
  }
  const bool isGift = item.purchaseType == ShopItemPurchaseType::CollectPeriodically;
  return isGift ? shop.GetCollectPeriodicallyTimeRemaining(item) : 0;
}

}  // namespace

void NotificationManager::AddRetentionLocalNotifications(Notifications& list) {
  // Added without any condition, counted from the moment the list is built.
  AddNamed(list, Kind::Retention, "Retention_2Hours", 2 * ONE_HOUR);
  AddNamed(list, Kind::Retention, "Retention_1Day", ONE_DAY);
}

void NotificationManager::AddDailyChallengeLocalNotifications(Notifications& list) {
  const auto& daily = DailyChallengeManager::instance();
  if (!daily.IsReady() || !IsOpen(DailyChallengeManager::FEATURE)) return;
  // Whoever has finished today's challenge needs no reminder of it.
  if (daily.HasCompletedDay(TimeHelper::GetStudioDateTime())) return;
  const int64_t seconds = TimeHelper::GetTimeRemainingUntilEvent(
      TimeHelper::GetDailyExpirationServerTime(daily.GetLocalNotificationTimeSpan()));
  // The time is tested before the two minutes are added; otherwise a moment that has passed would
  // still give a reminder two minutes from now.
  if (seconds >= 1) AddNamed(list, Kind::DailyChallenge, "DailyChallenge_Reminder", seconds + 2 * ONE_MINUTE);
}

void NotificationManager::AddDailyScratchLocalNotifications(Notifications& list) {
  const auto& cards = DailyScratchManager::instance();
  if (!cards.IsReady()) return;
  // Once the card's loot has been given, the reminder is for the next card, five minutes after it
  // can be claimed. Until then it warns an hour before the card closes: with 3 hours left it comes
  // in 2, with an hour or less not at all.
  if (cards.HasRewardedLoot(cards.GetActiveDailyScratcherName())) {
    const int64_t seconds = cards.GetTimeRemainingUntilNextClaim();
    if (seconds >= 1) AddNamed(list, Kind::DailyScratch, "DailyScratch_Available", seconds + 5 * ONE_MINUTE);
  } else {
    const int64_t seconds = cards.GetRemainingOpenTime() - ONE_HOUR;
    if (seconds >= 1) AddNamed(list, Kind::DailyScratch, "DailyScratch_Expiring", seconds);
  }
}

void NotificationManager::AddDailyRewardLocalNotifications(Notifications& list) {
  const auto& calendar = DailyRewardManager::instance();
  // A calendar that isn't ready gives 0 and so fails the check below.
  const int64_t seconds = calendar.IsReady() ? calendar.GetTimeRemainingUntilNextClaim() : 0;
  if (seconds >= 1) AddNamed(list, Kind::DailyReward, "DailyReward_Available", seconds + 5 * ONE_MINUTE);
}

void NotificationManager::AddEnergyLocalNotifications(Notifications& list) {
  const auto& energy = EnergyManager::instance();
  const std::string name = EnergyManager::DEFAULT;
  const int64_t seconds = energy.initialized ? energy.GetTimeRemainingUntilFullRecharge(name) : 0;
  // Comes a minute after the refill is complete, and not at all when the energy is full already.
  if (seconds >= 1) AddNamed(list, Kind::Energy, "EnergyRefill_" + name, seconds + ONE_MINUTE);
}

void NotificationManager::AddCoreCrossLevelNotifications(Notifications& list) {
  using LocalNotificationDataName::CORE_CROSS_HINT;
  const auto& user = UserManager::instance();
  const std::string hint = user.GetCoreCrossNotificationHintData();
  // One day after the last core level: played 6 hours ago means in 18 hours, and a day ago or
  // longer means no reminder. The hint goes into the text, so without one nothing is added either.
  const int64_t seconds = TimeHelper::GetTimeRemainingUntilEvent(user.GetTimer(CORE_CROSS_HINT) + ONE_DAY);
  if (!hint.empty() && seconds >= 1) AddNamed(list, Kind::Hint, CORE_CROSS_HINT, seconds, {{"hint", hint}});
}

void NotificationManager::AddShopLocalNotifications(Notifications& list) {
  if (!ShopManager::exists() || !ShopManager::instance().initialized) return;
  const auto& texts = LocalizationManager::instance();
  for (const auto& item : ShopManager::instance().GetActiveShopItemConfigs()) {
    const std::string key = "ShopItemNotification_" + item->name;
    // Only items that have a text of their own are considered; the text key is what turns the
    // reminder on for an item.
    const int64_t seconds = texts.HasText(key) ? GetSecondsUntilReminder(*item) : 0;
    // Returns with the first item that has a time to come, in the order of the active items, even
    // if a later one would be due sooner.
    if (seconds >= 1) return Add(list, Kind::Shop, item->name, seconds, texts.GetText(key));
  }
}

void NotificationManager::AddUserEventsNotifications(Notifications& list) {
  if (!UserEventManager::exists() || !UserEventManager::instance().initialized || !IsOpen("EventMode"))
    return;
  const auto& events = UserEventManager::instance();
  const auto next = events.GetNextEventScheduledToStart();
  AddUserEventNotifications(list, events.activatedSchedule().get(), "_Active");
  // The next event can be the activated one itself, which would then be announced twice.
  if (next != events.activatedSchedule()) AddUserEventNotifications(list, next.get(), "_Upcoming");
}

void NotificationManager::AddUserEventNotifications(Notifications& list,
                                                    const UserEventScheduleConfig* schedule,
                                                    const std::string& suffix) {
  // Either schedule may be null, which the caller leaves to this check.
  if (!schedule) return;
  const auto& texts = LocalizationManager::instance();
  const std::string theme = texts.GetPrefixedText("EventThemeName_", schedule->GetTemplateTheme());
  const auto add = [&](Kind type, const std::string& key, int64_t seconds, int64_t timeToTell) {
    // The suffix keeps the names of the two schedules apart, as in "CurrentEventStartsNow_Active"
    // and "CurrentEventStartsNow_Upcoming". seconds sets when the reminder is shown, timeToTell
    // only the time written in its text.
    Add(list, type, "Current" + key + suffix, seconds,
        texts.GetText(key, {{"time", texts.FormatTime(timeToTell)}, {"name", theme}}));
  };

  const int64_t start = schedule->GetTimeLeftToStart(), end = schedule->GetTimeLeftToEnd();
  // An event that starts within half an hour goes on to the second case, whose reminder comes in
  // half an hour, when it has begun. That one is for players who haven't played the event, and
  // only while more than 25 hours are left.
  if (start > HALF_HOUR)
    add(Kind::Engagement, "EventStartsNow", start, start);
  else if (end > ONE_DAY + ONE_HOUR && !UserEventManager::instance().GetEventPlayedFlag())
    add(Kind::Engagement, "EventStartedAlready", HALF_HOUR, end);

  // Chosen apart from the start, so both kinds can be added. With 30 hours left the reminder comes
  // in 6, a day before the end; with 20 left it comes in 19 and a half. In the last hour there is
  // none.
  if (end > ONE_DAY + HALF_HOUR)
    add(Kind::Engagement, "EventEndsOneDay", end - ONE_DAY, end);
  else if (end > ONE_HOUR)
    add(Kind::Shop, "EventEndsSoon", end - HALF_HOUR, end);
}
