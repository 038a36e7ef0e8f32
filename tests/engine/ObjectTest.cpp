/*
 * Checks the life of scene objects and their components: the order of hooks, copying, destruction,
 * reloading and lookups, together with placements, templates, the log and the world's frame. A
 * recording component adds a line to a shared list for each hook it gets, and can run a function
 * of the test inside that hook. Tests take the list, which empties it, and compare it with what
 * should have happened since they last did so. Starting, frame hooks and delayed destruction
 * happen when the world is stepped.
 */
#include <cstdio>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "stage/Expect.h"

using testing::ElementsAre;

namespace {

// Shared by all recorders, and also written directly by the test of outside services.
std::vector<std::string> g_calls;

struct Recorder : Component {
  Ref<Recorder> partner;
  std::vector<Ref<SceneObject>> parts;
  std::string title;
  std::function<void(Recorder&, const std::string&)> onHook;

  void Note(const std::string& hook) {
    // The call is noted before the test's function runs, so it is on the list even if that
    // function throws or destroys the object.
    g_calls.push_back(hook + " " + Owner().name);
    if (onHook) onHook(*this, hook);
  }
  void OnCreate() override { Note("create"); }
  void OnStart() override { Note("start"); }
  void OnFrame() override { Note("frame"); }
  void OnActivated() override { Note("activate"); }
  void OnDeactivated() override { Note("deactivate"); }
  void OnDestroyed() override { Note("destroy"); }

  BOOST_DESCRIBE_CLASS(Recorder, (Component), (partner, parts, title), (), ())
};

/// Sets its parts up while they are still being created, as views do.
struct Builder : Component {
  // Activates a part, adds one and moves one out of the tree, all from within the parent's own
  // creation. Each of these could make a part miss a hook or get it twice.
  void OnCreate() override {
    Owner().Find("hidden")->SetActive(true);
    SceneObject::Create("added", Owner().Find("holder")).AddComponent<Recorder>();
    Owner().Find("moved")->SetParent(nullptr);
  }
  BOOST_DESCRIBE_CLASS(Builder, (Component), (), (), ())
};

struct Podium : Component {
  // A record inside a list, to check that references are also found below the component's own
  // members.
  struct Step {
    Ref<SceneObject> medal;
    BOOST_DESCRIBE_CLASS(Step, (), (medal), (), ())
  };
  std::vector<Step> steps;
  BOOST_DESCRIBE_CLASS(Podium, (Component), (steps), (), ())
};

// Hands over the list and leaves it empty, so the next call shows only what came after.
std::vector<std::string> Calls() {
  return std::exchange(g_calls, {});
}

struct Objects : testing::Test {
  // Calls left over from an earlier test would otherwise show up in the first check.
  Objects() { Calls(); }
};

}  // namespace

REGISTER_TYPE(Recorder)
REGISTER_TYPE(Builder)
REGISTER_TYPE(Podium)
REGISTER_TYPE(Podium::Step)

TEST_F(Objects, HooksComeInOrder) {
  auto& object = SceneObject::Create("tile");
  object.AddComponent<Recorder>();
  EXPECT_THAT(Calls(), ElementsAre("create tile", "activate tile"));
  World::Step(0.1);
  EXPECT_THAT(Calls(), ElementsAre("start tile", "frame tile"));

  object.SetActive(false);
  World::Step(0.1);
  EXPECT_THAT(Calls(), ElementsAre("deactivate tile"));

  object.Destroy();
  // Destroying only marks the object; it goes in the next frame. It was already inactive, so no
  // second "deactivate" comes before "destroy".
  EXPECT_TRUE(object.IsAlive());
  World::Step(0.1);
  EXPECT_THAT(Calls(), ElementsAre("destroy tile"));
}

TEST_F(Objects, StartWaitsUntilFirstActive) {
  auto& object = SceneObject::Create("tile");
  object.SetActive(false);
  object.AddComponent<Recorder>();
  World::Step(0.1);
  // Creation does not wait for activity, but starting does.
  EXPECT_THAT(Calls(), ElementsAre("create tile"));
  object.SetActive(true);
  World::Step(0.1);
  EXPECT_THAT(Calls(), ElementsAre("activate tile", "start tile", "frame tile"));
}

TEST_F(Objects, ActivityFollowsTheTree) {
  auto& holder = SceneObject::Create("holder");
  holder.SetActive(false);
  auto& object = SceneObject::Create("tile", &holder);
  object.AddComponent<Recorder>();
  EXPECT_TRUE(object.IsActiveSelf());
  EXPECT_FALSE(object.IsActive());
  Calls();
  // The object's own flag was on all along, so leaving the inactive holder is enough to activate
  // it.
  object.SetParent(nullptr);
  EXPECT_THAT(Calls(), ElementsAre("activate tile"));
  object.SetParent(&holder);
  EXPECT_THAT(Calls(), ElementsAre("deactivate tile"));
}

TEST_F(Objects, CopiesPointToTheirOwnParts) {
  const auto original = SceneObject::CreatePrototype("panel");
  auto letter = SceneObject::CreatePrototype("letter");
  original->AdoptPrototype(letter);
  auto& outer = original->AddComponent<Recorder>();
  auto& inner = letter->AddComponent<Recorder>();
  outer.partner = inner;
  outer.parts = {*letter};
  inner.title = "E";
  inner.Owner().SetActive(false);
  // Prototypes get no hooks; only their copies do.
  EXPECT_THAT(Calls(), ElementsAre());

  auto& copy = SceneObject::Copy(*original);
  // The letter is switched off in the prototype, so its copy is created but not activated.
  EXPECT_THAT(Calls(), ElementsAre("create panel", "create letter", "activate panel"));
  auto* panel = copy.GetComponent<Recorder>();
  EXPECT_EQ(panel->partner->title, "E");
  // References within the copied tree must lead to the copies. Otherwise the new panel would
  // change the prototype's letter.
  EXPECT_NE(panel->partner, inner);
  EXPECT_TRUE(panel->partner->Owner().IsChildOf(copy));
  EXPECT_EQ(panel->parts[0], *copy.Find("letter"));
  EXPECT_EQ(outer.partner, inner);
}

TEST_F(Objects, WhatAHookMovesOutOfADyingTreeLivesOn) {
  auto& pool = SceneObject::Create("pool");
  pool.SetActive(false);
  auto& list = SceneObject::Create("list");
  auto& cell = SceneObject::Create("cell", &list);
  const Ref<SceneObject> cellRef = cell, listRef = list;
  list.AddComponent<Recorder>().onHook = [&](Recorder& self, const std::string& hook) {
    // The children are still attached when the parent's hook runs, so this is the last moment to
    // save the cell.
    if (hook == "destroy") self.Owner().Find("cell")->SetParent(&pool);
  };
  list.Destroy();
  World::Step(0.1);
  EXPECT_FALSE(listRef);
  EXPECT_TRUE(cellRef);
  EXPECT_EQ(cellRef->Parent(), &pool);
}

TEST_F(Objects, ReloadKeepsWhatIsMarked) {
  int made = 0;
  World::SetFirstScene([&] { ++made; });
  const Ref<SceneObject> kept = SceneObject::Create("kept"), gone = SceneObject::Create("gone");
  World::KeepAcrossReloads(*kept);
  gone->AddComponent<Recorder>().onHook = [](Recorder&, const std::string& hook) {
    // Makes a new object while the old scene is being cleared away. It must neither start nor
    // stay, so the kept object is the only root in the end.
    if (hook == "destroy") SceneObject::Create("late").AddComponent<Recorder>();
  };
  Calls();
  World::Reload();
  // A reload is only asked for here and carried out in the next frame.
  EXPECT_TRUE(gone);
  World::Step(0.1);
  EXPECT_TRUE(kept);
  EXPECT_FALSE(gone);
  EXPECT_EQ(made, 1);
  EXPECT_EQ(World::Roots().size(), 1u);
  EXPECT_THAT(Calls(), testing::Not(testing::Contains("start late")));
  // The function above refers to a local variable, so it must not stay registered after the test.
  World::SetFirstScene({});
}

TEST_F(Objects, AnExceptionEndsOneCallAlone) {
  ExpectError("null reference");
  auto& object = SceneObject::Create("tile");
  object.AddComponent<Recorder>().onHook = [](Recorder& self, const std::string& hook) {
    // The partner was never set, so using it throws. That ends this one hook, and the second
    // recorder still gets its frame.
    if (hook == "frame") self.partner->Note("never");
  };
  object.AddComponent<Recorder>();
  Calls();
  World::Step(0.1);
  EXPECT_THAT(Calls(), ElementsAre("start tile", "start tile", "frame tile", "frame tile"));
}

TEST_F(Objects, LookupsSearchInTheirOwnWays) {
  auto& screen = SceneObject::Create("screen");
  auto& panel = SceneObject::Create("panel", &screen);
  auto& text = SceneObject::Create("text", &panel);
  screen.AddComponent<Recorder>();
  text.AddComponent<Recorder>();
  // The text has a recorder itself, but the search among ancestors begins with its parent.
  EXPECT_EQ(text.GetComponentInAncestors<Recorder>(), screen.GetComponent<Recorder>());
  EXPECT_EQ(panel.GetComponentInChildren<Recorder>(), text.GetComponent<Recorder>());
  EXPECT_EQ(screen.Find("panel/text"), &text);
  EXPECT_EQ(text.Path(), "screen/panel/text");
  panel.SetActive(false);
  // Inactive objects are passed over unless the caller asks for them.
  EXPECT_EQ(panel.GetComponentInChildren<Recorder>(), nullptr);
  EXPECT_EQ(panel.GetComponentInChildren<Recorder>(true), text.GetComponent<Recorder>());
  EXPECT_EQ(World::Find<Recorder>(), screen.GetComponent<Recorder>());
}

TEST(Placement, RectanglesFollowTheirParents) {
  World::SetScreenSize({1000, 2000});
  auto& panel = SceneObject::Create("panel");
  panel.placement.SetSizeDelta({400, 600});
  auto& bar = SceneObject::Create("bar", &panel);
  bar.placement.Stretch({10, 20, 30, 40});
  // The four margins are left, bottom, right and top: 400 - 10 - 30 = 360 and 600 - 20 - 40 = 540.
  // The panel's left edge is at 300, so the bar runs from 310 to 670 and its middle is at 490.
  EXPECT_EQ(bar.placement.GetRect(), (Rect{-180, -270, 360, 540}));
  EXPECT_EQ(bar.placement.Position(), (Vector2{490, 990}));
  bar.placement.SetOffsetMin({50, 20});
  // Only the lower left corner moves: 400 - 50 - 30 = 320.
  EXPECT_EQ(bar.placement.Size(), (Vector2{320, 540}));
  EXPECT_EQ(bar.placement.OffsetMax(), (Vector2{-30, -40}));

  panel.placement.SetScale(0.5f);
  panel.placement.SetRotation(90);
  const Vector2 world = bar.placement.Position();
  // With `true` the object keeps its place and rotation on the screen although its parent's scale
  // and rotation no longer apply.
  bar.SetParent(nullptr, true);
  EXPECT_NEAR(bar.placement.Position().x, world.x, 0.01);
  EXPECT_NEAR(bar.placement.Position().y, world.y, 0.01);
  EXPECT_NEAR(bar.placement.Rotation(), 90, 0.01);
  EXPECT_NEAR(bar.placement.Size().x, 320, 0.01);
}

TEST(Template, NewPartsMayShareAName) {
  const auto row = Templates::Read(
      R"({ "children": [ { "name": "Star", "size": [1, 1] }, { "name": "Star", "size": [2, 2] } ] })",
      "test");
  ASSERT_EQ(row->ChildCount(), 2);
  EXPECT_EQ(row->Child(1).placement.SizeDelta(), (Vector2{2, 2}));
}

TEST_F(Objects, WhoHoldsADestroyedComponentMayStillCallIt) {
  auto& dialog = SceneObject::Create("dialog");
  // The shared pointer keeps the component alive after its object has left the scene.
  const auto cell = SceneObject::Create("cell", &dialog).AddComponent<Recorder>().shared_from_this();
  dialog.Destroy();
  World::Step(0.1);
  Calls();

  cell->Owner().SetActive(false);
  cell->Owner().SetParent(nullptr);
  cell->Place().SetSize({1, 1});
  cell->Owner().Destroy();
  World::Step(0.1);
  // The calls above must neither wake hooks nor bring the dead object back as a root.
  EXPECT_THAT(Calls(), ElementsAre());
  EXPECT_THAT(World::Roots(), ElementsAre());
}

TEST_F(Objects, AHookMayDestroyItsOwnObjectAtOnce) {
  SceneObject::Create("tile").AddComponent<Recorder>().onHook = [](Recorder& self, const std::string& hook) {
    // The second call comes from within the destruction that the first one began and must not
    // begin another.
    if (hook == "frame" || hook == "destroy") self.Owner().DestroyNow();
    // The component and its owner must still be usable until the hook returns.
    self.title = self.Owner().name;
  };
  Calls();
  World::Step(0.1);
  EXPECT_THAT(Calls(), ElementsAre("start tile", "frame tile", "deactivate tile", "destroy tile"));
}

// Inlined into its caller, the function would have no frame of its own and its name could be
// missing from the trace.
[[gnu::noinline]] void SpillTheTiles() {
  throw std::runtime_error("spilled");
}

TEST(Log, TellsWhereAnExceptionWasThrown) {
  ExpectError("spilled");
  // The listener stays registered after the test, so it must write to something that outlives it.
  static std::string trace;
  Log::Lines().Add([](const LogLine& line) { trace = line.stackTrace; });
  Guarded(SpillTheTiles);
  EXPECT_THAT(trace, testing::HasSubstr("SpillTheTiles"));
}

TEST(Log, GoesOnWhereItCannotBeWritten) {
  // On Linux every write to this device fails as if the disk were full.
  ASSERT_TRUE(std::freopen("/dev/full", "w", stderr));
  ExpectError("The disk is full");
  EXPECT_NO_THROW(Log::Error("The disk is full."));
}

TEST(World, ASleepingGameWakesToQuit) {
  World::Pause(true);
  EXPECT_TRUE(World::IsAsleep());
  // A sleeping world has to wake up, or the request would wait for a frame that does not come.
  World::RequestQuit();
  EXPECT_FALSE(World::IsAsleep());
  EXPECT_TRUE(World::HasQuit());
}

TEST_F(Objects, PartsHearEachHookOnceAndInOrderWhateverTheirParentDoesToThem) {
  SceneObject::Copy(*Templates::Read(R"({ "components": { "Builder": {} }, "children": [
    { "name": "hidden", "active": false, "components": { "Recorder": {} } },
    { "name": "holder" },
    { "name": "moved", "components": { "Recorder": {} } } ] })",
                                     "test"));
  World::Step(0.1);
  const auto calls = Calls();
  for (const std::string name : {"hidden", "added", "moved"}) {
    // Each part's calls are picked out by the name at their end. The order between different parts
    // is left open.
    auto own = calls;
    std::erase_if(own, [&](const std::string& call) { return !call.ends_with(name); });
    EXPECT_THAT(own, ElementsAre("create " + name, "activate " + name, "start " + name, "frame " + name));
  }
}

TEST(Template, RecordsOfACopyPointToItsOwnParts) {
  auto& podium = SceneObject::Copy(*Templates::Read(
      R"({ "components": { "Podium": { "steps": [{ "medal": "Gold" }] } }, "children": [{ "name": "Gold" }] })",
      "test"));
  // The name "Gold" stands for the child, and in the copy it must lead to the copy's child.
  EXPECT_EQ(podium.GetComponent<Podium>()->steps.at(0).medal.get(), podium.Find("Gold"));
}

TEST_F(Objects, OutsideServicesAnswerBetweenTheInputAndTheHooks) {
  // The callback below stays registered after this test. A static reference is still there when it
  // runs later, and is empty once the tile is gone, which keeps "answer" out of other tests'
  // lists.
  static const Ref<SceneObject> tile = SceneObject::Create("tile");
  tile->AddComponent<Recorder>();
  World::AddAfterInput([] {
    if (tile) g_calls.push_back("answer");
  });
  Calls();
  World::Step(0.1, [] { g_calls.push_back("input"); });
  EXPECT_THAT(Calls(), ElementsAre("input", "answer", "start tile", "frame tile"));
}
