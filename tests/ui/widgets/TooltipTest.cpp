/*
 * Checks where tooltips stand and what brings them up or sends them away, on a phone and on the
 * web. The fixture supplies a window template of fixed size and puts a target on the active
 * screen. Placement is tested by asking the view manager for a tooltip directly, while the trigger
 * tests listen to the event that a long press or the mouse raises.
 */
#include "engine/text/Label.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/root/TrialScreens.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/TooltipPanel.h"
#include "ui/widgets/TooltipTrigger.h"
#include "ui/widgets/TooltipWindow.h"

using enum TooltipAlignment;

namespace {

const DeviceProfile WEB{.platform = "WebGLPlayer", .screenSize = {1920, 1080}};

struct Tooltips : testing::Test {
  /// 100 square.
  SceneObject& Start() {
    stage.Provide("data/templates/TooltipWindow.json", R"({ "size": [400, 200], "components": {
      "Group": {}, "Label": { "catchesTaps": false }, "TooltipWindow": { "canvasGroup": "", "tooltipText": "" } } })");
    StartInLobby(stage);
    SceneObject& target = stage.Show(R"({ "components": { "Image": {}, "TooltipTrigger": {} } })");
    target.SetParent(&ViewManager::instance().activeScreen()->Owner());
    return target;
  }
  Vector2 PlaceOfTooltip(SceneObject& target, Vector2 position, TooltipAlignment alignment) {
    target.placement.SetAnchoredPosition(position);
    // Two requests follow at once, and the later one must win with its text, side and full
    // opacity.
    ViewManager::instance().ShowTooltip(target, "Overtaken", Bottom);
    ViewManager::instance().ShowTooltip(target, "Tip", alignment);
    stage.Wait(0.3f);
    const TooltipWindow& window = *World::Find<TooltipWindow>();
    EXPECT_EQ(window.tooltipText->GetText(), "Tip");
    EXPECT_EQ(window.canvasGroup->alpha, 1);
    return window.Place().LocalPosition();
  }

  Stage stage;
};

TEST_F(Tooltips, StandBesideTheirTargetAndWithinThePanel) {
  stage.Use(WEB);
  SceneObject& target = Start();
  // Centres lie half the target, half the tooltip and a gap of 25 apart: above, 50 + 50 + 100 + 25
  // = 225. The same gap is kept to the panel's edge, so x stops at 960 - 200 - 25 = 735 and y at
  // 540 - 100 - 25 = 415.
  const std::tuple<Vector2, TooltipAlignment, Vector2> cases[] = {
      {{100, 50}, Top, {100, 225}},   {{100, 50}, Bottom, {100, -125}}, {{100, 50}, Left, {-175, 50}},
      {{100, 50}, Right, {375, 50}},  {{100, 50}, Center, {100, 50}},   {{800, 0}, Right, {735, 0}},
      {{-900, 400}, Top, {-735, 415}}};
  for (const auto& [position, alignment, expected] : cases)
    EXPECT_EQ(PlaceOfTooltip(target, position, alignment), expected);
}

TEST_F(Tooltips, OnAPhoneAreCentredAcrossAndGoWithTheNextTouch) {
  SceneObject& target = Start();
  // On a phone x is always 0, and a tooltip asked for on the left keeps the target's height.
  EXPECT_EQ(PlaceOfTooltip(target, {300, 50}, Left), (Vector2{0, 50}));
  stage.Tap(Vector2{20, 20}).Wait(0.4f);
  EXPECT_FALSE(World::Find<TooltipWindow>());
  EXPECT_EQ(PlaceOfTooltip(target, {300, 50}, Top), (Vector2{0, 225}));
}

TEST_F(Tooltips, AreAskedForOnceInEachLongPress) {
  SceneObject& target = Start();
  int asked = 0;
  target.GetComponent<TooltipTrigger>()->onTooltiptriggered.Add([&] { ++asked; });

  // Too short a press does not count, nor does one whose finger leaves the target.
  stage.Press(target).Wait(0.7f);
  stage.Release().Wait(1);
  stage.Press(target).Enter(Vector2{20, 20}).Wait(1);
  EXPECT_EQ(asked, 0);
  // Holding on for 3 seconds must still ask only once.
  stage.Release().Press(target).Wait(3);
  EXPECT_EQ(asked, 1);
}

TEST_F(Tooltips, OnTheWebFollowTheMouse) {
  stage.Use(WEB);
  SceneObject& target = Start();
  // The trigger only raises its event; showing the tooltip is up to the handler.
  target.GetComponent<TooltipTrigger>()->onTooltiptriggered.Add(
      [&] { ViewManager::instance().ShowTooltip(target, "Tip", Top); });
  const auto point = [&](Vector2 position) {
    PlayFrame([&] { Input::PointerMove(-1, position); });
    stage.Wait(0.4f);
    return World::Find<TooltipWindow>() != nullptr;
  };
  EXPECT_TRUE(point(target.placement.Position()));
  EXPECT_FALSE(point({20, 20}));
}

}  // namespace
