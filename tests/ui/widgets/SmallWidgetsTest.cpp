/*
 * Tries out small components that move, tint, hide or end the object they sit on, each in a scene
 * built from a JSON snippet. The usual pattern is to show the object, let a chosen time pass and
 * read its state back, so the waits are picked to fall before or after a known moment. Several
 * tests stop the game clock first to prove that the motion does not depend on it.
 */
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/widgets/ButtonShimmer.h"
#include "ui/widgets/ScaleTween.h"
#include "ui/widgets/VisualEffect.h"

namespace {

struct SmallWidgets : testing::Test {
  Stage stage;
};

TEST_F(SmallWidgets, AWindowOpensAtItsHeightAndGrowsGraduallyWhenAPartAppears) {
  const SceneObject& window =
      stage.Show(R"({ "components": { "VerticalGroup": {}, "EasedHeight": {} }, "children": [
    { "name": "Stars", "size": [100, 300] }, { "name": "Buttons", "size": [100, 200], "active": false } ] })");
  stage.Frame();
  // The first layout takes the full height at once; only later changes are eased.
  EXPECT_EQ(window.placement.Size().y, 300);

  Clock::SetTimeScale(0);
  stage.Find("Buttons").SetActive(true);
  stage.Frame();
  // One frame after 200 more are needed, the height must have left 300 but still be well short of
  // 500.
  EXPECT_GT(window.placement.Size().y, 300);
  EXPECT_LT(window.placement.Size().y, 450);
  stage.Wait(0.5f);
  EXPECT_EQ(window.placement.Size().y, 500);
}

TEST_F(SmallWidgets, WhatBouncesIsAsBeforeOnceItIsSwitchedOff) {
  SceneObject& object = stage.Show(R"({ "scale": 0.5, "components": { "Label": { "color": "red" },
    "BounceAnimation": {}, "BounceTextColor": { "fromColor": "black" }, "IndeterminateSpinner": { "clockwise": true } } })");
  const Label& label = *object.GetComponent<Label>();
  Clock::SetTimeScale(0);
  stage.Wait(0.25f);
  EXPECT_GT(object.placement.Scale().x, 1.1f);
  // Green is zero both in the label's red and in the given black, so a value near a half shows the
  // tint on its way to another colour.
  EXPECT_NEAR(label.GetColor().g, 0.5, 0.1);
  // Clockwise turns count as negative: a quarter turn after a quarter of a second.
  EXPECT_NEAR(object.placement.Rotation(), -90, 13);

  object.SetActive(false);
  stage.Wait(0.1f);
  // Switching off must put back the scale and colour from before, whatever point the motion had
  // reached.
  EXPECT_EQ(object.placement.Scale().x, 0.5f);
  EXPECT_EQ(label.GetColor(), (Color{1, 0, 0}));
}

TEST_F(SmallWidgets, APopEndsAtTheFirstScaleHoweverOftenItIsRestarted) {
  SceneObject& object =
      stage.Show(R"({ "scale": 0.5, "components": { "ScaleTween": { "tweenScale": 2 } } })");
  // Each restart finds the object at its peak of 2. Taking that as the scale to return to would
  // leave it large, so the original 0.5 must be kept across restarts. The peak is a scale in
  // itself, not a factor, which would give 1.
  for (int pop = 0; pop < 3; ++pop) {
    object.GetComponent<ScaleTween>()->StartTween();
    stage.Wait(0.5f);
    EXPECT_NEAR(object.placement.Scale().x, 2, 0.05);
  }
  stage.Wait(0.6f);
  EXPECT_EQ(object.placement.Scale().x, 0.5f);
}

TEST_F(SmallWidgets, AStateCanEndItsObject) {
  stage.Provide("data/animations/Ending.json",
                R"({ "parameters": { "Off": "trigger", "Go": "trigger" }, "states": {
    "Idle": { "to": { "Off": "Off", "Going": "Go" } },
    "Off": { "behaviours": [{ "$type": "DisableInAnimation", "disableOnEnter": true }] },
    "Going": { "clip": { "scale": [[0, 1], [0.5, 0]] }, "to": { "Idle": {} },
               "behaviours": [{ "$type": "DestroyInAnimation", "destroyOnExit": true }] } } })");
  const auto play = [this](const char* trigger) {
    // A Ref is held because the object may be destroyed meanwhile; it then tests as false.
    const Ref<SceneObject> object =
        stage.Show(R"({ "components": { "Animator": { "controller": "Ending" } } })");
    object->GetComponent<Animator>()->SetTrigger(trigger);
    stage.Wait(0.2f);
    return object;
  };
  EXPECT_FALSE(play("Off")->IsActive());
  const Ref<SceneObject> going = play("Go");
  EXPECT_TRUE(going);
  // The clip lasts 0.5 seconds and 0.2 have passed, so by now the state has been left, and leaving
  // it destroys the object.
  stage.Wait(0.5f);
  EXPECT_FALSE(going);
}

TEST_F(SmallWidgets, AGradientReplacesTheImagesColour) {
  auto& image = *stage
                     .Show(R"({ "components": { "Image": { "color": "green" },
    "GradientHorizontal": { "leftColor": "red", "rightColor": "blue" } } })")
                     .GetComponent<Image>();
  // The image's own green must not tint the mesh, or the gradient's colours would be mixed with
  // it.
  EXPECT_EQ(image.MeshColor(), Color());
  for (const Vertex& vertex : image.GetMesh().vertices)
    EXPECT_EQ(vertex.color, vertex.position.x < 0 ? Color32(255, 0, 0) : Color32(0, 0, 255));
}

TEST_F(SmallWidgets, AButtonShimmersAtItsIntervalInItsOwnShape) {
  SceneObject& button = stage.Show(
      R"({ "template": "GoldButton", "components": { "ButtonShimmer": { "shimmerInterval": 4 } } })");
  std::string seconds;
  for (int second = 0; second < 10; ++second) {
    // The samples fall at 0.5, 1.5 and so on up to 9.5 seconds. A blank means no strip yet, a dash
    // a hidden one and a star a visible one. With an interval of 4 the stars begin at 4.5 and 8.5,
    // so the interval runs from one start to the next.
    stage.Wait(second == 0 ? 0.5f : 1);
    const SceneObject* strip = button.Find("Shimmer");
    seconds += !strip ? ' ' : strip->IsActive() ? '*' : '-';
  }
  EXPECT_EQ(seconds, " ---**--**");
  EXPECT_EQ(button.Find("Shimmer")->GetComponent<Image>()->GetSprite()->name, "GoldPill");
}

TEST_F(SmallWidgets, ALowEndDeviceNeverShimmers) {
  stage.Use({.memory = 256});
  SceneObject& button = stage.Show(R"({ "template": "GoldButton", "components": { "ButtonShimmer": {} } })");
  stage.Wait(2);
  EXPECT_FALSE(button.GetComponent<ButtonShimmer>() || button.Find("Shimmer"));
}

TEST_F(SmallWidgets, AnEffectGoesBackToItsPoolAndSaysSoOnce) {
  stage.Provide("data/templates/TrialPuff.json",
                R"({ "components": { "VisualEffect": { "playDuration": 0.5 } } })");
  auto& pools = AssetPoolManager::instance();
  auto& effect = *pools.LoadComponentAsset<VisualEffect>("TrialPuff");
  SceneObject& parent = SceneObject::Create("Parent");
  int releases = 0;
  effect.Initialize(parent, [&] { ++releases; });
  // The second call is refused with a log entry; had its callback been taken, the count at the end
  // would show it by a ten.
  effect.Initialize(parent, [&] { releases += 10; });
  EXPECT_TRUE(HasLogged("TrialPuff is already initialized."));
  stage.Wait(0.4f);
  EXPECT_EQ(effect.Owner().Parent(), &parent);
  stage.Wait(0.2f);
  EXPECT_EQ(pools.GetPoolCount("TrialPuff"), 1);

  // Without a parent the effect returns to the pool at once, and the callback from its earlier use
  // must not be called again.
  pools.LoadComponentAsset<VisualEffect>("TrialPuff")->Initialize(nullptr);
  EXPECT_TRUE(HasLogged("Unable to initialize TrialPuff, parent transform is null."));
  EXPECT_EQ(pools.GetPoolCount("TrialPuff"), 1);
  EXPECT_EQ(releases, 1);
}

}  // namespace
