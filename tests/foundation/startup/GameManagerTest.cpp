/*
 * Runs the game's start-up and its soft and hard restarts through the real managers, and checks
 * the order of steps, what survives, and what happens when a manager fails. A watcher listens to
 * the log and collects the step names, which most order checks then filter. A soft restart resets
 * managers in place, while a hard one replaces the game manager, so tests fetch it again or hold a
 * reference that shows whether it died. The last group repeats whole lives of the game on several
 * device profiles and demands a log without warnings.
 */
#include "content/audio/AudioManager.h"
#include "content/packs/ContentPackManager.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/items/ItemManager.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/log/LogManager.h"
#include "foundation/startup/GameManager.h"
#include "foundation/startup/KeyboardShortcuts.h"
#include "platform/LocalPublisher.h"
#include "rewards/scratch/DailyScratchDialog.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/root/GameBackgroundPanel.h"
#include "ui/root/LoadingPanel.h"

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::IsSupersetOf,
    testing::Not;

struct SulkyManager : BaseManager<SulkyManager> {
  Routine Initialize() {
    // Waiting a frame makes it give up after its callers have already been suspended, rather than
    // during the first call.
    co_await NextFrame();
    GiveUp("Unable to load sulky config.");
  }
  // The extra level matters: the routine that gives up is not the one started by the step, but one
  // that this routine awaits.
  Routine Reset(bool initialize) { co_await Initialize(); }

  // The test calls Reset by its name as text, so the method has to be described here.
  BOOST_DESCRIBE_CLASS(SulkyManager, (BaseManager), (Reset), (), ())
};
REGISTER_TYPE(SulkyManager)

namespace {

/// Notes each step as it begins, like "Reset_LogManager".
class StepWatch : public Object {
 public:
  std::vector<std::string> steps;

  StepWatch() { Log::Lines().Add(*this, &StepWatch::Hear); }

  /// Only these, in the order in which they began.
  std::vector<std::string> Among(const std::vector<std::string>& names) const {
    // Works on a copy, and keeps repeats: a step that ran twice appears twice, which the soft
    // restart test relies on.
    auto found = steps;
    std::erase_if(found, [&](const std::string& step) { return std::ranges::count(names, step) == 0; });
    return found;
  }

 private:
  void Hear(const LogLine& line) {
    const std::string& key = line.message;
    const bool isStep =
        key.starts_with("PreInitialize_") || key.starts_with("Initialize_") || key.starts_with("Reset_");
    if (isStep) steps.push_back(key);
  }
};

struct StartUp : testing::Test {
  Stage stage;
  StepWatch watch;
  Object ears;  // what it hears ends with the test

  static GameManager& Game() { return GameManager::instance(); }

  void Restart(Routine restart) {
    watch.steps.clear();
    Game().StartRoutine(std::move(restart));
    // The restart must drop readiness before its first wait. Otherwise the wait below could end at
    // once, on the readiness of the run before.
    EXPECT_FALSE(GameManager::IsReady());
    stage.WaitUntilReady();
  }
};

}  // namespace

TEST_F(StartUp, RunsItsStepsInOrder) {
  stage.Start();
  // Preparation and initialization are separate passes: the user manager is prepared before
  // ratings, yet initialized only after it. Ratings is prepared without ever being initialized,
  // which the check below pins down.
  const std::vector<std::string> order = {
      "Initialize_LocalizationManager", "PreInitialize_AssetManager", "PreInitialize_PerformanceManager",
      "PreInitialize_SessionManager",   "PreInitialize_UserManager",  "PreInitialize_RatingsManager",
      "Initialize_UserManager",         "Initialize_IAPManager",      "Initialize_GameNewsManager",
      "Initialize_TrophyManager",       "Initialize_ViewManager"};
  EXPECT_EQ(watch.Among(order), order);
  EXPECT_THAT(watch.steps, Not(Contains("Initialize_RatingsManager")));
  // Each logged step advances the counter by one, and at the end it must have reached the
  // announced total exactly.
  EXPECT_EQ(size_t(Game().currentStep), watch.steps.size());
  EXPECT_EQ(Game().currentStep, Game().totalSteps);
  EXPECT_FALSE(Game().initializing);
  EXPECT_FALSE(World::Find<LoadingPanel>());
}

TEST_F(StartUp, ReportsWhenFourOfItsStepsEnded) {
  stage.Start();
  std::vector<std::string> types;
  // Other loading events are reported under the same name, so only types with the managers' suffix
  // are kept.
  for (const Value& row : LocalPublisher::instance().Events("loading_ends"))
    if (const std::string type = row["loading_type"].ToText(); type.ends_with("manager_initialize"))
      types.push_back(type);
  EXPECT_THAT(types, ElementsAre("sessionmanager_initialize", "usermanager_initialize",
                                 "iapmanager_initialize", "viewmanager_initialize"));
}

TEST_F(StartUp, HangsItsManagersUnderItsObjectByName) {
  stage.Start();
  std::vector<std::string> names;
  for (const auto& child : Game().Owner().Children()) names.push_back(child->name);
  EXPECT_THAT(names, IsSupersetOf({"ConfigManager", "EnvironmentManager", "SessionManager", "TimeManager"}));
  // The order ignores case, so the comparison does too.
  EXPECT_TRUE(
      std::ranges::is_sorted(names, [](auto& a, auto& b) { return strcasecmp(a.c_str(), b.c_str()) < 0; }));
  // These two stand outside the game's object, and they are the two that outlive a hard restart.
  EXPECT_FALSE(LogManager::instance().Owner().Parent());
  EXPECT_FALSE(ContentPackManager::instance().Owner().Parent());
}

TEST_F(StartUp, MakesOneOfferWhenTheGameIsReady) {
  std::string calls;
  // Each call is marked with + if the game was ready at that moment and - if not, so the string
  // shows both order and timing.
  const auto note = [&](std::string call) { calls += call + (GameManager::IsReady() ? "+ " : "- "); };
  stage.Provide("data/config/GrantsConfig.json", R"({ "grants": [{ "name": "Once",
      "prereqs": [{ "$type": "TimerPrerequisite", "key": "Once", "period": 0 }],
      "rewards": [{ "$type": "ItemReward", "name": "Hint" }] }] })");
  ItemManager::itemCountModifiedCallbacks.Add(ears, [&](const std::string&, int) { note("grant"); });
  LocalPublisher::instance().SignIn("Ann");
  ResourceManager::resourceAmountModifiedEvent.Add(ears, [&](const std::string&, int) { note("login"); });
  stage.Amend("data/config/DailyScratchConfig.json", R"({ "prereqs": null, "interstitialPrereqs": null })");

  stage.Start();
  // Taking the text out empties it, so every start is compared on its own.
  EXPECT_EQ(std::exchange(calls, ""), "login+ ") << "the first comic goes before any offer";
  // Once this stage is cleared and saved, the next starts can make offers. The first gives the
  // grant and holds back the scratch dialog; the second has no grant left to give, so the dialog
  // gets its turn.
  ProgressionManager::instance().SetRevealStage(false, /*saveUser=*/true);
  Restart(Game().SoftRestart());
  EXPECT_EQ(std::exchange(calls, ""), "grant+ ");
  EXPECT_FALSE(World::Find<DailyScratchDialog>());
  Restart(Game().SoftRestart());
  EXPECT_EQ(calls, "");
  EXPECT_TRUE(World::Find<DailyScratchDialog>());
}

TEST_F(StartUp, GoesOnWithoutAManagerThatGivesUp) {
  stage.Provide("data/config/AudioConfig.json", "");
  ExpectError("Unable to load ");
  stage.Start();
  // Start-up went through to its end, with this manager left uninitialized.
  EXPECT_FALSE(AudioManager::instance().initialized);
}

TEST_F(StartUp, HaltsWithoutASession) {
  stage.Provide("data/config/SessionConfig.json", "");
  ExpectError("session config");
  // Readiness never comes here, so the test waits a fixed ten seconds instead. The last step begun
  // must still be the session's, which shows that nothing after it was tried.
  stage.Launch().Wait(10);
  EXPECT_FALSE(GameManager::IsReady());
  EXPECT_THAT(watch.steps.back(), HasSubstr("SessionManager"));
}

TEST_F(StartUp, NeverBeginsWithoutAnEnvironment) {
  // An opening brace alone is not valid JSON, so parsing fails before the first step is logged.
  stage.Provide("data/config/environment.json", "{");
  ExpectError("Failed to parse environment config.");
  stage.Launch().Wait(1);
  EXPECT_THAT(watch.steps, IsEmpty());
  EXPECT_FALSE(LogManager::exists());
  EXPECT_FALSE(World::Find<KeyboardShortcuts>());
}

TEST_F(StartUp, ASoftRestartKeepsTheScene) {
  stage.Start();
  const Ref<GameManager> game = Game();

  const std::vector<std::string> steps = {"Reset_ViewManager", "Reset_SessionManager", "Reset_LogManager"};
  Restart(game->SoftRestart(true));
  // The view manager is reset at both ends, with the others in between. The session takes part
  // only when the argument is true.
  EXPECT_THAT(watch.Among(steps), ElementsAre("Reset_ViewManager", "Reset_SessionManager", "Reset_LogManager",
                                              "Reset_ViewManager"));
  Restart(game->SoftRestart());
  EXPECT_THAT(watch.Among(steps), ElementsAre("Reset_ViewManager", "Reset_LogManager", "Reset_ViewManager"));
  EXPECT_THAT(LogManager::instance().GetBreadcrumbs(), HasSubstr("GameManager:SoftRestart"));
  // The same game manager is still alive, unlike after a hard restart.
  EXPECT_TRUE(game);
}

TEST_F(StartUp, AHardRestartKeepsOnlyTheLogAndTheContent) {
  stage.Start();
  const Ref<Component> game = Game(), configs = ConfigManager::instance();
  const Ref<Component> log = LogManager::instance(), content = ContentPackManager::instance();

  Restart(Game().HardRestart(true));
  // After a hard restart the managers are prepared and initialized afresh, whereas the surviving
  // content manager is reset.
  const std::vector<std::string> order = {"Reset_ContentPackManager", "PreInitialize_UserManager",
                                          "Initialize_ViewManager"};
  EXPECT_EQ(watch.Among(order), order);
  // This is false only if both references are empty, so both objects must be gone.
  EXPECT_FALSE(game || configs);
  EXPECT_TRUE(log && content);
  // The trail still holds the creation from before the restart, because the log manager was kept.
  EXPECT_THAT(LogManager::instance().GetBreadcrumbs(),
              HasSubstr("GameManager:OnCreate,GameManager:HardRestart"));
}

TEST_F(StartUp, AHardRestartOvertakesASoftOne) {
  stage.Start();
  const Ref<GameManager> game = Game();
  game->StartRoutine(game->SoftRestart(true));
  // Waits until the soft restart is among its steps, so that the hard one truly interrupts it.
  stage.WaitUntil([&] { return game->currentStep > 0; }, "the loading panel");

  game->StartRoutine(game->HardRestart());
  // One step without any passing time must be enough to remove the old manager.
  World::Step(0);
  EXPECT_FALSE(game);
  stage.WaitUntilReady();
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(StartUp, TheSoftRestartThatAHardOneOvertookGoesNoFurther) {
  stage.Start();
  // Each round lets the soft restart run one frame longer before the hard one cuts in, so every
  // frame of it gets its turn. The loop ends when a soft restart finishes within its wait.
  for (int frames = 0;; ++frames) {
    const Ref<GameManager> game = Game();
    SessionManager::instance().RestartSession(false, false);
    stage.Wait(float(frames) / 60);
    if (GameManager::IsReady()) break;

    SessionManager::instance().RestartSession(true, true);
    // Until the old manager is gone, the interrupted restart must not declare the game ready.
    for (; game; World::Step(1.0 / 60)) ASSERT_FALSE(GameManager::IsReady()) << frames;
    stage.WaitUntilReady();
  }
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(StartUp, ASecondPreambleOnlyWarnsAndZeroesTheCount) {
  stage.Start();
  // Run alone, the preamble leaves the game in its restarting state with the loading panel up,
  // which is what the second call meets. That call warns before its first wait, so no frame has to
  // pass.
  Game().StartRoutine(Game().PreRestart());
  stage.Wait(1);
  EXPECT_TRUE(World::Find<LoadingPanel>());

  Game().StartRoutine(Game().PreRestart());
  EXPECT_THAT(LoggedWarnings(), ElementsAre("warning: GameManager is already restarting."));
  EXPECT_EQ(Game().totalSteps, 0);
}

TEST_F(StartUp, KeepsTheLastTenAnalyticsLines) {
  stage.Start();
  // Eleven lines go in and the first drops out, leaving 2 to 11, oldest first.
  for (int line = 1; line <= 11; ++line) Game().AddAnalyticsLogs(std::to_string(line));
  EXPECT_THAT(Game().analyticsLogs, ElementsAre("2", "3", "4", "5", "6", "7", "8", "9", "10", "11"));
}

// The whole life of the game, through the real managers.
struct OnEachDevice : testing::TestWithParam<DeviceProfile> {
  /// A desktop has no store, and says so of each product.
  static void ExpectNoWarning() {
    auto warnings = LoggedWarnings();
    // Only this exact line is excused, and only in the editor profile; other warnings still fail
    // the test.
    if (GetParam().isEditor) std::erase(warnings, "warning: Cannot get product id; unhandled platform.");
    EXPECT_THAT(warnings, IsEmpty());
  }
};

TEST_P(OnEachDevice, TheGameStartsRestartsPausesAndQuitsWithoutAWarning) {
  Stage stage(GetParam());
  stage.Start().Wait(1);
  UserManager::instance().SetCounter("Visits", 3);
  stage.Pause().Resume().Wait(1);

  for (const bool hard : {false, true}) {
    SessionManager::instance().RestartSession(hard, hard);
    stage.WaitUntilReady().Wait(1);
    EXPECT_EQ(UserManager::instance().GetCounter("Visits"), 3);
  }

  // A value other than 3 shows that quitting saved the latest count and not an earlier one.
  UserManager::instance().SetCounter("Visits", 4);
  stage.Quit();
  EXPECT_TRUE(GameManager::quitting);
  stage.Start().Wait(61);
  EXPECT_EQ(UserManager::instance().GetCounter("Visits"), 4);
  ExpectNoWarning();
}

TEST_P(OnEachDevice, TheGameCanBeClosedInEveryFrameOfItsStartUp) {
  Stage stage(GetParam());
  for (int frames = 0;; ++frames) {
    stage.Launch().Wait(float(frames) / 60);
    if (GameManager::IsReady()) break;
    stage.Quit();
    // At 60 frames a second this allows ten seconds, so a start-up that never finishes fails the
    // test instead of looping for ever.
    ASSERT_LT(frames, 600);
  }
  ExpectNoWarning();
}

// The platform becomes part of each test's name, so platforms must differ and hold only letters,
// digits or underscores.
INSTANTIATE_TEST_SUITE_P(, OnEachDevice,
                         testing::Values(DeviceProfile{}, DeviceProfile{.platform = "IPhonePlayer"},
                                         DeviceProfile{.platform = "WebGLPlayer", .screenSize = {1920, 1080}},
                                         DeviceProfile{.platform = "OSXPlayer", .isEditor = true}),
                         [](const auto& test) { return test.param.platform; });

TEST_F(StartUp, GoesOnAfterAManagerGaveUpInARoutineThatItsStepWaitsFor) {
  stage.Start();
  ExpectError("Unable to load sulky config.");
  bool wentOn = false;
  // A coroutine reads a lambda's captures from the lambda object itself, so it is kept in a
  // variable that outlives the routine.
  const auto restart = [&]() -> Routine {
    co_await Game().InvokeManagerInstanceMethod("SulkyManager", "Reset", true);
    wentOn = true;
  };
  Game().StartRoutine(restart());
  // The manager gives up after one frame, so a tenth of a second is enough for the waiting routine
  // to resume.
  stage.Wait(0.1f);
  EXPECT_TRUE(wentOn);
}
