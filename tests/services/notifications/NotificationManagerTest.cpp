/*
 * Tests which local notifications NotificationManager builds, when they are due and what reaches
 * the phone. The fixture puts a LocalPhone in place that records them. Schedule sends a list
 * through the manager, with its configuration and spacing, and reads the phone; Build calls one
 * builder and looks at its list before any of that. Many tests bring the game or the clock to a
 * certain point and compare the delays in seconds.
 */
#include "content/texts/LocalizationManager.h"
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "economy/Economy.h"
#include "economy/conditions/time/StartEndPrerequisite.h"
#include "engine/core/Clock.h"
#include "foundation/time/TimeHelper.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/events/UserEventManager.h"
#include "platform/LocalPhone.h"
#include "rewards/calendar/DailyRewardManager.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "save/SessionFixture.h"
#include "services/notifications/NotificationManager.h"
#include "shop/core/IAPManager.h"
#include "shop/core/ShopManager.h"
#include "ui/home/Home.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;

namespace {

class LocalNotifications : public SessionFixture {
 protected:
  using Kind = LocalNotificationType;
  using List = NotificationManager::Notifications;

  LocalNotifications() { Phone::Use(phone); }
  ~LocalNotifications() override { Phone::Use(nullptr); }

  static NotificationManager& Manager() { return NotificationManager::instance(); }
  // The dates count from the clock at this call, so pass the list on at once. Names and messages
  // are not set.
  static List DueIn(const std::vector<int>& seconds, Kind type = Kind::Hint) {
    List list;
    for (const int delay : seconds)
      list.push_back({.type = type, .fireDate = Clock::Now() + TimeSpan::Seconds(delay)});
    return list;
  }
  std::vector<int> Schedule(const List& list) {
    Manager().ScheduleLocalNotifications(list, /*cancelScheduledNotifications=*/true);
    // The manager needs some frames to hand the list over, so the phone is read only after a wait.
    stage.Wait(0.2f);
    std::vector<int> delays;
    for (const auto& notification : phone->notifications) delays.push_back(notification.seconds);
    return delays;
  }
  /// The seconds until each, by its name.
  static std::map<std::string, int64_t> Build(const std::function<void(List&)>& builder) {
    List list;
    builder(list);
    std::map<std::string, int64_t> delays;
    for (const auto& one : list) {
      delays[one.name] = std::llround((one.fireDate - Clock::Now()).TotalSeconds());
      // A < or { left in a message would be a placeholder that nobody filled in.
      EXPECT_THAT(one.message, testing::Not(testing::ContainsRegex("[<{]")));
    }
    return delays;
  }
  std::string Messages() const {
    std::string messages;
    for (const auto& notification : phone->notifications) messages += notification.message + '\n';
    return messages;
  }

  const std::shared_ptr<LocalPhone> phone = std::make_shared<LocalPhone>();
};

TEST_F(LocalNotifications, AreSpreadOutInTime) {
  // Lists are sorted first. With 3600 and 1800, 600 moves to 3600, 700 to 3600 + 1800 = 5400, and
  // 10000 is late enough to stay. The quiet period alone moves just the first. With an interval of
  // 100, -5 is past and dropped, and 60 moves to 50 + 100 = 150; a 0 is kept but does not push
  // back the 10 after it. In test mode the due times do not count: all four, the past one too,
  // follow every 30 seconds from 60 on.
  const struct {
    NotificationsConfig config;
    std::vector<int> due, fired;
  } cases[] = {
      {{.quietPeriod = 3600, .queueInterval = 1800}, {10000, 600, 700}, {3600, 5400, 10000}},
      {{.quietPeriod = 3600}, {600, 700}, {3600, 700}},
      {{.queueInterval = 100}, {-5, 50, 60}, {50, 150}},
      {{.queueInterval = 100}, {0, 10, 20}, {0, 10, 110}},
      {{.testMode = true, .quietPeriod = 60, .queueInterval = 30}, {9000, -5, 1, 70}, {60, 90, 120, 150}},
  };
  for (const auto& [config, due, fired] : cases) {
    Manager().config = std::make_shared<NotificationsConfig>(config);
    EXPECT_EQ(Schedule(DueIn(due)), fired);
  }

  // The second call comes three frames later, while the five are still being handed over. The last
  // configuration above still holds, and its quiet period turns 1 into 60.
  Manager().ScheduleLocalNotifications(DueIn({1, 2, 3, 4, 5}), /*cancelScheduledNotifications=*/true);
  stage.Wait(3 / 60.f);
  EXPECT_THAT(Schedule(DueIn({1})), ElementsAre(60)) << "the new set stops the one before";

  // Without a configuration nothing new is scheduled, yet the notification at 60 is gone as well.
  Manager().config = nullptr;
  EXPECT_THAT(Schedule(DueIn({1})), IsEmpty());
  EXPECT_TRUE(HasLogged("Notifications config is not available."));
}

TEST_F(LocalNotifications, ThePlayerSwitchesOnlyWhatTheConfigurationAllows) {
  Manager().config = ReadJson<NotificationsConfig>(
      R"({ "canBeDisabled": { "Hint": true, "Energy": true }, "enabledInitially": { "Hint": true } })");
  // Hint starts switched on and Energy off, and both can be toggled. Shop cannot be disabled, so
  // it is delivered before and after the attempt, which only logs a warning.
  for (const auto& [type, atFirst, toggled] :
       {std::tuple{Kind::Hint, 1u, 0u}, {Kind::Energy, 0u, 1u}, {Kind::Shop, 1u, 1u}}) {
    EXPECT_EQ(Schedule(DueIn({10}, type)).size(), atFirst);
    Manager().ToggleTypeEnabled(type);
    EXPECT_EQ(Schedule(DueIn({10}, type)).size(), toggled);
  }
  EXPECT_THAT(LoggedWarnings(), ElementsAre(HasSubstr("Cannot disable local notif type Shop")));
}

TEST_F(LocalNotifications, TwoRemainWhenStartUpDoesNotFinishAndABeginnerGetsNone) {
  // One answer held back for three seconds keeps start-up unfinished at the check after two.
  Server().OnAny().Delay(3).Times(1);
  stage.Launch().Wait(2);
  ASSERT_EQ(phone->notifications.size(), 2u);
  EXPECT_EQ(phone->notifications[1].seconds, 86400);
  Settle();
  stage.Wait(0.2f);
  EXPECT_EQ(Messages(), "");
}

TEST_F(LocalNotifications, TheSaveOnLeavingStillBringsTheHintToThePhone) {
  Home::Start(stage);
  Crossword::Play(stage, Crossword::Draw("STONE/..N../.NET."));
  Crossword::Find(stage, "NET");
  stage.Pause();
  // There is no wait between the pause and this check: the hint must be on the phone at once, as a
  // paused game may get no more frames.
  EXPECT_THAT(Messages(), HasSubstr("STONE"));
  stage.Resume();
  SkipSeconds(86400);
  EXPECT_THAT(Build(NotificationManager::AddCoreCrossLevelNotifications), IsEmpty());
  Crossword::Find(stage, "STONE");
  stage.Quit();
  EXPECT_THAT(Messages(), testing::Not(HasSubstr("STONE")));
}

TEST_F(LocalNotifications, TheDailyFeaturesRemindOfWhatIsOpen) {
  Home::Start(stage);
  Progress::GoToStars(40);
  stage.Wait(1.1f);
  auto& daily = DailyChallengeManager::instance();
  const int64_t reminder = TimeHelper::GetDailyExpirationServerTime(daily.GetLocalNotificationTimeSpan());
  EXPECT_THAT(Build(NotificationManager::AddDailyChallengeLocalNotifications),
              ElementsAre(Pair("DailyChallenge_Reminder", reminder - ServerTime() + 120)));
  daily.SetProgressForDay(TimeHelper::GetStudioDateTime(), daily.GetNumLevels());
  EXPECT_THAT(Build(NotificationManager::AddDailyChallengeLocalNotifications), IsEmpty());

  auto& cards = DailyScratchManager::instance();
  // An unused card reminds an hour before it closes, a used one five minutes after the next can be
  // claimed.
  EXPECT_THAT(Build(NotificationManager::AddDailyScratchLocalNotifications),
              ElementsAre(Pair("DailyScratch_Expiring", cards.GetRemainingOpenTime() - 3600)));
  const std::string card = cards.GetActiveDailyScratcherName();
  // Cells count from 1. The card may be used up before its last cell, hence the second condition.
  for (int cell = 1; cell <= cards.GetCellCount(card) && cards.CanClaim(card); ++cell)
    cards.TryRevealLoot(card, cell);
  EXPECT_THAT(Build(NotificationManager::AddDailyScratchLocalNotifications),
              ElementsAre(Pair("DailyScratch_Available", cards.GetTimeRemainingUntilNextClaim() + 300)));
}

TEST_F(LocalNotifications, TheCalendarAndTheShopCouldRemindOfTheirGifts) {
  Home::Start(stage);
  Progress::GoToLevel(30);
  EXPECT_THAT(Build(NotificationManager::AddDailyRewardLocalNotifications), IsEmpty());
  EXPECT_THAT(Build(NotificationManager::AddShopLocalNotifications), IsEmpty());

  auto& calendar = StartByHand<DailyRewardManager>(stage);
  ASSERT_TRUE(calendar.TryClaimReward("Test"));
  // After a claim the calendar waits for its period and 300 seconds more; the gift below adds
  // nothing to its period.
  EXPECT_THAT(Build(NotificationManager::AddDailyRewardLocalNotifications),
              ElementsAre(Pair("DailyReward_Available", calendar.GetConfig()->period + 300)));
  const auto gift = ShopManager::instance().GetShopItemConfig("DailyGift");
  ShopManager::instance().PurchaseShopItem(gift, {{"origin", "Test"}});
  EXPECT_THAT(Build(NotificationManager::AddShopLocalNotifications),
              ElementsAre(Pair("DailyGift", gift->period)));
}

TEST_F(LocalNotifications, StayAsTheyAreWhileAPurchaseIsPending) {
  Home::Start(stage);
  Progress::GoToLevel(30);
  ShopManager::instance().PurchaseShopItem(ShopManager::instance().GetShopItemConfig("NoAds"),
                                           {{"origin", "Test"}});
  ASSERT_TRUE(IAPManager::instance().HasPendingPurchase());
  Schedule(DueIn({5000}));
  // A save can renew the notifications; with a purchase pending it must leave the one at 5000
  // alone.
  Save();
  stage.Wait(0.2f);
  EXPECT_THAT(phone->notifications, ElementsAre(LocalPhone::Notification{"", 5000}));
}

TEST_F(LocalNotifications, AnEventTellsOfItsStartAndItsEnd) {
  Home::Start(stage);
  auto& events = UserEventManager::instance();
  const auto schedule = events.GetScheduleConfigs().front();
  const int64_t length = schedule->GetEndTimestamp() - schedule->GetStartTimestamp();
  // Moves the clock to that many seconds before the moment and builds there. The calls below go
  // forward in time.
  const auto before = [&](int64_t moment, int64_t seconds) {
    SkipSeconds(moment - seconds - ServerTime());
    return Build(
        [&](List& list) { NotificationManager::AddUserEventNotifications(list, schedule.get(), "_A"); });
  };
  const int64_t start = schedule->GetStartTimestamp(), end = schedule->GetEndTimestamp();
  EXPECT_THAT(before(start, 1801), ElementsAre(Pair("CurrentEventEndsOneDay_A", 1801 + length - 86400),
                                               Pair("CurrentEventStartsNow_A", 1801)));
  // One second later than the check above, the message for the start is a different one.
  EXPECT_THAT(before(start, 1800), Contains(Pair("CurrentEventStartedAlready_A", 1800)));
  events.SetEventPlayedFlag(true);
  // One day before the end is 90001 - 86400 = 3601 seconds away. The reminder comes here with the
  // played flag set, and below with it cleared.
  EXPECT_THAT(before(end, 90001), ElementsAre(Pair("CurrentEventEndsOneDay_A", 3601)));
  events.SetEventPlayedFlag(false);
  EXPECT_THAT(before(end, 90000), ElementsAre(Pair("CurrentEventEndsOneDay_A", 3600)));
  // The one-day reminder would now be only 1800 seconds away. Another takes its place, due 88200 -
  // 86400 = 1800 seconds before the end.
  EXPECT_THAT(before(end, 88200), ElementsAre(Pair("CurrentEventEndsSoon_A", 86400)));
  EXPECT_THAT(before(end, 3600), IsEmpty());
}

}  // namespace
