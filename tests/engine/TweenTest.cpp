/*
 * Checks easing curves and the tweens that animate scene objects: their timing, loops, cancelling,
 * callbacks and coroutines waiting for them. The fixture holds one object and a log of strings. A
 * test starts tweens on the object, lets callbacks write to the log, and moves time on by hand
 * with World::Step. It then compares the object's placement, or the content and order of the log,
 * with what that much time should have brought about.
 */
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "stage/Expect.h"

using testing::ElementsAre;

namespace {

// Has no state of its own. It is there because a routine is started on a component, and the plain
// object has none to offer.
struct Tweener : Component {
  BOOST_DESCRIBE_CLASS(Tweener, (Component), (), (), ())
};

struct Tweens : testing::Test {
  SceneObject& object = SceneObject::Create("icon");
  std::vector<std::string> calls;

  // The callback holds the fixture's pointer and its own copy of the text, so it may run long
  // after Note has returned, but not after the fixture is gone.
  std::function<void()> Note(std::string call) {
    return [this, call] { calls.push_back(call); };
  }
  Vector2 Scale() const { return object.placement.Scale(); }
};

}  // namespace

REGISTER_TYPE(Tweener)

TEST(Ease, BeginsAndEndsExactly) {
  // Walks the curves by number, which needs enumerators without gaps from 0 and BounceOut as the
  // last. A curve added behind it would go untested.
  for (int i = 0; i <= int(Ease::BounceOut); ++i) {
    const auto ease = Ease(i);
    SCOPED_TRACE(CodecFor<Ease>::ToText(ease));
    // The ends are compared without tolerance, because a tween that stopped at 0.9999 would leave
    // its object slightly off the target.
    EXPECT_EQ(Eased(ease, 0), 0);
    EXPECT_EQ(Eased(ease, 1), 1);
    EXPECT_NEAR(Eased(ease, 0.001f), 0, 0.05f);  // no jump at either end
    EXPECT_NEAR(Eased(ease, 0.999f), 1, 0.05f);
  }
}

TEST(Ease, KnowsTheCurves) {
  // Worked by hand: CubicInOut at 0.25 is 4 * 0.25^3 = 0.0625, and CircOut at 0.5 is sqrt(1 -
  // 0.25). ExpoIn is (2^5 - 1) / (2^10 - 1) = 31 / 1023, the curve scaled to begin at exactly 0; a
  // bare 2^-5 would give 0.03125. BackOut passes 1 on its way.
  const struct {
    Ease ease;
    float t, value;
  } CASES[] = {{Ease::Linear, 0.3f, 0.3f},        {Ease::QuadIn, 0.5f, 0.25f},
               {Ease::QuadOut, 0.5f, 0.75f},      {Ease::CubicInOut, 0.25f, 0.0625f},
               {Ease::SineInOut, 0.5f, 0.5f},     {Ease::CircOut, 0.5f, 0.8660254f},
               {Ease::BackOut, 0.5f, 1.0876975f}, {Ease::ExpoIn, 0.5f, 0.030303f},
               {Ease::BounceOut, 0.5f, 0.765625f}};
  for (const auto& [ease, t, value] : CASES)
    EXPECT_NEAR(Eased(ease, t), value, 1e-5f) << CodecFor<Ease>::ToText(ease);
}

TEST_F(Tweens, MovesToTheExactEnd) {
  object.placement.SetScale(0.1f);
  Tween::Scale(object, {0.7f, 1.3f}, 0.3f).OnComplete(Note("done"));
  World::Step(0.1);
  // A third of the time has gone, so x has made a third of the way from 0.1 to 0.7: 0.1 + 0.6 / 3
  // = 0.3.
  EXPECT_NEAR(Scale().x, 0.3f, 1e-5f);
  World::Step(0.1);
  EXPECT_TRUE(Tween::IsRunning(object));
  World::Step(0.1);
  // Neither 0.1 nor 0.3f is exact in binary, yet the third step must end the tween, and with the
  // very numbers it was given.
  EXPECT_EQ(Scale(), (Vector2{0.7f, 1.3f}));
  EXPECT_FALSE(Tween::IsRunning(object));
  // One step more, to show that completion is not reported again.
  World::Step(0.1);
  EXPECT_THAT(calls, ElementsAre("done"));
}

TEST_F(Tweens, ReadsTheStartWhenItsDelayIsOver) {
  Tween::Move(object, {100, 0}, 1).SetDelay(0.5f);
  World::Step(0.4);
  object.placement.SetAnchoredPosition({50, 0});
  World::Step(0.1);
  // The delay of 0.5 is just used up by 0.4 + 0.1, and the object still stands where it was put
  // meanwhile.
  EXPECT_EQ(object.placement.AnchoredPosition().x, 50);
  World::Step(0.5);
  // Half of the one second covers half of the way from 50 to 100. The 50 was set after the call to
  // Move, so the start cannot have been read there.
  EXPECT_NEAR(object.placement.AnchoredPosition().x, 75, 1e-3f);
}

TEST_F(Tweens, LoopsFromTheStartOrThereAndBack) {
  // A pass takes 0.5 seconds and a step 0.25, so the values are read twice a pass. With there and
  // back, one time covers both ways. A further pass from the start shows 0, not 1, at the moment
  // the last one ends. The final value stands twice in cases that end, as it is read once more
  // after the loop. Negative times never end.
  const struct {
    int times;
    bool thereAndBack;
    std::vector<float> values;
  } CASES[] = {{1, false, {0.5f, 1, 1}},
               {2, false, {0.5f, 0, 0.5f, 1, 1}},
               {1, true, {0.5f, 1, 0.5f, 0, 0}},
               {2, true, {0.5f, 1, 0.5f, 0, 0.5f, 1, 0.5f, 0, 0}},
               {-1, true, {0.5f, 1, 0.5f, 0, 0.5f, 1, 0.5f, 0, 0.5f}}};
  for (const auto& [times, thereAndBack, expected] : CASES) {
    SCOPED_TRACE(testing::Message() << times << (thereAndBack ? " there and back" : ""));
    std::vector<float> values;
    int completed = 0;
    // Lies outside the range of 0 to 1, so a callback that was not called shows up in the values.
    float value = -1;
    Tween tween = Tween::Value(object, 0, 1, 0.5f, [&](float v) { value = v; });
    tween.Loop(times, thereAndBack).OnComplete([&] { ++completed; });
    while (values.size() < expected.size()) {
      // Checked ahead of each step, so completion may come with the last step but no sooner.
      EXPECT_EQ(completed, 0);
      World::Step(0.25);
      values.push_back(value);
      if (!tween.IsRunning()) break;
    }
    if (!tween.IsRunning()) values.push_back(value);
    EXPECT_EQ(values, expected);
    EXPECT_EQ(completed, times < 0 ? 0 : 1);
    // The callbacks refer to locals of this round. The endless tween would go on writing to them
    // after they are gone.
    tween.Cancel();
  }
}

TEST_F(Tweens, RunsOnWhileInactiveAndGoesWithItsObject) {
  Tween tween =
      Tween::Value(object, 0, 1, 1, [this](float) { calls.push_back("step"); }).OnComplete(Note("done"));
  object.SetActive(false);
  World::Step(0.1);
  EXPECT_THAT(calls, ElementsAre("step"));
  object.DestroyNow();
  // Destroying the object ends the tween without completing it, so "done" is never logged.
  EXPECT_FALSE(tween.IsRunning());
  World::Step(2);
  EXPECT_THAT(calls, ElementsAre("step"));
}

TEST_F(Tweens, KeepsTheTimeItIsTold) {
  // With game time standing still, a delay runs on by default; the one put on game time waits
  // until the scale is 1 again.
  Clock::SetTimeScale(0);
  Tween unscaled = Tween::Delay(object, 0.5f, Note("unscaled"));
  Tween scaled = Tween::Delay(object, 0.5f, Note("scaled")).OnGameTime();
  World::Step(1);
  EXPECT_THAT(calls, ElementsAre("unscaled"));
  Clock::SetTimeScale(1);
  World::Step(1);
  EXPECT_THAT(calls, ElementsAre("unscaled", "scaled"));
}

TEST_F(Tweens, CancelledOnesNeverComplete) {
  Tween::Scale(object, {2, 2}, 1).OnComplete(Note("scale"));
  Tween::Rotate(object, 90, 1).OnComplete(Note("rotate"));
  World::Step(0.5);
  Tween::CancelAll(object);
  EXPECT_FALSE(Tween::IsRunning(object));
  World::Step(1);
  // Cancelling after half the time leaves things as they are: scale halfway from 1 to 2, rotation
  // at 45 of 90. They neither jump back nor to the end.
  EXPECT_EQ(Scale().x, 1.5f);
  EXPECT_EQ(object.placement.Rotation(), 45);
  EXPECT_TRUE(calls.empty());
}

TEST_F(Tweens, FinishJumpsToTheEndOnce) {
  Tween tween = Tween::Scale(object, {2, 2}, 1).SetDelay(5).OnComplete(Note("done"));
  // Finishing updates the value and so may call Finish from within Finish. Together with the
  // second call below, that makes three tries, and "done" must still be logged once.
  tween.OnUpdate([&](float) { tween.Finish(); });
  // Takes effect although the delay of 5 has not begun to pass; no step of the world is needed.
  tween.Finish();
  tween.Finish();
  EXPECT_EQ(Scale().x, 2);
  EXPECT_THAT(calls, ElementsAre("done"));
}

TEST_F(Tweens, CallbacksMayDoAnything) {
  SceneObject& other = SceneObject::Create("other");
  // This runs in the middle of a step. It cancels a tween due in the same step, adds one that has
  // to wait for the next, and marks the object for destruction at the end of the frame, so the
  // object's other tweens still get their turn.
  Tween::Delay(object, 0.1f, [&] {
    Tween::CancelAll(other);
    Tween::Delay(object, 0, Note("next frame"));
    object.Destroy();
  });
  Tween::Delay(other, 0.1f, Note("cancelled"));
  // The callback refers to the variable being initialised here. That works because it first runs
  // in World::Step, when the handle has been assigned.
  Tween cancelsItself =
      Tween::Value(object, 0, 1, 0.1f, [&](float) { cancelsItself.Cancel(); }).OnComplete(Note("itself"));
  Tween::Value(object, 0, 1, 0.1f, [&](float) { other.DestroyNow(); }).OnComplete(Note("still there"));
  World::Step(0.1);
  EXPECT_THAT(calls, ElementsAre("still there"));
  World::Step(0.1);
  EXPECT_THAT(calls, ElementsAre("still there"));  // it went with its object at the end of the frame
}

TEST_F(Tweens, AFaultyCallbackEndsAlone) {
  ExpectError("broken");
  Tween::Delay(object, 0, [] { throw std::runtime_error("broken"); });
  Tween::Delay(object, 0, Note("next"));
  World::Step(0.1);
  EXPECT_THAT(calls, ElementsAre("next"));
}

TEST_F(Tweens, RoutinesWaitUntilItIsOver) {
  // A coroutine made from a lambda finds its captures in the closure, not in its own frame. So
  // wait must outlive the routines, whereas tween and call are passed by value and kept in the
  // frame.
  const auto wait = [this](Tween tween, std::string call) -> Routine {
    co_await tween.Wait();
    calls.push_back(call);
  };
  auto& player = object.AddComponent<Tweener>();
  SceneObject& doomed = SceneObject::Create("doomed");
  Tween cancelled = Tween::Delay(object, 1, {});
  player.StartRoutine(wait(Tween::Delay(object, 0.1f, Note("arrived")), "after"));
  player.StartRoutine(wait(cancelled, "after cancelling"));
  player.StartRoutine(wait(Tween::Delay(doomed, 1, {}), "after destruction"));
  player.StartRoutine(wait(Tween(), "after none"));
  World::Step(0.1);
  // A handle without a tween holds nobody up, hence the first place. The tween's own callback runs
  // before the routine that waits for it goes on.
  EXPECT_THAT(calls, ElementsAre("after none", "arrived", "after"));
  cancelled.Cancel();
  doomed.DestroyNow();
  World::Step(0.1);
  // Cancelling and destruction also release whoever waits; otherwise such a routine would hang for
  // good.
  EXPECT_THAT(calls, ElementsAre("after none", "arrived", "after", "after cancelling", "after destruction"));
}

TEST_F(Tweens, FadesGroupsAndGoesWithTheComponent) {
  auto& group = object.AddComponent<Group>();
  Tween tween = Tween::Alpha(group, 0, 1);
  World::Step(0.25);
  // The group starts at an alpha of 1, so a quarter of the second on the way to 0 leaves 0.75.
  EXPECT_EQ(group.alpha, 0.75f);
  group.DestroyNow();
  EXPECT_FALSE(tween.IsRunning());
  // A tween that had outlived its group would write to a destroyed component here.
  World::Step(1);
}
