#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "stage/Expect.h"
#include "stage/Picture.h"
#include "stage/Script.h"

namespace {

struct GalleryAtSize : testing::TestWithParam<std::pair<int, int>> {
  const int width = GetParam().first, height = GetParam().second;
  Stage stage{{.screenSize = {float(width), float(height)}}};
};
INSTANTIATE_TEST_SUITE_P(Screens, GalleryAtSize,
                         testing::Values(std::pair{540, 960}, std::pair{1080, 1920}, std::pair{1170, 2532},
                                         std::pair{1280, 720}));

TEST_P(GalleryAtSize, EveryStateCanBeReachedAndDrawn) {
  const auto sources = std::filesystem::canonical(Assets::ResourceFolder() + "/data").parent_path();
  std::ifstream script(sources / "tests/stage/scripts/gallery.stage");
  ASSERT_TRUE(script);

  const TempFolder pictures;
  std::filesystem::current_path(pictures.path);
  Perform(script, std::cout, stage);
  std::filesystem::current_path(sources);
  EXPECT_EQ(stage.Find<Label>("Rewards/Gems/Text").GetText(), "+10");
  EXPECT_EQ(CountLogged("warning: "), 0);
}

TEST_P(GalleryAtSize, TheHomePageKeepsToTheEdges) {
  stage.Load("Gallery");
  stage.Wait(0.5f);
  const float scale = std::min(width / 1080.f, height / 1920.f);
  const Picture picture;
  EXPECT_THAT(picture.At(0, 0), Looks("#fffaf0"));
  EXPECT_THAT(picture.At(width - 1, 0), Looks("#fffaf0"));
  EXPECT_THAT(picture.At(int(width / 2 - 220 * scale), int(378 * scale)),
              Looks("#f87855"));  // the play button
  EXPECT_THAT(picture.At(int(width - 52 * scale), int(height - 100 * scale)),
              Looks("#f5f7f9"));  // the gems' pill
}

TEST(Gallery, AToolIsDisabledAfterItsLastUse) {
  Stage stage;
  stage.Load("Gallery");
  stage.WaitFor("PiecesTab");
  stage.Tap("PiecesTab").Wait(1);
  const Button& hint = stage.Find<Button>("Tools/HintButton");
  stage.Tap("Tools/HintButton").Tap("Tools/HintButton");
  EXPECT_TRUE(hint.IsInteractable());
  stage.Tap("Tools/HintButton");
  EXPECT_FALSE(hint.IsInteractable());
}

}  // namespace
