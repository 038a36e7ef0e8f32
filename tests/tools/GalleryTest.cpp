/*
 * Plays the gallery scene as a user would, on four screen sizes, through a script that presses,
 * drags and types its way over the tabs and draws the states on the way. A logged warning fails
 * that test. The second test uses up a tool's button tap by tap.
 */
#include <iostream>
#include <sstream>

#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "stage/Expect.h"
#include "stage/Picture.h"
#include "stage/Script.h"

namespace {

struct GalleryAtSize : testing::TestWithParam<std::pair<int, int>> {
  // Declared before the stage, whose screen size reads both: members are built in this order.
  const int width = GetParam().first, height = GetParam().second;
  Stage stage{{.screenSize = {float(width), float(height)}}};
};
INSTANTIATE_TEST_SUITE_P(Screens, GalleryAtSize,
                         testing::Values(std::pair{540, 960}, std::pair{1080, 1920}, std::pair{1170, 2532},
                                         std::pair{1280, 720}));

TEST_P(GalleryAtSize, EveryStateCanBeReachedAndDrawn) {
  std::istringstream script(R"(
    scene Gallery
    wait 1
    press GoldButton
    draw
    release
    tap FilmButton
    wait 1
    draw
    wait 2
    tap ControlsTab
    wait 0.5
    tap MusicSwitch
    tap NotificationsSwitch
    tap HandCheckBox
    drag Slider 90 0
    tap NameInput
    type Jürgen
    wait 0.3
    draw
    tap AvatarDropDown
    wait 0.3
    draw
    tap DropDownOption
    tap RankingTab
    drag Ranking 0 120
    wait 1
    draw
    tap TextsTab
    wait 0.3
    draw
  )");
  Perform(script, std::cout, stage);
  EXPECT_GT(stage.Find<Slider>("Settings/Slider").GetValue(), 0);
  EXPECT_EQ(CountLogged("warning: "), 0);
}

TEST(Gallery, AToolIsDisabledAfterItsLastUse) {
  Stage stage;
  stage.Load("Gallery");
  stage.WaitFor("Tools/HintButton");
  const Button& hint = stage.Find<Button>("Tools/HintButton");
  // The tool has three uses: after two taps the button still works, and the third tap disables it.
  stage.Tap("Tools/HintButton").Tap("Tools/HintButton");
  EXPECT_TRUE(hint.IsInteractable());
  stage.Tap("Tools/HintButton");
  EXPECT_FALSE(hint.IsInteractable());
}

}  // namespace
