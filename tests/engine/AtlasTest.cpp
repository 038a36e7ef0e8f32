/*
 * Checks the atlas that packs many pictures onto shared textures. The tests add plain bitmaps,
 * keep some alive by holding a Picture or renewing a Ticket, then add far more than fits and look
 * at what survived. Others go through scene objects and compare what is drawn before and after
 * such a flood. The last ones cover pictures made by a function, which may fail, take several
 * frames or be given up halfway, and the halving of bitmaps.
 */
#include <fmt/core.h>

#include <filesystem>
#include <latch>
#include <set>

#include "engine/core/Background.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Image.h"
#include "engine/system/Files.h"
#include "stage/Expect.h"
#include "stage/Picture.h"
#include "stage/Stage.h"
#include "stage/TempFolder.h"

namespace {

Bitmap Plain(int width, int height, uint32_t pixel = 0xffff00ff) {
  return {width, height, std::vector<uint32_t>(size_t(width) * height, pixel)};
}

/// Two pages' worth of pictures that nobody holds, in all sizes; gives the textures that they came onto.
std::set<std::shared_ptr<Texture>> Flood() {
  std::set<std::shared_ptr<Texture>> pages;
  // The steps 37 and 91 spread widths and heights over 1 to 280 in a fixed order, so each run
  // packs the same sizes. Each ticket is a temporary, and only the texture is kept.
  for (int i = 0; i < 1000; ++i)
    pages.insert(Atlas::Add(Plain(1 + i * 37 % 280, 1 + i * 91 % 280)).GetPicture().texture);
  return pages;
}

struct TheAtlas : testing::Test {
  Stage stage{{.screenSize = {200, 200}}};
};

TEST_F(TheAtlas, GivesUpWhatNobodyHoldsBeforeItGrows) {
  // Two equal pictures differ only in that a Picture of the first is kept. A ticket alone does not
  // hold its place, so the flood may reuse the second one's room, and one page is enough for it
  // all.
  const Atlas::Ticket held = Atlas::Add(Plain(50, 50)), forgotten = Atlas::Add(Plain(50, 50));
  const auto picture = held.GetPicture();
  EXPECT_THAT(Flood(), testing::AllOf(testing::SizeIs(1), testing::Contains(picture.texture)));
  EXPECT_TRUE(held.IsValid());
  EXPECT_FALSE(forgotten.GetPicture().texture);
}

TEST_F(TheAtlas, PicturesThatAreHeldNeverShareAPixel) {
  std::vector<Atlas::Picture> held;
  // Every fourth picture is held, 375 of 1500, so that new ones must be fitted into the gaps
  // between those that stay.
  for (int i = 0; i < 1500; ++i) {
    const Atlas::Ticket ticket = Atlas::Add(Plain(1 + i * 53 % 290, 1 + i * 17 % 200));
    if (i % 4 == 0) held.push_back(ticket.GetPicture());
  }
  EXPECT_THAT(held, testing::Contains(testing::Field(&Atlas::Picture::texture, testing::Ne(held[0].texture))))
      << "they fill several pages";
  // Compares each pair once. Overlapping coordinates count only on the same texture, since every
  // page has its own.
  for (auto one = held.begin(); one != held.end(); ++one)
    for (auto other = held.begin(); other != one; ++other)
      ASSERT_FALSE(one->texture == other->texture && one->uv.Overlaps(other->uv));
}

TEST_F(TheAtlas, LargePicturesGoTooUnlessTheyAreHeld) {
  const Atlas::Ticket held = Atlas::Add(Plain(1000, 1000)), forgotten = Atlas::Add(Plain(1000, 1000)),
                      wanted = Atlas::Add(Plain(1000, 1000));
  const auto picture = held.GetPicture();
  Atlas::Ticket last;
  // Nine pictures of 2000 by 2000 push out what is unused. Renewing in each round keeps the wanted
  // one valid although nobody holds a Picture of it; the forgotten one gets neither and must go.
  for (int i = 0; i < 9; ++i) {
    last = Atlas::Add(Plain(2000, 2000));
    wanted.Renew();
  }
  EXPECT_TRUE(held.IsValid());
  EXPECT_TRUE(wanted.IsValid());
  EXPECT_FALSE(forgotten.IsValid());
  EXPECT_TRUE(last.IsValid());
}

TEST_F(TheAtlas, WhatIsShownOutlastsAFloodAndWhatWasGivenUpComesBack) {
  const std::string cell = R"({ "components": { "Image": { "sprite": "CellPaper" } }, "children": [
    { "name": "Word", "components": { "Label": { "text": "Quill", "color": "#000000" } } } ] })";
  auto& shown = stage.Show(cell);
  const Bitmap before = Drawing::TakePicture();
  EXPECT_EQ(Drawing::Rehearse(), 1) << "letters and sprites are one batch";
  Flood();
  // The object is still shown, so its pictures must not have moved and the pixels must be equal to
  // the last bit.
  EXPECT_TRUE(Drawing::TakePicture().pixels == before.pixels);

  // Once the object is gone, the flood may take its places, and showing the cell again has to
  // bring its pictures back. Hence the tolerance of 3 below, in the byte at bits 8 to 15.
  shown.DestroyNow();
  Flood();
  stage.Show(cell);
  const Bitmap after = Drawing::TakePicture();
  for (size_t i = 0; i < after.pixels.size(); ++i)  // at other places, the driver may round otherwise
    ASSERT_NEAR(after.pixels[i] >> 8 & 0xff, before.pixels[i] >> 8 & 0xff, 3);
}

TEST_F(TheAtlas, WhatIsHiddenHoldsNoPicture) {
  for (const char* graphic :
       {R"("Image": { "sprite": "CellPaper" })", R"("Label": { "text": "QUILL" })",
        R"("Line": { "points": [[-50, 0], [50, 0]], "body": "CellPaper" })",
        R"("Particles": { "sprites": ["CellPaper"], "loops": true, "startsFull": true })"}) {
    auto& object = stage.Show(fmt::format(R"({{ "components": {{ {} }} }})", graphic));
    // A weak pointer watches the texture without holding it; a shared one would keep alive what
    // the test expects to go.
    const std::weak_ptr picture = object.GetComponent<Graphic>()->GetMesh().Parts().at(0).texture;
    object.SetActive(false);
    Flood();
    EXPECT_TRUE(picture.expired()) << graphic;
    // Shown again, the graphic must fetch its picture anew, as the old one has expired.
    object.SetActive(true);
    EXPECT_GT(Drawing::Rehearse(), 0) << graphic;
    object.DestroyNow();
  }
}

TEST_F(TheAtlas, AReducedPictureTakesNoColourFromItsNeighbours) {
  stage.Show(
      R"({ "stretch": [0, 0, 0, 0], "size": [200, 200], "components": { "Image": { "color": "#00ff00" } } })");
  const auto green = SpriteOfScreen();
  // The sprite now holds a copy of the green screen. The object that painted it must go, or it
  // would cover up any wrong colour.
  World::Clear();

  Flood();
  auto& image = SceneObject::Create("Green").AddComponent<Image>();
  image.SetSprite(green);
  // At 20 by 20 in the middle of a 200 by 200 screen, the image covers the pixels 90 to 109 each
  // way. The four corners are tested, where colour from outside would show first; the flood's
  // pictures have no green at all.
  image.Place().SetSize({20, 20});
  const Picture picture;
  for (const int x : {90, 109})
    for (const int y : {90, 109}) EXPECT_THAT(picture.At(x, y), Looks("#00ff00"));
}

/// Drivers choose a picture's reduced version for four pixels at a time. If they waver, edges look like
/// stitches.
TEST(Sprites, AtHalfTheirSizeHaveCleanEdges) {
  Stage stage{{.screenSize = {540, 960}}};
  auto& place = stage.Show(R"({ "components": { "Image": { "sprite": "Cottage" } } })").placement;
  place.SetSize({296, 230.5f});
  // Whole, half and third pixel shifts make the edges fall differently on the pixel grid. Each row
  // is then compared with its own pixel at x 204, so shading from row to row does no harm but a
  // stitch along the row does.
  for (const float shift : {0.f, 0.5f, 1.f / 3}) {
    place.SetAnchoredPosition({shift, shift});
    const Picture picture;
    for (int y = 380; y < 410; ++y)  // the plinth beside the door
      for (int x = 204; x < 236; ++x)
        ASSERT_NEAR(picture.At(x, y).g, picture.At(204, y).g, 3) << x << ' ' << y;
  }
}

TEST_F(TheAtlas, APictureThatCannotBeMadeIsReportedAndTransparent) {
  ExpectError("torn");
  // The function gives no bitmap at all, yet the picture must keep its size of 600 by 600, with
  // every pixel 0.
  const auto fail = []() -> Bitmap { throw std::runtime_error("torn"); };
  const auto picture = Atlas::Add(600, 600, fail).GetPicture();
  EXPECT_TRUE(picture.texture->patches.at(0).versions.at(0).pixels == Plain(600, 600, 0).pixels);
}

TEST_F(TheAtlas, ALargePictureReachesTheDriverWithinSomeFrames) {
  Background::GoWithoutWorkers(false);
  // Hands over what is already waiting, so that the loop below counts frames for the large picture
  // alone.
  Atlas::HandOver();
  const Atlas::Ticket large = Atlas::Add(1000, 2003, [] { return Plain(1000, 2003); });
  int frames = 0;
  for (; !Atlas::IsReady(); ++frames) {
    World::Step(0.01);
    Atlas::HandOver();
  }
  EXPECT_GE(frames, 4);
  // An empty list of patches means that nothing is left to hand over.
  EXPECT_TRUE(large.GetPicture().texture->patches.empty());
}

TEST_F(TheAtlas, APictureThatIsBeingMadeCanBeGivenUp) {
  Background::GoWithoutWorkers(false);
  static std::latch begun(1), end(1);  // nobody waits for who holds them
  const Atlas::Ticket slow = Atlas::Add(600, 600, [] {
    begun.count_down();
    end.wait();
    return Plain(600, 600);
  });
  // Without this wait the picture might be given up before its function has begun, which would be
  // another case.
  begun.wait();
  EXPECT_FALSE(Atlas::IsReady());
  for (int i = 0; i < 9; ++i) Atlas::Add(Plain(2000, 2000));
  EXPECT_FALSE(slow.IsValid());
  // The function still waits for the end latch here, so being ready again shows that the atlas no
  // longer counts a picture that was given up.
  EXPECT_TRUE(Atlas::IsReady());
  end.count_down();
}

TEST_F(TheAtlas, AnImageOutOfSightIsNotDecodedButItsShadowCounts) {
  const TempFolder folder;
  const std::string file =
      folder.Write("art/Lost.png", *Files::Read(Assets::ResourceFolder() + "/art/kit/CellPaper.png"));
  Assets::AddFolder(folder.path);
  auto& image = SceneObject::Create("Lost").AddComponent<Image>();
  image.SetSprite(Sprite::Load("Lost"));
  image.GetSprite()->outset.left = 20;
  Assets::RemoveFolder(folder.path);
  // With the file gone, any attempt to decode it must fail, which makes the moment of decoding
  // visible as an error.
  std::filesystem::remove(file);

  image.Place().SetAnchoredPosition({400, 0});
  EXPECT_EQ(Drawing::Rehearse(), 0);

  // The error is announced only after the first rehearsal, which has to do without decoding. At
  // 160 the image counts as in sight, with the outset of 20 on its left included, and the file is
  // needed.
  ExpectError("Cannot read the picture Lost");
  image.Place().SetAnchoredPosition({160, 0});
  EXPECT_EQ(Drawing::Rehearse(), 1);
}

TEST(Bitmap, HalvedIsTheMeanOfFourInEveryChannel) {
  // The third column has no partner and is dropped. From the top byte down, the four others give
  // ff; 80 / 4 = 20; three times ff, 765 / 4 = 191 or bf; and 4 / 4 = 1.
  EXPECT_THAT((Bitmap{3, 2, {0xff000004, 0xff00ff00, 1, 0xff80ff00, 0xff00ff00, 1}}.Halved().pixels),
              testing::ElementsAre(0xff20bf01));
  // A width of 1 cannot be halved and stays, so the mean is of two pixels: (10 + 30) / 2 = 20 in
  // hexadecimal.
  EXPECT_THAT((Bitmap{1, 2, {0x10, 0x30}}.Halved().pixels), testing::ElementsAre(0x20));
}

}  // namespace
