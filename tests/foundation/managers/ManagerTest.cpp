/*
 * Checks how singletons come into being, are announced, outlive reloads, are hung under a parent
 * and run their steps as routines. Asking for instance() is what finds a placed object or creates
 * one and announces it; exists() does neither. The small classes differ on purpose: one manager
 * has the start-up steps, one keeps itself across scenes, and one singleton is no manager. The
 * fixture records the names announced.
 */
#include "engine/core/Describe.h"
#include "foundation/managers/BaseManager.h"
#include "stage/Expect.h"

using testing::ElementsAre;

namespace {

struct ClockManager : BaseManager<ClockManager> {
  int started = 0;
  bool lastReset = false;

  Routine Initialize() {
    if (IsAlreadyInitialized()) co_return;
    ++started;
    // Set before the first wait, so that a second call during the same frame already stops at the
    // check above.
    initialized = true;
    // Keeps the routine running into the next frame, which lets a test see it both running and
    // finished.
    co_await NextFrame();
  }
  // The step that fails: it reports its error and then ends like any other routine, so whoever
  // waits for it is resumed.
  Routine PreInitialize() {
    GiveUp("Unable to load clock config.");
    co_return;
  }
  Routine Reset(bool initialize) {
    lastReset = initialize;
    // Without this, Initialize would stop at its check and started would not rise.
    initialized = false;
    co_await StartRoutine(initialize ? Initialize() : PreInitialize());
  }

  BOOST_DESCRIBE_CLASS(ClockManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())
};

struct ArchiveManager : BaseManager<ArchiveManager> {
  void OnCreate() override { SetKeepAcrossScenes(); }
  BOOST_DESCRIBE_CLASS(ArchiveManager, (BaseManager), (), (), ())
};

/// A singleton that is no manager.
struct Lighthouse : SingletonBehaviour<Lighthouse> {
  bool wentOn = false;

  Routine Run(Ref<ClockManager> manager) {
    co_await manager->StartRoutine(manager->PreInitialize());
    wentOn = true;
  }

  BOOST_DESCRIBE_CLASS(Lighthouse, (SingletonBehaviour), (), (), ())
};

/// Hears which singletons are announced.
struct Managers : testing::Test {
  std::vector<std::string> announced;
  Managers() {
    // Records the name of the object and not of the class, which is how "placed" and "next" can be
    // told apart.
    SingletonBehaviours::instanceAddedEvent.Add(
        [this](Component& added) { announced.push_back(added.Owner().name); });
  }
  // The handler holds a pointer to this fixture, so it must be gone from the shared event before
  // the fixture is.
  ~Managers() override { SingletonBehaviours::instanceAddedEvent.Clear(); }
};

std::vector<std::string> ChildNames(const SceneObject& object) {
  std::vector<std::string> names;
  for (const auto& child : object.Children()) names.push_back(child->name);
  return names;
}

}  // namespace

REGISTER_TYPE(ClockManager)
REGISTER_TYPE(ArchiveManager)
REGISTER_TYPE(Lighthouse)

TEST_F(Managers, AreCreatedAndAnnouncedOnce) {
  EXPECT_FALSE(ClockManager::exists());
  auto& manager = ClockManager::instance();
  EXPECT_EQ(&ClockManager::instance(), &manager);
  EXPECT_EQ(manager.Owner().name, "ClockManager");
  EXPECT_TRUE(ClockManager::exists());
  EXPECT_THAT(announced, ElementsAre("ClockManager"));
}

TEST_F(Managers, AreFoundInTheSceneAndAgainAfterAReload) {
  auto& placed = SceneObject::Create("placed").AddComponent<ClockManager>();
  // An object placed in the scene is not yet the instance; the first call of instance() below
  // makes it so.
  EXPECT_FALSE(ClockManager::exists());
  EXPECT_EQ(&ClockManager::instance(), &placed);

  World::SetFirstScene([] { SceneObject::Create("next").AddComponent<ClockManager>(); });
  World::Reload();
  World::Step(0.1);
  // Undone before the checks, so that a reload in a later test does not build this scene again.
  World::SetFirstScene({});
  EXPECT_FALSE(ClockManager::exists());
  EXPECT_EQ(ClockManager::instance().Owner().name, "next");
  EXPECT_THAT(announced, ElementsAre("placed", "next"));
}

TEST_F(Managers, OutliveReloadsWhenTheyAsk) {
  // A reference to a destroyed object would test as false, so the checks below show that this very
  // object survived and was not replaced.
  const Ref<ArchiveManager> kept = ArchiveManager::instance();
  World::Reload();
  World::Step(0.1);
  EXPECT_TRUE(kept);
  EXPECT_EQ(kept, ArchiveManager::instance());
}

TEST_F(Managers, HangSortedByName) {
  auto& game = SceneObject::Create("GameManager");
  for (const char* name : {"AudioManager", "IAPManager", "SessionManager"}) SceneObject::Create(name, &game);
  // Tells whether the behaviour's object has ended up directly under the game object.
  const auto hang = [&](Component& behaviour, std::vector<std::string> excepted = {}) {
    SingletonBehaviours::HangSorted(game, behaviour, excepted);
    return behaviour.Owner().Parent() == &game;
  };
  auto& clock = ClockManager::instance();

  // Three reasons to be left alone: being named among the exceptions, being no manager, and being
  // kept across scenes. The same clock is hung as soon as it is no longer excepted.
  EXPECT_FALSE(hang(clock, {"ClockManager"}));
  EXPECT_FALSE(hang(Lighthouse::instance()));
  EXPECT_FALSE(hang(ArchiveManager::instance()));
  EXPECT_TRUE(hang(clock));
  EXPECT_THAT(ChildNames(game), ElementsAre("AudioManager", "ClockManager", "IAPManager", "SessionManager"));

  // Case does not count, the last place is one too, and equal names keep their order.
  for (const char* name : {"IabManager", "TrophyManager", "AudioManager"}) {
    // The component is a ClockManager each time, so the place can only come from the name of the
    // object.
    auto& object = SceneObject::Create(name);
    EXPECT_TRUE(hang(object.AddComponent<ClockManager>()));
  }
  // With case ignored, "Iab" sorts before "IAP" because b comes before p; by plain character codes
  // "IAP" would be first.
  EXPECT_THAT(ChildNames(game), ElementsAre("AudioManager", "AudioManager", "ClockManager", "IabManager",
                                            "IAPManager", "SessionManager", "TrophyManager"));
  // Of the two equal names only the newcomer carries a ClockManager, so this shows that it went
  // behind the one already there.
  EXPECT_TRUE(game.Child(1).GetComponent<ClockManager>());
}

TEST_F(Managers, RunTheirStepsByName) {
  const Type& type = *Type::Find("ClockManager");
  auto& manager = static_cast<ClockManager&>(type.instance());
  EXPECT_EQ(&manager, &ClockManager::instance());
  // The argument travels as an untyped pointer, so it has to point at exactly the type the step
  // takes, such as the bool for Reset.
  const auto run = [&](const char* step, const void* argument = nullptr) {
    return manager.Call(*type.FindMethod(step), argument);
  };

  const RoutineHandle initialize = run("Initialize");
  EXPECT_TRUE(initialize.IsRunning());
  World::Step(0.1);
  EXPECT_FALSE(initialize.IsRunning());
  run("Initialize");
  EXPECT_EQ(manager.started, 1);
  EXPECT_TRUE(HasLogged("warning: ClockManager is already initialized."));

  const bool yes = true;
  run("Reset", &yes);
  EXPECT_TRUE(manager.lastReset);
  // No frame has passed since the call: routines run at once up to their first wait, and the count
  // rises before that.
  EXPECT_EQ(manager.started, 2);
}

TEST_F(Managers, AFailedStepLetsStartUpGoOn) {
  ExpectError("Unable to load clock config.");
  auto& manager = ClockManager::instance();
  auto& startUp = Lighthouse::instance();
  startUp.StartRoutine(startUp.Run(manager));
  // Checked without a step in between, so the waiting routine has to go on within the same call.
  EXPECT_TRUE(startUp.wentOn);
}
