#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/drawing/Line.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Toggle.h"
#include "stage/Expect.h"
#include "stage/Picture.h"
#include "stage/Script.h"
#include "tools/gallery/GalleryGrid.h"

using testing::UnorderedElementsAre;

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

struct GalleryLevel : testing::Test {
  GalleryLevel() {
    stage.Load("Gallery");
    stage.WaitFor("PlayButton");
    stage.Tap("PlayButton").Wait(1);
  }
  Stage& Swipe(const std::string& letters) {
    stage.Press("Tile" + letters.substr(0, 1));
    for (const char letter : letters.substr(1)) stage.Enter(std::string("Tile") + letter);
    return stage;
  }
  std::string Spelling() const { return stage.Find<Label>("Word/Text").GetText(); }
  std::vector<std::string> Missing() const { return stage.Find<GalleryGrid>("Grid").MissingWords(); }

  Stage stage;
};

TEST_F(GalleryLevel, TheTrailLeadsThroughTheTilesToTheFinger) {
  Swipe("TO");
  EXPECT_THAT(Picture().At(540, 306), Looks("#fc8b6b"));
  stage.Enter(Vector2{540, 480});
  EXPECT_EQ(stage.Find<Line>("Trail").Points().back(), Vector2());
  stage.Release();
  EXPECT_TRUE(stage.Find<Line>("Trail").Points().empty());
}

TEST_F(GalleryLevel, ATileCountsOnceAndSwipingBackDropsTheLast) {
  Swipe("STONS");
  EXPECT_EQ(Spelling(), "STON");
  stage.Enter("TileO");
  EXPECT_EQ(Spelling(), "STO");
}

TEST_F(GalleryLevel, OnlyItsWordsFillTheGridAndTheLastLeadsToTheReward) {
  for (const char* word : {"TON", "TON", "TSO", "S"}) Swipe(word).Release();
  EXPECT_THAT(Missing(), UnorderedElementsAre("NOTES", "NET", "SET"));
  stage.Wait(1);
  EXPECT_FLOAT_EQ(stage.Find<ProgressBar>("Progress").Fraction(), 0.5f);

  for (const std::string& word : Missing()) Swipe(word).Release();
  stage.WaitFor("GalleryRewardPage");
  EXPECT_TRUE(stage.Find<Toggle>("RewardTab").IsOn());
  EXPECT_FALSE(stage.Find<Toggle>("LevelTab").IsOn());
}

TEST_F(GalleryLevel, AToolIsDisabledAfterItsLastUse) {
  stage.Tap("WordButton").Tap("WordButton").Tap("WordButton");
  EXPECT_EQ(Missing().size(), 2u);
  EXPECT_FALSE(stage.Find<Button>("WordButton").IsInteractable());
}

}  // namespace
