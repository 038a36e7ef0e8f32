/*
 * Checks the game's resources and its kit of interface pieces by loading, drawing and measuring
 * them. NamesBelow lists the files in a resource folder, so a new template or sprite there is
 * covered without a change here. The kit tests copy pieces on to a stage, put them into states or
 * sizes that strain them, and compare positions, widths or the pixels of a Picture taken at that
 * moment.
 */
#include <filesystem>

#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "stage/Expect.h"
#include "stage/Picture.h"
#include "stage/Stage.h"

namespace {

// Gives bare file names, so kit/Tab.json becomes Tab. An empty result fails the calling test,
// which would otherwise loop over nothing and pass.
std::vector<std::string> NamesBelow(const std::string& folder, std::string_view extension) {
  std::vector<std::string> names;
  for (const auto& file :
       std::filesystem::recursive_directory_iterator(Assets::ResourceFolder() + '/' + folder))
    if (file.path().extension() == extension) names.push_back(file.path().stem());
  EXPECT_FALSE(names.empty()) << folder;
  return names;
}

}  // namespace

TEST(Resources, EveryTemplateLoads) {
  Stage stage;
  for (const std::string& name : NamesBelow("data/templates", ".json"))
    EXPECT_TRUE(Templates::Find(name)) << name;
}

TEST(Resources, EverySpriteLoadsAndItsBordersLeaveRoomToStretch) {
  for (const std::string& name : NamesBelow("art", ".png")) {
    const auto sprite = Sprite::Load(name);
    EXPECT_GT(std::min(sprite->BodySize().x, sprite->BodySize().y), 0) << name;
    // The borders must leave something between them: 20 and 20 fail on a sprite 40 wide.
    EXPECT_LT(sprite->slice.left + sprite->slice.right, sprite->size.x) << name;
    EXPECT_LT(sprite->slice.bottom + sprite->slice.top, sprite->size.y) << name;
  }
}

TEST(Kit, EveryPieceStandsByItself) {
  Stage stage({.screenSize = {270, 480}});
  for (const std::string& name : NamesBelow("data/templates/kit", ".json")) Template<>(name).Copy();
  stage.Wait(0.5f);
  Picture();
  EXPECT_EQ(CountLogged("warning: "), 0);
}

TEST(Kit, ButtonsSinkWhenPressedAndGoGreyWhenDisabled) {
  const std::pair<const char*, const char*> faces[] = {{"CoralButton", "#f87855"},
                                                       {"TealButton", "#29a195"},
                                                       {"GoldButton", "#fbc551"},
                                                       {"PaperButton", "#faeed8"}};
  Stage stage({.screenSize = {800, 200}});
  for (const auto& [colour, face] : faces)
    for (const std::string& name : {std::string(colour), "Small" + std::string(colour)}) {
      SCOPED_TRACE(name);
      Button& button = Template<Button>(name).Copy();
      // Two pixels below the button's upper edge, with y counting upwards: for a button 100 high
      // it is 148, the edge being at 150. The button covers this point at rest and uncovers it
      // when it sinks.
      const int top = 100 + int(button.Place().Size().y / 2) - 2;
      const Placement& text = stage.Find("Text").placement;
      const float restingHeight = text.Position().y;
      EXPECT_THAT(Picture().At(400, 100), Looks(face));
      EXPECT_THAT(Picture().At(400, top), testing::Not(Looks("black")));

      stage.Press(button);
      EXPECT_THAT(Picture().At(400, top), Looks("black"));
      EXPECT_LT(text.Position().y, restingHeight);

      stage.Release();
      button.SetInteractable(false);
      EXPECT_THAT(Picture().At(400, 100), Looks("#b0bcd0"));
      EXPECT_EQ(text.Position().y, restingHeight);
      // Goes at once, or the next round's search for "Text" could find this button's label.
      button.Owner().DestroyNow();
    }
}

TEST(Kit, LongWordsShrinkToFit) {
  const std::pair<const char*, const char*> texts[] = {{"TealButton", "Face/Text"},
                                                       {"SmallGoldButton", "Face/Text"},
                                                       {"GrandButton", "Face/Text"},
                                                       {"SideButton", "Text"},
                                                       {"Window", "Ribbon/Title"},
                                                       {"ListCell", "Row/Texts/Title"},
                                                       {"Tab", "Text"},
                                                       {"NavigationTab", "Text"}};
  Stage stage;
  for (const auto& [name, path] : texts) {
    SceneObject& piece = Template<>(name).Copy();
    Label& label = *piece.Find(path)->GetComponent<Label>();
    label.SetText("Benachrichtigungen");
    EXPECT_LE(label.WidthOf(label.GetText().size()), label.Place().Size().x + 1) << name;
    // Keeps the label's box near the piece's own width; a box that simply grew with the text would
    // pass the check above.
    EXPECT_LE(label.Place().Size().x, piece.placement.Size().x + 80)
        << name;  // a side button's text juts out
  }
}

TEST(Kit, BackdropsFillEveryShapeOfScreen) {
  Stage stage;
  for (const std::string name : {"ValleyBackdrop", "DuskBackdrop", "CoastBackdrop"}) {
    // The canvas is painted magenta behind the backdrop, so a magenta pixel in the picture is a
    // gap.
    SceneObject& canvas =
        stage.Show(R"({ "components": { "Canvas": {}, "Image": { "color": "#ff00ff" } } })");
    Template<>(name).Copy(&canvas);
    for (const auto& [width, height] : {std::pair{90, 160}, {90, 195}, {60, 240}, {120, 160}, {240, 100}}) {
      stage.Resize({float(width), float(height)});
      stage.Wait(0.05f);
      const Picture picture;
      int bare = 0;
      for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) bare += testing::Value(picture.At(x, y), Looks("#ff00ff"));
      EXPECT_EQ(bare, 0) << name << " at " << width << " x " << height;
    }
    // A backdrop left standing could hide the gaps of the next one.
    canvas.DestroyNow();
  }
}
