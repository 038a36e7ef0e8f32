/*
 * Checks how the game picks its frame rate and quality tier, how it measures and reports the rate,
 * and how time slices and samples are timed. Frames are stepped with a chosen length, or the clock
 * is advanced by hand, so the results follow from game time and not from the speed of the machine.
 * Where quality settings matter, a test provides its own file before they are first read.
 */
#include "engine/core/Clock.h"
#include "engine/text/Label.h"
#include "foundation/device/LocalPrefsManager.h"
#include "foundation/performance/FPSCounter.h"
#include "foundation/performance/PerformanceManager.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/performance/TargetFrameRateYielder.h"
#include "foundation/startup/GameManager.h"
#include "foundation/startup/KeyboardShortcuts.h"
#include "platform/LocalPublisher.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using testing::ElementsAre, testing::IsEmpty, testing::MatchesRegex;
using namespace Quorvane::QualitySettingsHelper;

namespace {

constexpr const char* QUALITY_SETTINGS = "data/quality/quality_settings.json";

// Steps frames of equal length; Play(3, 4), for example, makes 12 steps of 0.25 seconds.
void Play(int seconds, int frameRate) {
  for (int frame = 0; frame < seconds * frameRate; ++frame) World::Step(1.0 / frameRate);
}

}  // namespace

TEST(TargetFrameRateYielder, CountsEachSliceFromTheCheckThatEndedTheLast) {
  Stage stage;
  TargetFrameRateYielder yielder;
  // A slice ends between 0.06 and 0.07 seconds. The half second uses up just one: the check 0.06
  // later counts from there and does not yield, so nothing is carried over.
  const std::pair<double, bool> checks[] = {
      {0.06, false}, {0.01, true}, {0.5, true}, {0.06, false}, {0.01, true}};
  for (const auto& [seconds, yields] : checks) {
    Clock::Advance(seconds);
    EXPECT_EQ(yielder.Check(), yields);
    EXPECT_EQ(yielder.checksSinceLastYield, yields ? 0 : 1);
  }
}

TEST(QualityTier, GoesByTheModelOrElseByTheMemory) {
  using enum DeviceQuality;
  Stage stage;
  stage.Provide(QUALITY_SETTINGS, R"({
    "LowMemDeviceThreshold": 1024, "MedMemDeviceThreshold": 2048, "HighMemDeviceThreshold": 3072,
    "Android": {"Lean": "Good"}, "IPhonePlayer": {"Lean": "Fast"}})");

  // Each threshold belongs to the tier above it: 1023 is still Fastest, 1024 already Fast.
  const std::pair<int, DeviceQuality> tiers[] = {{1023, Fastest}, {1024, Fast},   {2047, Fast},
                                                 {2048, Simple},  {3071, Simple}, {3072, Good}};
  for (const auto& [memory, tier] : tiers) {
    stage.Use({.memory = memory});
    EXPECT_EQ(GetDeviceQualityForAndroid(), tier) << memory;
  }

  // By its memory of 512 this device would be Fastest, but its model is listed and goes first. The
  // Android question reads the Android entry even on an iPhone, while detection reads the entry of
  // the running platform.
  stage.Use({.platform = "IPhonePlayer", .model = "Lean", .memory = 512});
  EXPECT_EQ(GetDeviceQualityForAndroid(), Good);
  EXPECT_EQ(DetectQualitySettings(), Fast);
  // Detection also applies what it finds; Fast is level 1, one above Fastest.
  EXPECT_EQ(Device::QualityLevel(), 1);
}

TEST(FrameRate, FollowsTheLowPowerModeAtOnce) {
  Stage stage;
  stage.Start();
  EXPECT_EQ(Device::TargetFrameRate(), 45);
  LocalPrefsManager::instance().SetLowPowerMode(true);
  EXPECT_EQ(Device::TargetFrameRate(), 30);
}

TEST(FrameRate, IsTheLowestWithoutQualitySettings) {
  Stage stage;
  stage.Provide(QUALITY_SETTINGS, "").Start();
  // Low power mode otherwise gives 30; here it must not raise the 15 that holds without settings.
  LocalPrefsManager::instance().SetLowPowerMode(true);
  EXPECT_EQ(Device::TargetFrameRate(), 15);
}

TEST(FrameRate, IsLeftAloneOffThePhones) {
  Stage stage({.platform = "WebGLPlayer"});
  stage.Start();
  EXPECT_EQ(Device::TargetFrameRate(), 0);
}

TEST(FrameRate, TheMinimumIsThatOfTheWorstWholeSecondAfterStartUp) {
  Stage stage;
  stage.Start();
  const auto& performance = PerformanceManager::instance();
  // This slow second comes right after start-up and is left out, so the minimum has no value yet.
  Play(1, 5);
  EXPECT_EQ(performance.minFPS(), 0);
  Play(1, 60);
  // The counted seconds need not begin where this stretch does. Three seconds at 4 frames make
  // sure that a whole one falls inside; one shared with the 60 would give a higher count.
  Play(3, 4);
  Play(3, 60);
  EXPECT_EQ(performance.minFPS(), 4);
}

TEST(FrameRate, TheAverageLeavesOutTheHurriedStart) {
  Stage stage;
  // The start-up below runs in steps of a millisecond, a rate of 1000, which would pull the
  // average above 45 if it were counted.
  stage.Launch();
  while (!GameManager::IsReady()) World::Step(0.001);
  Play(10, 45);
  EXPECT_NEAR(PerformanceManager::instance().averageFPS(), 45, 0.1);
}

TEST(FrameRate, IsReportedThreeTimesAndNotDisturbedByAPause) {
  Stage stage;
  stage.Start();
  Clock::SetTimeScale(0);
  // Longer than the first mark of ten seconds, yet nothing is reported, because the marks go by
  // time that stands still in a pause.
  stage.Wait(11);
  Clock::SetTimeScale(1);
  EXPECT_NEAR(PerformanceManager::instance().averageFPS(), 60, 0.01);
  EXPECT_THAT(LocalPublisher::instance().Events("fps"), IsEmpty());

  // Passes the marks at 10, 30 and 60 seconds in one go, and each is reported once.
  stage.Wait(61);
  std::vector<std::string> events;
  for (const Value& row : LocalPublisher::instance().Events("fps")) events.push_back(row["event"].ToText());
  EXPECT_THAT(events, ElementsAre("start_up_10s", "start_up_30s", "start_up_60s"));
}

TEST(TimingSamples, AreLoggedInDevelopmentModeOnly) {
  Stage stage;
  // The log is not cleared between the rounds, so the single line counted at the end covers both
  // modes.
  for (const std::string mode : {"false", "true"}) {
    stage.Amend("data/config/environment.json", R"({"DevelopmentMode": )" + mode + '}').Start();
    auto& performance = PerformanceManager::instance();
    // Starts and ends with no time between, so it leaves no line even in development mode.
    performance.StartSample("Blink");
    performance.EndSample("Blink");
    performance.StartSample("Words");
    Clock::Advance(1.5);
    // Starting a sample that is already running must not lose its first start, and the two ends
    // together log the 1.5 seconds only once.
    performance.StartSample("Words");
    performance.EndSample("Words");
    performance.EndSample("Words");
    stage.Quit();
  }
  EXPECT_EQ(CountLogged("Sampled"), 1);
  EXPECT_TRUE(HasLogged("Sampled (Words = 1.5s)"));
}

TEST(FPSCounter, ShowsTheFrameTimeAndComesBackAtTheNextStart) {
  Stage stage;
  stage.Start().WaitFor<KeyboardShortcuts>().ToggleFPSCounter();
  // The counter was switched on before the quit, so its presence after this start shows that the
  // choice was stored.
  stage.Quit().Start();

  // Ten frames of 0.1 seconds make the 100 ms expected below. The pattern leaves the decimal open,
  // as the measured time may be slightly off.
  Play(1, 10);
  const Ref<Label> readout = stage.Find<Label>("FrameTime");
  EXPECT_THAT(readout->GetText(), MatchesRegex(R"(100\.. ms \(10 fps\))"));
  EXPECT_EQ(readout->GetColor(), (Color{0.5f, 0, 0, 1}));
  Play(1, 50);
  EXPECT_EQ(readout->GetColor(), (Color{0, 0, 0.5f, 1}));

  stage.WaitFor<KeyboardShortcuts>().ToggleFPSCounter();
  // Gives the game a moment to remove the counter, after which the reference to its label tests as
  // false.
  stage.Wait(0.1f);
  EXPECT_FALSE(readout);
  stage.Quit().Start();
  EXPECT_FALSE(World::Find<Quorvane::FPSCounter>());
}
