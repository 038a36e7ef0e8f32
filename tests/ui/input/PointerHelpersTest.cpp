/*
 * Checks the layers between raw pointers and widgets: how a swipe gets its direction, how the
 * input manager lists fingers, and how triggers and a held button react. The finger tests feed raw
 * input one frame at a time and compare a written log of events, while the others act through the
 * stage's gestures. Time matters for the held button, whose repeats depend on the scaled clock.
 */
#include "engine/core/Clock.h"
#include "engine/widgets/Button.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/input/InputManager.h"
#include "ui/input/PointerOverEventTrigger.h"
#include "ui/input/SwipeEventTrigger.h"
#include "ui/root/TrialScreens.h"

using testing::ElementsAre;

namespace {

TEST(SwipeDirections, LieWithinAConeAroundEachAxis) {
  using enum SwipeDirection;
  // The limit of 0.85 is the cosine of about 32 degrees. So 30 is still Right and 60, being 30
  // away from Up, is Up, while 40 and 220 fall into the gaps between the cones.
  const std::pair<float, SwipeDirection> cases[] = {{0, Right},  {30, Right}, {40, None}, {60, Up},
                                                    {150, Left}, {220, None}, {270, Down}};
  for (const auto& [degrees, direction] : cases)
    EXPECT_EQ(ClassifySwipe(Matrix::Of({}, degrees, {1, 1}) * Vector2{90, 0}, 0.85f), direction) << degrees;
  // A swipe of no length has no direction to compare, and must give None.
  EXPECT_EQ(ClassifySwipe({}, 0.85f), None);
}

struct Fingers : testing::Test {
  Fingers() {
    StartInLobby(stage);
    const auto hear = [this](std::string event) {
      // The event's name is captured by copy, because the listener outlives the call that made it.
      return [=, this](const InputManager::Pointers& pointers) {
        std::string line = event;
        for (const InputPositionData& finger : pointers)
          line += fmt::format(" {}>{}", finger.initialPosition.x, finger.currentPosition.x);
        heard.push_back(line);
      };
    };
    InputManager::instance().onInput.Add(hear("input"));
    InputManager::instance().onRelease.Add(hear("release"));
  }

  Stage stage;
  std::vector<std::string> heard;
};

TEST_F(Fingers, AreFollowedEachByItselfAndStillListedAsTheyLift) {
  PlayFrame([] { Input::PointerDown(0, {100, 900}); });
  PlayFrame([] {
    Input::PointerDown(1, {500, 900});
    Input::PointerMove(0, {110, 900});
  });
  PlayFrame([] { Input::PointerUp(0, {120, 900}); });
  PlayFrame(Input::CancelPointers);
  PlayFrame();
  // A frame with a lift writes two lines: a release that still lists the lifted finger at its last
  // place, then an input without it. Cancelling counts as a lift, and a frame without fingers
  // still writes a bare "input".
  EXPECT_THAT(heard, ElementsAre("input 100>100", "input 100>110 500>500", "release 100>120 500>500",
                                 "input 500>500", "release 500>500", "input", "input"));
}

TEST_F(Fingers, TheMouseBringsASecondOneWhileYIsHeld) {
  PlayFrame([] {
    Input::KeyDown(Key::Y);
    Input::PointerDown(-1, {100, 900});
  });
  PlayFrame([] { Input::PointerUp(-1, {130, 900}); });
  // The second finger appears 5 to the left of the mouse, stays at 95 while the mouse moves to
  // 130, and leaves together with it.
  EXPECT_THAT(heard, ElementsAre("input 100>100 95>95", "release 100>130 95>95", "input"));
}

TEST(PointerTriggers, TellOfASwipeOnlyWhenItHasStayedOnTheirObject) {
  Stage stage;
  SceneObject& pad = stage.Show(R"({ "size": [600, 600],
    "components": { "Image": {}, "SwipeEventTrigger": {}, "PointerOverEventTrigger": {} } })");
  std::vector<std::pair<SwipeDirection, float>> swipes;
  int releases = 0;
  bool isOver = false;
  auto& trigger = *pad.GetComponent<SwipeEventTrigger>();
  trigger.onSwipe.Add(
      [&](const SwipeEventData& swipe) { swipes.emplace_back(swipe.direction, swipe.distance); });
  trigger.onRelease.Add([&](const PointerEvent&) { ++releases; });
  pad.GetComponent<PointerOverEventTrigger>()->onEnter.Add([&](const PointerEvent&) { isOver = true; });
  pad.GetComponent<PointerOverEventTrigger>()->onExit.Add([&](const PointerEvent&) { isOver = false; });

  stage.Press(pad);
  EXPECT_TRUE(isOver);
  // The finger leaves the pad before it lifts. Two releases are heard by then, but this gesture
  // must add nothing to the swipes.
  stage.Enter(Vector2{20, 20}).Release();
  EXPECT_FALSE(isOver);
  EXPECT_EQ(releases, 2);
  stage.Tap(pad).Drag(pad, {-200, 0}).Drag(pad, {60, 80});
  // The tap adds no entry. The drag by (60, 80) is 100 long but too slanted for any axis, so it is
  // told with None.
  EXPECT_THAT(swipes,
              ElementsAre(std::pair{SwipeDirection::Left, 200.f}, std::pair{SwipeDirection::None, 100.f}));
}

struct HeldButton : testing::Test {
  HeldButton() {
    button.onClick.Add([this] { ++clicks; });
  }

  // Must stay above the button, whose initializer uses it: members are initialized in the order of
  // declaration.
  Stage stage;
  Button& button =
      *stage.Show(R"({ "template": "CoralButton", "components": { "ButtonPressAndHoldHandler": {} } })")
           .GetComponent<Button>();
  int clicks = 0;
};

TEST_F(HeldButton, RepeatsFasterAndFasterAndBeginsSlowlyAgain) {
  for (int hold = 0; hold < 2; ++hold) {
    stage.Press(button);
    clicks = 0;
    // The waits add up to 0.35, 0.45, 0.75 and 1 second. The first repeat takes longest to come,
    // and the release adds a click of its own, the fourth.
    for (const auto& [seconds, expected] : {std::pair{0.35f, 0}, {0.1f, 1}, {0.3f, 2}, {0.25f, 3}}) {
      stage.Wait(seconds);
      EXPECT_EQ(clicks, expected);
    }
    stage.Release();
    EXPECT_EQ(clicks, 4);
  }
}

TEST_F(HeldButton, ClicksTenTimesAFrameAtMostAndNotOnceItIsDisabled) {
  stage.Press(button);
  // One frame now spans far more time than ten repeats need, so the cap of 10 shows.
  Clock::SetTimeScale(300);
  PlayFrame();
  EXPECT_EQ(clicks, 10);

  // Runs after the counting listener, so the next click is still counted and the remaining ones of
  // that frame are not: 10 + 1.
  button.onClick.Add([this] { button.SetInteractable(false); });
  PlayFrame();
  EXPECT_EQ(clicks, 11);
}

}  // namespace
