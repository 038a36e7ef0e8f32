/*
 * Resizes one screen several times and checks that a picture of 100 by 200 covers it each time,
 * with its pivot in the middle where that leaves no gap.
 */
#include "stage/Expect.h"
#include "stage/Stage.h"

TEST(CoverFitter, GrowsOnlyWhenItMustAndLeavesNoEdgeBare) {
  const struct {
    Vector2 screen, lowerLeft, upperRight;
  } cases[] = {{{50, 50}, {-25, -25}, {75, 175}},    // its pivot in the middle
               {{100, 160}, {0, 0}, {100, 200}},     // which would leave the bottom bare
               {{200, 100}, {0, -50}, {200, 350}},   // too narrow
               {{100, 400}, {-50, 0}, {150, 400}}};  // too low

  Stage stage;
  const SceneObject& picture = stage
                                   .Show(R"({ "stretch": [0, 0, 0, 0], "children": [
    { "size": [100, 200], "pivot": [0.5, 0.25], "components": { "CoverFitter": {} } } ] })")
                                   .Child(0);
  // For the screen of 100 by 160 the pivot would sit at height 80 and the lower edge at 80 - 0.25
  // * 200 = 30, so the picture moves down to 0.
  for (const auto& expected : cases) {
    stage.Resize(expected.screen);
    stage.Wait(0.05f);
    EXPECT_EQ(picture.placement.WorldCorners().corner[0], expected.lowerLeft);
    EXPECT_EQ(picture.placement.WorldCorners().corner[2], expected.upperRight);
  }
}
