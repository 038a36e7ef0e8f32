/*
 * Shows two JSON scenes on a wide web profile and on the default stage, and compares what becomes
 * of them. One scene is an image that is mirrored to its sides, the other a vertical group whose
 * children are switched on or off or step out of the layout. Each test lets at least one frame
 * pass before it reads placements and active states back, since the components act on the scene by
 * then.
 */
#include "engine/drawing/Image.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

const DeviceProfile WEB{.platform = "WebGLPlayer", .screenSize = {1280, 720}};

constexpr const char* HILLS = R"({ "size": [400, 200],
  "components": { "Image": { "sprite": "CloudPuff" }, "MirroredInLandscape": {} } })";

constexpr const char* COLUMN = R"({ "size": [400, 400], "components": { "VerticalGroup": {} }, "children": [
  { "name": "Upright", "components": { "InLandscape": { "active": false } } },
  { "name": "Aside", "components": { "InLandscape": { "leavesGroup": true, "anchor": [1, 0], "position": [70, 30] } } },
  { "name": "Last" },
  { "name": "Wide", "active": false, "components": { "InLandscape": { "active": true } } } ] })";

/// The left and right edge on the screen.
std::pair<float, float> SpanOf(const SceneObject& object) {
  const Rect rect = object.placement.GetRect();
  return {object.placement.ToWorld({rect.XMin(), 0}).x, object.placement.ToWorld({rect.XMax(), 0}).x};
}

TEST(Landscape, SceneryGoesOnToBothSidesWithoutAGapAndInItsTint) {
  Stage stage(WEB);
  SceneObject& hills = stage.Show(HILLS);
  stage.Frame();
  Image& original = *hills.GetComponent<Image>();
  original.SetColor({0.5f, 0.25f, 1, 1});
  // The tint changes only after a frame has passed, so the checks below cover a colour set late,
  // not just the one the scene began with.
  stage.Frame();

  const std::vector<Image*> images = hills.GetComponentsInChildren<Image>();
  ASSERT_EQ(images.size(), 3u);
  const auto [left, right] = SpanOf(hills);
  const auto leftWing = SpanOf(images[1]->Owner()), rightWing = SpanOf(images[2]->Owner());
  EXPECT_GT(leftWing.second, left);
  EXPECT_LT(rightWing.first, right);
  // Edge to edge the three images would span exactly three widths; the tolerance leaves room for
  // the small overlap that the two checks above demand.
  EXPECT_NEAR(rightWing.second - leftWing.first, 3 * (right - left), 5);
  for (const Image* wing : {images[1], images[2]}) {
    EXPECT_EQ(wing->GetSprite(), original.GetSprite());
    EXPECT_EQ(wing->GetColor(), original.GetColor());
  }
}

TEST(Landscape, PartsComeGoAndLeaveTheirGroup) {
  Stage stage(WEB);
  stage.Show(COLUMN);
  stage.Frame();
  EXPECT_FALSE(stage.Find("Upright").IsActive());
  EXPECT_TRUE(stage.Find("Wide").IsActive());
  EXPECT_EQ(stage.Find("Aside").placement.AnchoredPosition(), (Vector2{70, 30}));
  const Placement& last = stage.Find("Last").placement;
  // Half its own height below the top means that nothing stands above it: one earlier sibling is
  // off and the other no longer counts in the group.
  EXPECT_EQ(last.AnchoredPosition().y, -last.Size().y / 2) << "it has moved up to the first place";
}

TEST(Landscape, APhoneSeesNothingOfIt) {
  Stage stage;
  SceneObject& hills = stage.Show(HILLS);
  stage.Show(COLUMN);
  stage.Frame();
  EXPECT_EQ(hills.GetComponentsInChildren<Image>().size(), 1u);
  EXPECT_TRUE(stage.Find("Upright").IsActive());
  EXPECT_FALSE(stage.Find("Wide").IsActive());
  // The group still lays this child out below its top edge; the position from its InLandscape has
  // a y of 30.
  EXPECT_LT(stage.Find("Aside").placement.AnchoredPosition().y, 0);
}

}  // namespace
