/*
 * Checks the Animator, which runs the states of a controller read from JSON and lays their clips
 * over a scene object. A test builds a controller from text, sets parameters, advances World by
 * fixed times and reads the current state and the object's placement. World::Step moves animations
 * on, while SetController and Play show their first frame at once. Listener and Note write what
 * they are told into g_heard, so that the order of calls can be compared.
 */
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/motion/AnimatorController.h"
#include "engine/scene/World.h"
#include "stage/Expect.h"

using testing::ElementsAre;

namespace {

// Global because the Animator makes the notes from JSON and a test cannot hand them a list. The
// fixture clears it before each test.
std::vector<std::string> g_heard;

enum class Greeting { None, Hello, Bye };
// Gives the values their names as text, so that "with": "Bye" in an event can become
// Greeting::Bye.
BOOST_DESCRIBE_ENUM(Greeting, None, Hello, Bye)

struct Listener : Component {
  void OnGreeting(Greeting greeting) { g_heard.push_back(CodecFor<Greeting>::ToText(greeting)); }
  void OnPlain() { g_heard.push_back("plain"); }
  BOOST_DESCRIBE_CLASS(Listener, (Component), (OnGreeting, OnPlain), (), ())
};

// Reports entering and leaving a state, and can destroy the animated object in the middle of it.
struct Note : StateBehaviour {
  std::string text;
  bool destroys = false;
  void OnEnter(Animator& animator) override {
    g_heard.push_back("enter " + text);
    // Comes last, since the animator must not be touched once its owner is gone.
    if (destroys) animator.Owner().DestroyNow();
  }
  void OnExit(Animator&) override { g_heard.push_back("exit " + text); }
  BOOST_DESCRIBE_CLASS(Note, (StateBehaviour), (text, destroys), (), ())
};

// The document lives only until the return, so the controller must have taken what it needs by
// then. Errors in the text come out as JsonError.
std::shared_ptr<AnimatorController> Read(const std::string& text) {
  return AnimatorController::Read(JsonDocument(text).Root());
}

// Body is a child of Tile, so clips on Tile can reach it by name, as in "Body.position".
struct Animators : testing::Test {
  SceneObject& tile = SceneObject::Create("Tile");
  SceneObject& body = SceneObject::Create("Body", &tile);
  Animator* animator = nullptr;

  Animators() { g_heard.clear(); }
  // Has to come before StateAfter, which reads the animator that is set here.
  Animator& Animate(const std::string& controller) {
    animator = &tile.AddComponent<Animator>();
    animator->SetController(Read(controller));
    return *animator;
  }
  float Scale() const { return tile.placement.Scale().x; }
  std::string StateAfter(float seconds) {
    World::Step(seconds);
    return animator->CurrentState();
  }
};

// Spawn goes to Idle by itself at its clip's end, since its transition has no condition. Idle has
// no clip and shows the object's own values, and Hidden can be reached from any state.
const char* const TILE = R"({
  "parameters": { "Select": false, "Stage": 0, "Speed": 0.0, "Hide": "trigger" },
  "states": {
    "Spawn":    { "clip": { "scale": [[0, 0], [1, 1]] }, "to": { "Idle": {} } },
    "Idle":     { "to": { "Selected": "Select && Stage < 2", "Far": "Stage >= 2" } },
    "Selected": { "clip": { "scale": [[0, 1], [1, 2]] }, "to": { "Idle": { "when": "!Select", "blend": 1 } } },
    "Far":      {},
    "Hidden":   { "clip": { "alpha": [[0, 1], [1, 0]], "scale": [[0, 1], [1, 0]] } } },
  "any": { "Hidden": "Hide" } })";

}  // namespace

// Registered under their names, by which a controller asks for them in "$type".
REGISTER_TYPE(Listener)
REGISTER_TYPE(Note)

TEST_F(Animators, GoThroughTheirStates) {
  // The alpha of Hidden needs a Group on the tile to act on.
  tile.AddComponent<Group>();
  Animate(TILE);
  EXPECT_EQ(Scale(), 0);  // already in the frame in which it is made
  EXPECT_EQ(StateAfter(0.5f), "Spawn");
  EXPECT_EQ(Scale(), 0.5f);
  EXPECT_EQ(StateAfter(0.5f), "Idle");

  animator->SetBool("Select", true);
  EXPECT_EQ(StateAfter(0.1f), "Selected");
  // The step that changes the state does not advance the new one, so 0.1 seconds leave it at its
  // beginning.
  EXPECT_EQ(animator->NormalisedTime(), 0);
  World::Step(1);
  // One second more than the clip has: without looping the time stays at 1 and the scale at 2.
  World::Step(1);
  EXPECT_EQ(Scale(), 2);
  EXPECT_EQ(animator->NormalisedTime(), 1);

  animator->SetBool("Select", false);
  EXPECT_EQ(StateAfter(0.1f), "Idle");
  EXPECT_EQ(Scale(), 2);
  World::Step(0.5);
  // Half of the one-second blend from 2 to Idle's 1. The step before began the blend and still
  // showed 2.
  EXPECT_EQ(Scale(), 1.5f);  // blends
  World::Step(0.5);
  EXPECT_EQ(Scale(), 1);

  animator->SetTrigger("Hide");
  EXPECT_EQ(StateAfter(0.1f), "Hidden");
  // Taking the transition uses the trigger up; otherwise Hidden would be entered again at each
  // step.
  EXPECT_FALSE(animator->GetBool(Animator::Hash("Hide")));
  World::Step(1);
  EXPECT_EQ(Scale(), 0);
  EXPECT_EQ(tile.GetComponent<Group>()->alpha, 0);
}

TEST_F(Animators, HeedParametersOfTheirFirstFrame) {
  Animator& made = Animate(R"({ "parameters": { "Select": false, "Hide": "trigger" },
    "states": { "Idle": { "to": { "Selected": "Select", "Hidden": "Hide" } }, "Selected": {}, "Hidden": {} } })");
  // Set before the first step, which must already act on it.
  made.SetBool("Select", true);
  EXPECT_EQ(StateAfter(0.01f), "Selected");

  // Also puts Select back to false, so that Idle is not left for Selected again.
  made.ResetToStart();
  tile.SetActive(false);
  made.SetTrigger("Hide");
  // A name the controller lacks is passed over and does not disturb the trigger before it.
  made.SetTrigger("Unknown");
  World::Step(0.1);
  // An inactive object does not move on, but keeps the trigger until it is active again.
  EXPECT_EQ(made.CurrentState(), "Idle");
  tile.SetActive(true);
  EXPECT_EQ(StateAfter(0.01f), "Hidden");
}

TEST_F(Animators, TriggersStayUntilTakenOrReset) {
  Animate(R"({ "parameters": { "Go": "trigger" },
    "states": { "A": { "clip": { "length": 1 }, "to": { "B": { "when": "Go", "at": 1 } } }, "B": {} } })");
  animator->SetTrigger("Go");
  // The trigger is set, but "at": 1 holds the transition back until the clip has ended.
  EXPECT_EQ(StateAfter(0.5f), "A");
  animator->ResetTrigger(Animator::Hash("Go"));
  // The clip has ended by now, yet the trigger was withdrawn, so nothing leads out of A.
  EXPECT_EQ(StateAfter(1), "A");
  animator->SetTrigger("Go");
  EXPECT_EQ(StateAfter(0.01f), "B");
}

TEST_F(Animators, OnlyATriggerRestartsAStateFromAny) {
  Animate(R"({ "parameters": { "Shake": "trigger", "Disable": false },
    "states": { "Idle": {}, "Shaken": { "clip": { "length": 1 } }, "Disabled": { "clip": { "length": 1 } } },
    "any": { "Shaken": "Shake", "Disabled": "Disable" } })");
  // Each row sets something, then steps half a second. A time of 0 means the state was entered in
  // that step, 0.5 that it ran on.
  const struct {
    std::function<void()> set;
    std::string state;
    float time;
  } STEPS[] = {{[&] { animator->SetTrigger("Shake"); }, "Shaken", 0},
               {[] {}, "Shaken", 0.5f},
               {[&] { animator->SetTrigger("Shake"); }, "Shaken", 0},
               {[&] { animator->SetBool("Disable", true); }, "Disabled", 0},
               {[] {}, "Disabled", 0.5f}};
  for (const auto& [set, state, time] : STEPS) {
    set();
    EXPECT_EQ(StateAfter(0.5f), state);
    EXPECT_EQ(animator->NormalisedTime(), time);
  }
}

TEST_F(Animators, AddToWhatTheObjectHas) {
  Image& image = body.AddComponent<Image>();
  image.SetColor({1, 1, 1, 0.5f});
  body.placement.SetAnchoredPosition({10, 20});
  body.placement.SetRotation(5);
  body.placement.SetScale({-2, 2});
  Animate(R"({ "parameters": { "Rest": false },
    "states": { "Moved": { "to": { "Rest": "Rest" }, "clip": {
      "Body.position": [[0, [1, 2]]], "Body.rotation": [[0, 10]], "Body.scale": [[0, 0.5]], "Body.size": [[0, [5, 0]]],
      "Body.alpha": [[0, 0.5]], "Body.color": [[0, "#ff000080"]], "Body.active": [[0, true], [1, false]] } },
      "Rest": {} } })");
  // Steps first, then compares. Colors are compared as bytes, so that rounding in the fractions
  // does not matter.
  const auto expect = [&](Vector2 position, float rotation, Vector2 scale, float width, Color color) {
    World::Step(0.01);
    EXPECT_EQ(body.placement.AnchoredPosition(), position);
    EXPECT_EQ(body.placement.Rotation(), rotation);
    EXPECT_EQ(body.placement.Scale(), scale);
    EXPECT_EQ(body.placement.SizeDelta().x, width);
    EXPECT_EQ(Color32(image.GetColor()), Color32(color));
  };
  // Position, rotation and size are added: 10 + 1, 5 + 10, 100 + 5. Scale and alpha are
  // multiplied: -2 * 0.5 and 0.5 * 0.5. The red has a weight of 128/255, which leaves 1 - 0.502 =
  // 0.498 of the white in green and blue.
  expect({11, 22}, 15, {-1, 1}, 105, {1, 0.498f, 0.498f, 0.25f});

  body.placement.SetAnchoredPosition({100, 100});  // others may go on moving it
  // The clip's offset is added to the new place once, so it neither piles up from frame to frame
  // nor overwrites the move.
  expect({101, 102}, 15, {-1, 1}, 105, {1, 0.498f, 0.498f, 0.25f});
  World::Step(1);
  EXPECT_FALSE(body.IsActiveSelf());

  animator->SetBool("Rest", true);
  // A state without a clip gives the object its own values back, with the position that was set
  // meanwhile.
  expect({100, 100}, 5, {-2, 2}, 100, {1, 1, 1, 0.5f});
  EXPECT_TRUE(body.IsActiveSelf());
}

TEST_F(Animators, LoopRunBackwardsAndChangeSpeed) {
  Animate(R"({ "parameters": { "Off": "trigger" }, "states": {
    "Turn": { "clip": { "rotation": [[0, 0], [1, 360]] }, "loops": true, "to": { "Back": { "when": "Off", "at": 0.5 } } },
    "Back": { "clip": { "rotation": [[0, 0], [1, 360]] }, "speed": -2 } } })");
  World::Step(2.25);
  EXPECT_NEAR(tile.placement.Rotation(), 90, 1e-3f);
  // The whole part counts the finished rounds; the rest, 0.25, is the place in the clip and gives
  // 90 degrees.
  EXPECT_EQ(animator->NormalisedTime(), 2.25f);
  animator->speed = 2;
  // At double speed this is half a round, from 2.25 to 2.75.
  World::Step(0.25);
  EXPECT_NEAR(tile.placement.Rotation(), 270, 1e-3f);

  animator->SetTrigger("Off");
  // "at" counts within each round. The step goes from 2.75 to 3.25 and passes no half; the next
  // one passes 3.5 and leaves.
  EXPECT_EQ(StateAfter(0.25f), "Turn");  // past the half of this round already
  EXPECT_EQ(StateAfter(0.25f), "Back");
  animator->speed = 1;
  World::Step(0.125);
  // A negative speed starts at the clip's end: 0.125 * 2 is a quarter back, from 360 to 270
  // degrees. It then stops at the beginning.
  EXPECT_NEAR(tile.placement.Rotation(), 270, 1e-3f);
  World::Step(1);
  EXPECT_NEAR(tile.placement.Rotation(), 0, 1e-3f);
}

TEST_F(Animators, CallMethodsByName) {
  tile.AddComponent<Listener>();
  Animate(R"({ "states": { "Idle": { "loops": true, "clip": { "length": 1, "events": [
    { "time": 0, "call": "OnPlain" }, { "time": 0.5, "call": "OnGreeting", "with": "Bye" }, { "time": 1, "call": "OnGreeting" } ] } } } })");
  // An event fires in the step that reaches its time. At 1.0 the round's last event comes before
  // the first of the next round, and without "with" the method gets None. The last step goes from
  // 1.75 to 2.5 and so calls three.
  const std::vector<std::string> EXPECTED[] = {{"plain"}, {"Bye"}, {"None", "plain"},
                                               {"Bye"},   {},      {"None", "plain", "Bye"}};
  const float TIMES[] = {0.25f, 0.25f, 0.5f, 0.5f, 0.25f, 0.75f};
  for (int i = 0; i < 6; ++i) {
    World::Step(TIMES[i]);
    // Takes the list and empties it, so each step is compared by itself.
    EXPECT_EQ(std::exchange(g_heard, {}), EXPECTED[i]) << i;
  }
}

TEST_F(Animators, TellTheirBehaviours) {
  Animate(R"({ "parameters": { "Go": "trigger", "End": "trigger" }, "states": {
    "A": { "behaviours": [{ "$type": "Note", "text": "A" }], "to": { "B": "Go" } },
    "B": { "behaviours": [{ "$type": "Note", "text": "B" }], "to": { "C": "End" } },
    "C": { "behaviours": [{ "$type": "Note", "text": "C", "destroys": true }, { "$type": "Note", "text": "nobody" }] } } })");
  // Setting the controller shows its first frame, but the first state is entered only in the first
  // step.
  EXPECT_TRUE(g_heard.empty());
  World::Step(0.1);
  EXPECT_THAT(std::exchange(g_heard, {}), ElementsAre("enter A"));
  animator->SetTrigger("Go");
  World::Step(0.1);
  EXPECT_THAT(std::exchange(g_heard, {}), ElementsAre("exit A", "enter B"));
  animator->Play("A");
  // Play changes the state at once and tells both sides without a step.
  EXPECT_THAT(std::exchange(g_heard, {}), ElementsAre("exit B", "enter A"));
  animator->SetTrigger("Go");
  animator->SetTrigger("End");
  // Both triggers are set, but one step takes one transition, from A to B; End waits for the next.
  World::Step(0.1);
  g_heard.clear();
  World::Step(0.1);
  // The first note of C has destroyed the object, so the second one must not be told. The animator
  // pointer is no longer valid after this.
  EXPECT_THAT(g_heard, ElementsAre("exit B", "enter C"));
}

TEST_F(Animators, PlayAStateByName) {
  Animate(TILE);
  // Starts on layer 0 in the middle of the clip, and the scale of 1.5 is there without a step.
  animator->Play("Selected", 0, 0.5f);
  EXPECT_EQ(animator->CurrentState(), "Selected");
  EXPECT_EQ(Scale(), 1.5f);
  EXPECT_TRUE(animator->HasState(0, Animator::Hash("Far")));
  // A layer that does not exist has no states; asking for it is no error.
  EXPECT_FALSE(animator->HasState(1, Animator::Hash("Far")));
  animator->Play("Nowhere");
  EXPECT_TRUE(HasLogged("there is no state Nowhere"));
  EXPECT_EQ(animator->CurrentState(), "Selected");
}

TEST_F(Animators, GoOnAfterAPause) {
  Animate(TILE);
  World::Step(0.25);
  animator->SetEnabled(false);
  // Time that passes while the animator is disabled is not caught up, so it goes on at 0.25.
  World::Step(1);
  EXPECT_EQ(Scale(), 0.25f);
  animator->SetEnabled(true);
  World::Step(0.25);
  EXPECT_EQ(Scale(), 0.5f);
}

TEST_F(Animators, ComeOutAsNewAfterAReset) {
  tile.placement.SetScale(3);
  Animate(TILE);
  World::Step(1);
  animator->SetBool("Select", true);
  animator->SetInteger(Animator::Hash("Stage"), 1);
  World::Step(0.1);
  World::Step(1);
  // The clip's 2 multiplies the object's own 3.
  EXPECT_EQ(Scale(), 6);
  tile.SetActive(false);
  animator->ResetToStart();
  // The reset first gives back the object's own scale. Spawn's 0 shows when the object becomes
  // active again.
  EXPECT_EQ(Scale(), 3);
  EXPECT_EQ(animator->CurrentState(), "Spawn");
  EXPECT_FALSE(animator->GetBool(Animator::Hash("Select")));
  EXPECT_EQ(animator->GetInteger(Animator::Hash("Stage")), 0);
  tile.SetActive(true);
  EXPECT_EQ(Scale(), 0);
}

TEST_F(Animators, CopiesStartAnew) {
  Animate(TILE);
  const auto prototype = SceneObject::CreatePrototype("Tile");
  // AddComponent by type returns the base class, hence the cast. The controller is shared with the
  // copies, but each copy runs on its own time.
  static_cast<Animator&>(prototype->AddComponent(TypeOf<Animator>()))
      .SetController(animator->GetController());
  SceneObject& first = SceneObject::Copy(*prototype);
  World::Step(0.5);
  SceneObject& second = SceneObject::Copy(*prototype);
  World::Step(0.25);
  // The first copy has had both steps, 0.5 + 0.25, and the second just the last.
  EXPECT_EQ(first.placement.Scale().x, 0.75f);
  EXPECT_EQ(second.placement.Scale().x, 0.25f);
}

TEST_F(Animators, LayersAddUp) {
  Animate(R"({ "parameters": { "Big": false }, "layers": [
    { "states": { "Idle": { "clip": { "scale": [[0, 2]], "position": [[0, [1, 0]]] } } } },
    { "states": { "Idle": { "to": { "Big": "Big" } }, "Big": { "clip": { "scale": [[0, 3]], "position": [[0, [1, 5]]] } } } }] })");
  EXPECT_EQ(animator->LayerCount(), 2);
  animator->SetBool("Big", true);
  World::Step(0.1);
  EXPECT_EQ(animator->CurrentState(0), "Idle");
  EXPECT_EQ(animator->CurrentState(1), "Big");
  // Scales of the layers are multiplied, 2 * 3, and positions added, (1, 0) + (1, 5).
  EXPECT_EQ(Scale(), 6);
  EXPECT_EQ(tile.placement.AnchoredPosition(), (Vector2{2, 5}));
}

TEST(AnimatorController, SaysWhatIsWrongAndWhere) {
  const struct {
    const char *text, *error;
  } CASES[] = {
      {R"({ "states": {} })", "states: has no states"},
      {R"({ "states": { "A": { "to": { "B": {} } } } })", "states.A.to.B: there is no such state"},
      {R"({ "states": { "A": { "to": { "A": "Go" } } } })", "states.A.to.A: there is no parameter \"Go\""},
      {R"({ "parameters": { "N": 0 }, "states": { "A": { "to": { "A": { "when": "N > many" } } } } })",
       "states.A.to.A.when: expected a number after >"},
      {R"({ "states": { "A": { "clip": "Unknown" } } })", "states.A.clip: there is no clip \"Unknown\""},
      {R"({ "states": { "A": { "clip": { "scael": [[0, 1]] } } } })",
       "states.A.clip.scael: there is no such property"},
      {R"({ "states": { "A": { "clip": { "scale": [[0, 1], [1, "big"]] } } } })",
       "states.A.clip.scale[1]: expected a number"},
      {R"({ "states": { "A": { "clip": { "scale": [[1, 1], [0, 2]] } } } })",
       "states.A.clip.scale[1]: is earlier than the one before"},
      {R"({ "states": { "A": { "behaviours": [null] } } })", "states.A.behaviours[0]: expected an object"},
      {R"({ "states": { "A": { "loop": true } } })", "states.A.loop: unknown key"}};
  for (const auto& [text, error] : CASES) {
    try {
      Read(text);
      // Reached only when Read accepts the text; an exception of another type also fails the test.
      ADD_FAILURE() << "no error: " << error;
    } catch (const JsonError& thrown) {
      EXPECT_EQ(std::string(thrown.what()), error);
    }
  }
}

// The trigger is taken by value, because the routine outlives the call and a reference to a
// temporary string would dangle. The animator is a reference and has to outlive the routine.
Routine SetNextFrame(Animator& animator, std::string trigger) {
  co_await NextFrame();
  animator.SetTrigger(trigger);
}

TEST_F(Animators, ShowInTheSameFrameWhatARoutineHasSetAfterTheyHaveMoved) {
  Animate(R"({ "parameters": { "Appear": "trigger" },
    "states": { "Whole": {}, "Growing": { "clip": { "scale": [[0, 0], [1, 1]] } } }, "any": { "Growing": "Appear" } })");
  animator->StartRoutine(SetNextFrame(*animator, "Appear"));
  World::Step(0.25);
  // The trigger is set after the animators have moved in this frame. Growing must show its 0 in
  // the same frame; otherwise the whole tile would flash up once.
  EXPECT_EQ(Scale(), 0);
  World::Step(0.25);
  EXPECT_EQ(Scale(), 0.25f);
}

TEST_F(Animators, CallEachEventOfASinglePassOnce) {
  tile.AddComponent<Listener>();
  Animate(R"({ "states": { "Once": { "clip": { "events": [
    { "time": 0, "call": "OnPlain" }, { "time": 1, "call": "OnGreeting", "with": "Bye" } ] } } } })");
  // Two seconds for a one-second clip: staying at its end must not call the last event again.
  for (int frame = 0; frame < 4; ++frame) World::Step(0.5);
  EXPECT_THAT(g_heard, ElementsAre("plain", "Bye"));
}

TEST_F(Animators, DoNotMakeUpForAllRoundsOfALongFrame) {
  tile.AddComponent<Listener>();
  Animate(R"({ "states": { "Idle": { "loops": true,
    "clip": { "length": 1, "events": [{ "time": 0.5, "call": "OnPlain" }] } } } })");
  World::Step(0.1);
  World::Step(8 * 3600);
  // Some 28,800 rounds fit into this step. A few calls may be made up for, but not one for each
  // round.
  EXPECT_THAT(g_heard.size(), testing::AllOf(testing::Gt(0), testing::Lt(10)));

  // So many rounds that a float can no longer tell one from the next; the step must still end,
  // with few calls.
  animator->speed = 1e30f;
  World::Step(1);
  EXPECT_LT(g_heard.size(), 20);
}

TEST_F(Animators, TakeTheLastOfTwoClipsOfAState) {
  // The key "clip" stands twice in one object, and the later one counts.
  Animate(R"({ "states": { "Idle": { "clip": { "rotation": [[0, 9]] }, "clip": { "scale": [[0, 2]] } } } })");
  EXPECT_EQ(Scale(), 2);
}
