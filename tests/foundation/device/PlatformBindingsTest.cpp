/*
 * Checks what the game tells and asks the phone, and which device facts it derives from the
 * profile. The fixture puts a phone that counts questions behind Phone; the tests set its fields
 * or swap the stage's profile, then compare what the static helpers return or what the phone has
 * recorded. The helpers follow each swap, so one test can go through several devices.
 */
#include "engine/core/Clock.h"
#include "foundation/device/PlatformBindings.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/device/SystemInfoHelper.h"
#include "platform/LocalPhone.h"
#include "services/notifications/LocalNotificationModel.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using namespace Quorvane;

namespace {

struct CountingPhone : LocalPhone {
  std::optional<std::string> version;
  int questions = 0;

  std::optional<std::string> GetVersionName() override {
    // Counted before the answer is known, so that questions without an answer count too.
    ++questions;
    return version;
  }
};

struct OnAPhone : testing::Test {
  Stage stage;
  std::shared_ptr<CountingPhone> phone = std::make_shared<CountingPhone>();

  OnAPhone() { Phone::Use(phone); }
  // The body of the destructor runs before the members are destroyed, so the phone is withdrawn
  // while the stage still stands.
  ~OnAPhone() override { Phone::Use(nullptr); }
};

}  // namespace

TEST_F(OnAPhone, NotificationsCountSecondsOfLocalTimeWithHalvesToEven) {
  Clock::Drive(DateTime(2026, 1, 1), TimeSpan::Hours(2));
  // Halves go to the even neighbour, 10.5 to 10 and 11.5 to 12. A date in the past keeps its
  // negative count instead of being raised to zero.
  const std::pair<double, int> cases[] = {{10.5, 10}, {11.5, 12}, {11.4, 11}, {-30, -30}};
  for (const auto& [ahead, seconds] : cases) {
    PlatformBindings::ScheduleLocalNotification(
        {.fireDate = Clock::Now() + TimeSpan::Seconds(ahead), .message = "Come back"});
    EXPECT_EQ(phone->notifications.back(), (LocalPhone::Notification{"Come back", seconds}));
  }
  // From 2026 to 2200 there are about 5.5 billion seconds, more than the 2,147,483,647 of a 32-bit
  // int, and the call throws rather than wraps.
  EXPECT_THROW(PlatformBindings::ScheduleLocalNotification({.fireDate = DateTime(2200, 1, 1)}),
               std::overflow_error);
  PlatformBindings::CancelAllNotifications();
  EXPECT_TRUE(phone->notifications.empty());
}

TEST_F(OnAPhone, ExactlyEnoughStorageIsNotEnough) {
  // The sizes lie beyond 32 bits, so a number narrowed on one side of the comparison would change
  // one of the two answers.
  phone->freeBytes = 5'000'000'000;
  EXPECT_TRUE(PlatformBindings::HasStorageAvailableForBytes(4'999'999'999));
  EXPECT_FALSE(PlatformBindings::HasStorageAvailableForBytes(5'000'000'000));
}

TEST_F(OnAPhone, TheVersionIsAskedForUntilThereIsAnAnswer) {
  EXPECT_EQ(SystemInfoHelper::bundleVersion(), "");
  phone->version = "1.4.2";
  EXPECT_EQ(SystemInfoHelper::bundleVersion(), "1.4.2");
  EXPECT_EQ(SystemInfoHelper::versionInfo().at("bundleVersion"), "1.4.2");
  // The first question had no answer and the second had one. The read through versionInfo is
  // served from the answer that was kept.
  EXPECT_EQ(phone->questions, 2);
}

TEST_F(OnAPhone, TheDeviceIsDescribedByItsProfile) {
  stage.Use({.uniqueId = "77"});
  EXPECT_EQ(SystemInfoHelper::deviceUniqueIdentifier(), "and:77");
  EXPECT_FALSE(SystemInfoHelper::IsIphone10());
  EXPECT_TRUE(PlatformUtil::isAndroid() && PlatformUtil::isMobile());

  stage.Use({.platform = "IPhonePlayer", .model = "iPhone11,2"});
  EXPECT_EQ(SystemInfoHelper::systemInfo().at("deviceModel"), "iPhone11,2");
}

TEST_F(OnAPhone, TheNotchIsKnownByTheModelOrByTheTallScreen) {
  // The iPad (1180 / 507, about 2.3) and the last phone (2400 / 1080, about 2.2) are as tall as
  // the notched models and still have no notch, so height alone does not decide.
  const struct {
    const char* model;
    Vector2 screen;
    bool hasNotch;
  } cases[] = {{"iPhone11,2", {1125, 2436}, true}, {"iPhone12,1", {828, 1792}, true},
               {"iPhone16,1", {1179, 2556}, true}, {"iPhone10,4", {750, 1334}, false},
               {"iPhone8,2", {1242, 2208}, false}, {"iPhone3,1", {640, 960}, false},
               {"iPad13,18", {507, 1180}, false},  {"Ringspell Phone", {1080, 2400}, false}};
  for (const auto& [model, screen, hasNotch] : cases) {
    stage.Use({.platform = "IPhonePlayer", .model = model, .screenSize = screen});
    EXPECT_EQ(SystemInfoHelper::IsIphone10(), hasNotch) << model;
  }
}

TEST_F(OnAPhone, EachPlatformHasItsBuildPlatform) {
  const std::pair<const char*, BuildPlatform> cases[] = {
      {"Android", BuildPlatform::Android},           {"IPhonePlayer", BuildPlatform::IOS},
      {"WebGLPlayer", BuildPlatform::WebGL},         {"OSXPlayer", BuildPlatform::Standalones},
      {"WindowsPlayer", BuildPlatform::Standalones}, {"LinuxPlayer", BuildPlatform::Standalones}};
  // Has to be announced before the loop reaches LinuxPlayer, which logs this error and still
  // yields Standalones.
  ExpectError("Platform LinuxPlayer is not supported.");
  for (const auto& [platform, expected] : cases) {
    stage.Use({.platform = platform});
    EXPECT_EQ(PlatformUtil::GetBuildPlatform(), expected) << platform;
  }
}
