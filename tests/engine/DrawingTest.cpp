/*
 * Shows small scenes on a screen of 200 by 200, takes pictures of them and checks single pixels
 * and which object a tap would hit. Coordinates start at the lower left, and objects without a
 * given size or place cover 50 to 150 in both directions. A Picture shows the state at the moment
 * it is made, so each change needs a new one. A replacement for SDL_CreateTexture lets one test
 * run out of textures. The last test needs no stage and checks directly how pieces are gathered
 * into batches.
 */
#include <SDL_render.h>
#include <dlfcn.h>

#include <climits>
#include <csignal>

#include "engine/drawing/Batches.h"
#include "engine/drawing/Image.h"
#include "engine/drawing/Line.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Renderer.h"
#include "engine/system/Files.h"
#include "stage/Expect.h"
#include "stage/Picture.h"
#include "stage/Stage.h"

namespace {

struct Drawn : testing::Test {
  Stage stage{{.screenSize = {200, 200}}};

  // Gives the name of the topmost object that catches a tap at this point, or an empty text.
  std::string Hit(Vector2 point) {
    const Drawing::Item* item = Drawing::ItemAt(point);
    return item ? item->graphic->Owner().name : "";
  }
};

// Counts down with every texture asked for, also after it has passed 0, so creation keeps failing
// until a test sets it again. A test that lowers it must put it back, as all tests share it.
int g_roomForTextures = INT_MAX;

}  // namespace

/// Stands before SDL's own.
extern "C" SDL_Texture* SDL_CreateTexture(SDL_Renderer* renderer, Uint32 format, int access, int width,
                                          int height) {
  // RTLD_NEXT finds the next definition after this one, which is SDL's. A plain call by name would
  // come back here without end.
  static const auto create =
      reinterpret_cast<decltype(&SDL_CreateTexture)>(dlsym(RTLD_NEXT, "SDL_CreateTexture"));
  if (g_roomForTextures-- > 0) return create(renderer, format, access, width, height);
  SDL_SetError("Out of memory");
  return nullptr;
}

TEST_F(Drawn, ColoursAndAlphaGoDownTheTree) {
  auto& group = *stage
                     .Show(R"({ "components": { "Group": { "alpha": 0.5, "tint": "#ffff00" } }, "children": [
    { "name": "Veil", "components": { "Image": { "color": "#ff80ff" } } } ] })")
                     .GetComponent<Group>();
  // The tint leaves #ff8000 of the image's colour, and half the alpha over black makes #804000 of
  // that.
  EXPECT_THAT(Picture().At(100, 100), Looks("#804000"));
  EXPECT_THAT(Picture().At(40, 100), Looks("#000000"));

  // Being invisible does not keep an object from catching taps; only catchesTaps does.
  group.alpha = 0;
  EXPECT_EQ(Hit({100, 100}), "Veil");
  group.catchesTaps = false;
  EXPECT_EQ(Hit({100, 100}), "");
}

TEST_F(Drawn, TapsGoToWhatIsOnTop) {
  stage.Show(R"({ "children": [
    { "name": "Cell", "components": { "Image": { "color": "#ff0000" }, "Layer": { "layer": "UI", "order": 60 } } },
    { "name": "Tint", "components": { "Image": { "color": "#00ff00" }, "Layer": { "layer": "UI", "order": 5 } } },
    { "name": "Board", "components": { "Image": { "color": "#0000ff" } } } ] })");
  // Board comes last in the tree and would cover the others, but their layers lift them above it.
  // Each pass ends by switching off the layer of the object on top, which drops it back into the
  // order of the tree.
  for (const auto& [name, color] :
       {std::pair{"Cell", "#ff0000"}, {"Tint", "#00ff00"}, {"Board", "#0000ff"}}) {
    EXPECT_EQ(Hit({100, 100}), name);
    EXPECT_THAT(Picture().At(100, 100), Looks(color));
    if (auto* layer = stage.Find(name).GetComponent<Layer>()) layer->overrides = false;
  }
}

TEST_F(Drawn, ACanvasWithoutItsCameraShowsAndHearsNothing) {
  auto& canvas = *stage
                      .Show(R"({ "components": { "Canvas": {} }, "children": [
    { "name": "Game", "stretch": [0, 0, 0, 0], "components": { "Image": {} } } ] })")
                      .GetComponent<Canvas>();
  EXPECT_THAT(Picture().At(2, 198), Looks("#ffffff"));
  canvas.camera = false;
  EXPECT_THAT(Picture().At(2, 198), Looks("#000000"));
  EXPECT_EQ(Hit({100, 100}), "");
}

TEST_F(Drawn, MasksCutWhatIsBelowThem) {
  stage.Show(R"({ "size": [200, 160], "position": [0, -60], "components": { "Mask": {} }, "children": [
    { "position": [0, 60], "components": { "Mask": {}, "Image": { "sprite": "MaskRound", "catchesTaps": false } },
      "children": [ { "name": "Portrait", "size": [200, 200], "components": { "Image": { "color": "#ff0000" } } } ] } ] })");
  // The outer mask reaches up to 120 and the round one covers 50 to 150. The point (55, 55) lies
  // in the round one's square but outside its circle, and (100, 130) lies in the circle but above
  // the outer mask.
  const Picture picture;
  EXPECT_THAT(picture.At(100, 100), Looks("#ff0000"));
  EXPECT_THAT(picture.At(55, 55), Looks("#000000")) << "beside the round one";
  EXPECT_THAT(picture.At(100, 130), Looks("#000000")) << "above the outer one";
  EXPECT_EQ(Hit({100, 100}), "Portrait");
  EXPECT_EQ(Hit({100, 130}), "");
}

TEST_F(Drawn, MasksCutAlikeInAWindow) {
  Renderer::OpenWindow("Masks", {200, 200});
  stage.Show(
      R"({ "size": [80, 80], "position": [0, 50], "components": { "Mask": {}, "Image": { "sprite": "MaskRound" } },
    "children": [ { "components": { "Image": { "color": "#ff0000" } } } ] })");
  // The object stands above the middle on purpose: a mask turned upside down would end up around
  // (100, 50) and leave this point black.
  EXPECT_THAT(Picture().At(100, 150), Looks("#ff0000"));
}

TEST_F(Drawn, AMaskTakesTheShapeOfAnotherImage) {
  stage.Show(R"({ "name": "Button", "size": [200, 100],
    "components": { "Image": { "sprite": "MaskRounded", "color": "#0000ff" } }, "children": [
    { "name": "Shimmer", "stretch": [0, 0, 0, 0], "components": { "Mask": {}, "Image": {} },
      "children": [ { "size": [300, 300], "components": { "Image": { "color": "#ff0000" } } } ] } ] })");
  EXPECT_THAT(Picture().At(1, 51), Looks("#ff0000"));

  // The first picture was cut by a plain rectangle, so its corner was red. With the button's
  // sprite and kind the corner is cut away, while the point on the lower edge stays.
  auto &button = stage.Find<Image>("Button"), &shape = stage.Find<Image>("Shimmer");
  shape.SetSprite(button.GetSprite());
  shape.SetKind(button.GetKind());
  const Picture picture;
  EXPECT_THAT(picture.At(1, 51), Looks("#000000"));
  EXPECT_THAT(picture.At(60, 53), Looks("#ff0000"));
}

TEST_F(Drawn, AGradientReplacesTheColourAndMirrorsWithTheObject) {
  auto& object = stage.Show(
      R"({ "components": { "Image": { "color": "#00ff00", "gradient": ["#ff0000", "#0000ff"] } } })");
  EXPECT_THAT(Picture().At(50, 100), Looks("#ff0000"));
  EXPECT_THAT(Picture().At(100, 100), Looks("#800080"));
  // The mirrored object has the last colour of the gradient on its left.
  object.placement.SetScale({-1, 1});
  EXPECT_THAT(Picture().At(50, 100), Looks("#0000ff"));
}

TEST_F(Drawn, SlicedSpritesKeepTheirCornersAndTiledOnesRepeat) {
  stage.Resize({20, 20});
  stage.Show(R"({ "components": { "Image": { "color": "#ff0000" } }, "children": [
    { "size": [10, 10], "components": { "Image": { "color": "#00ff00" } } } ] })");
  // Makes a sprite of 20 by 20 from the screen: green from 5 to 15, with a red rim. The slices of
  // 7 pixels thus hold 5 red and 2 green ones.
  const auto sprite = SpriteOfScreen();
  sprite->slice = {7, 7, 7, 7};
  World::Clear();
  stage.Resize({200, 200});

  auto& image = SceneObject::Create("Frame").AddComponent<Image>();
  image.SetSprite(sprite);
  // The frame starts at 50. Sliced, the rim keeps its 5 pixels, so 57 is green already; merely
  // stretched to 100 the rim would be 25 wide and 57 still red.
  EXPECT_THAT(Picture().At(53, 100), Looks("#ff0000"));
  EXPECT_THAT(Picture().At(57, 100), Looks("#00ff00"));
  image.SetKind(Image::Kind::Tiled);
  // Tiles of 20 pixels repeat from 50 on: 90 is the start of the third one and red, 100 its middle
  // and green.
  EXPECT_THAT(Picture().At(90, 100), Looks("#ff0000"));
  EXPECT_THAT(Picture().At(100, 100), Looks("#00ff00"));
}

TEST_F(Drawn, ATranslucentLineIsEvenWhereItCrossesItself) {
  auto& line = *stage.Show(R"({ "components": { "Line": { "color": "#ffffff80", "width": 20 } } })")
                    .GetComponent<Line>();
  line.SetPoints({{-60, -60}, {60, 60}, {60, -60}, {-60, 60}});
  const Picture picture;
  // The points lie on a single stroke, on the crossing and around a corner. Where two layers of
  // half-transparent white were blended, the picture would show about #c0c0c0.
  for (const auto& [x, y] : {std::pair{70, 70}, {100, 100}, {157, 150}, {163, 165}})
    EXPECT_THAT(picture.At(x, y), Looks("#808080")) << x << ',' << y;

  line.SetSegments(50);
  // Two equal points make a line without length, which must give no vertices.
  line.SetPoints({{10, 10}, {10, 10}});
  EXPECT_TRUE(line.GetMesh().vertices.empty());
}

TEST_F(Drawn, ParticlesEndAndRepeatThemselvesFromASeed) {
  auto& particles = *stage
                         .Show(R"({ "components": { "Particles": {
    "duration": 0.5, "rate": 0, "bursts": [{ "time": 0.1, "count": 12 }], "lifetime": [0.5, 1] } } })")
                         .GetComponent<Particles>();
  const auto play = [&] {
    particles.Seed(7);
    particles.Restart();
    stage.Wait(0.3f);
    return particles.MeshBounds();
  };
  // After 0.3 seconds the burst from 0.1 has happened, and none of its 12 particles can have
  // ended, as the shortest lifetime is 0.5. The second run starts from the same seed and must fill
  // the same bounds.
  EXPECT_EQ(play(), play());
  EXPECT_EQ(particles.Count(), 12);
  stage.Wait(particles.TotalDuration());
  EXPECT_FALSE(particles.IsPlaying());
}

TEST_F(Drawn, AbsurdNumbersEnd) {
  stage.Show(R"({ "size": [1e9, 1e9], "components": {
    "Image": { "sprite": "StarGold", "kind": "Tiled" },
    "Particles": { "rate": 1e12, "duration": 1e-9, "loops": true, "startsFull": true, "lifetime": [1, 1e12] },
    "Line": { "points": [[0, 0], [1e12, 0], [0, 50]], "width": 1e-6, "segments": 2000000000, "body": "TrailWhite" } } })");
  // Nothing is expected here but that both calls return: the amounts of tiles, particles and
  // segments asked for are far too large to be made one by one.
  stage.Wait(0.1f);
  Picture();
}

TEST_F(Drawn, WithoutRoomForTexturesTheGameLivesOn) {
  stage.Show(R"({ "position": [0, 50], "components": { "Mask": {}, "Image": { "sprite": "MaskRound" } },
    "children": [ { "components": { "Image": { "color": "#ff0000" } } } ] })");
  stage.Show(R"({ "position": [0, -50], "components": { "Image": { "sprite": "MaskRound" } } })");
  ExpectError("Out of memory");
  for (int i = 0; i < 3; ++i) {
    // The picture takes the only texture, so both the mask and the sprite fail in every round.
    g_roomForTextures = 1;  // for the picture that this test takes
    const Picture picture;
    EXPECT_THAT(picture.At(55, 105), Looks("#ff0000")) << "what can't be masked is shown whole";
    EXPECT_THAT(picture.At(100, 50), Looks("#000000"));
  }
  // Three rounds failed, but the error must be logged once and not on every frame.
  EXPECT_EQ(CountLogged("Out of memory"), 1);

  // A failure must not be remembered: as soon as there is room, the mask cuts and the sprite shows
  // again.
  g_roomForTextures = INT_MAX;
  const Picture picture;
  EXPECT_THAT(picture.At(55, 105), Looks("#000000"));
  EXPECT_THAT(picture.At(100, 50), Looks("#ffffff"));
}

TEST_F(Drawn, APictureDoesNotKeepTheProcessFromEndingWhenItIsTold) {
  Picture();
  // SDL can install a handler of its own for SIGTERM, which turns the signal into a quit event.
  // The call returns the handler that was in place, which has to be the default one.
  EXPECT_EQ(std::signal(SIGTERM, SIG_DFL), SIG_DFL);
}

TEST_F(Drawn, APictureComesBackFromItsFile) {
  const TempFolder folder;
  stage.Show(R"({ "components": { "Image": { "color": "#35b5a6" } } })");
  stage.Shot(folder.path + "/shot.png");
  std::string bytes = Files::Read(folder.path + "/shot.png").value();
  EXPECT_EQ(Sprite::FromPicture(bytes, "shot")->size, (Vector2{200, 200}));

  ExpectError("too large");
  // A PNG file holds its width in bytes 16 to 19, highest byte first, so this adds 65,536 to the
  // 200. The checksum of the header no longer fits either, yet the size must be what is reported.
  bytes[17] = 1;  // 65,736 pixels wide
  EXPECT_FALSE(Sprite::FromPicture(bytes, "shot"));
}

TEST_F(Drawn, AMissingSpriteIsReportedAndShowsAsThePlaceholder) {
  ExpectError("NoSuchSprite");
  auto& object = stage.Show(R"({ "components": { "Image": { "sprite": "NoSuchSprite" } } })");
  EXPECT_EQ(object.GetComponent<Image>()->GetSprite()->name, "MissingSprite");
  EXPECT_EQ(CountLogged("error: "), 1);
}

TEST(Batches, APieceJoinsAnEarlierBatchUnlessItCoversWhatCameBetween) {
  const auto cells = std::make_shared<Texture>(1, 1), letters = std::make_shared<Texture>(1, 1);
  const auto batches = std::make_unique<Batches>();
  batches->SetScreenSize({1000, 1000});
  // Each cell lies beside the earlier letters without touching them, so it can join the first
  // batch although letters were added since. All 20 pieces fit into two batches.
  for (float x = 0; x < 1000; x += 100) {
    batches->For(cells, {x, 0, 100, 100});
    batches->For(letters, {x + 30, 30, 40, 40});
  }
  EXPECT_EQ(batches->GetAll().size(), 2);
  // This piece overlaps the first letter, which covers 30 to 70. In the first batch it would be
  // drawn below that letter, so it needs a third one.
  EXPECT_EQ(&batches->For(cells, {60, 60, 20, 20}), &batches->GetAll().data()[2]);
}
