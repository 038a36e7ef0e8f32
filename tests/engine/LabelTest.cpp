/*
 * Checks where a label puts its letters, how sharp they are, how they are coloured and how large
 * the text gets. Each test builds a label from JSON members on a screen of known size and reads
 * its mesh, in which a letter has four vertices in a row. Tests of motion take a new look after
 * each change, and every look advances the world by one frame. Sizes are asked directly, without a
 * frame in between.
 */
#include "engine/drawing/Texture.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

namespace {

/// A label in the middle of a screen of 1000 × 1000 pixels.
Label& Show(const std::string& members, Vector2 size = {400, 100}) {
  // The members are pasted into the JSON as they are, so they need their own quotes and commas.
  World::SetScreenSize({1000, 1000});
  const auto original = Templates::Read(R"({ "components": { "Label": {)" + members + "} } }", "test");
  original->placement.SetSizeDelta(size);
  return *SceneObject::Copy(*original).GetComponent<Label>();
}

/// How the letters lie on the screen's pixels, after one more frame.
struct Look {
  // The frame comes first, so the label can react to what the test has just changed. Vertices 0
  // and 2 are opposite corners of the first letter; a label without letters makes `at` throw.
  explicit Look(Label& label) {
    World::Step(0.02);
    const Mesh& mesh = label.GetMesh();
    const Vertex &low = mesh.vertices.at(0), &high = mesh.vertices.at(2);
    const Vector2 corner = label.Place().ToWorld(low.position);
    place = low.position;
    texels = (high.uv.x - low.uv.x) * float(mesh.Parts().at(0).texture->Width());
    // Texels divided by the width on the screen: a letter of 30 texels shown 30 pixels wide gives
    // 1, and 0.5 when it is stretched to 60.
    sharpness = texels / (label.Place().ToWorld(high.position).x - corner.x);
    isOnPixels = std::abs(corner.x - std::round(corner.x)) < 0.01f &&
                 std::abs(corner.y - std::round(corner.y)) < 0.01f;
  }
  Vector2 place;    // of the first letter, in the label
  float texels;     // its width
  float sharpness;  // texels a pixel
  bool isOnPixels;
};

}  // namespace

TEST(Label, CentersCapitalLetters) {
  for (const char* letter : {"H", "T", "E"}) {
    Label& label = Show(std::string(R"("text": ")") + letter + R"(", "fontSize": 104)", {160, 160});
    const Rect bounds = label.GetMesh().Bounds();
    EXPECT_NEAR(bounds.Center().x, 0, 3) << letter;  // letters have no equal gaps at both sides
    EXPECT_NEAR(bounds.Center().y, 0, 1) << letter;
    EXPECT_NEAR(bounds.height, 0.7f * 104, 4) << letter;
  }
}

TEST(Label, BeginsToGrowFromNothing) {
  Label& label = Show(R"("text": "3")");
  label.Place().SetScale({0, 0});
  // At scale 0 a letter covers no pixels, so a size derived from the scale could become zero or
  // infinite. The mesh must still have a real width from which it can grow.
  EXPECT_TRUE(std::isfinite(label.GetMesh().Bounds().width));
  EXPECT_GT(label.GetMesh().Bounds().width, 0);
}

TEST(Label, AlignsItsLines) {
  const struct {
    std::string members;
    Vector2 side;  // of the rectangle's middle
  } cases[] = {{R"("align": "Left", "verticalAlign": "Top")", {-1, 1}},
               {R"("align": "Right", "verticalAlign": "Bottom")", {1, -1}}};
  for (const auto& [members, side] : cases) {
    Label& label = Show(members + R"(, "text": "one\ntwo and three", "fontSize": 20)");
    const Rect bounds = label.GetMesh().Bounds();
    // The rectangle is 400 × 100 around 0, so its edges lie at 200 and 50 on either side. Left and
    // top, for example, expect -200 and 50.
    EXPECT_NEAR(side.x < 0 ? bounds.XMin() : bounds.XMax(), side.x * 200, 4);
    EXPECT_NEAR(side.y < 0 ? bounds.YMin() : bounds.YMax(), side.y * 50, 10);
  }
}

TEST(Label, LettersAreSharpAtRestAndCalmInMotion) {
  Label& label = Show(R"("text": "Play", "fontSize": 60)");
  Placement& place = label.Place();
  const Look start(label);
  EXPECT_TRUE(start.isOnPixels);
  EXPECT_NEAR(start.sharpness, 1, 0.001f);

  for (int i = 1; i <= 5; ++i) {  // letters keep their places in the text while it moves and grows a little
    place.SetAnchoredPosition({i * 3.3f, i * 0.3f});
    place.SetScale(1 + i * 0.02f);
    const Look moving(label);
    // Exact equality is meant: neither the layout nor the pictures of the letters may change from
    // frame to frame, or the text would tremble.
    EXPECT_EQ(moving.place, start.place);
    EXPECT_EQ(moving.texels, start.texels);
  }
  // Nothing has changed since the last look, so this frame counts as rest and the letters go back
  // to whole pixels.
  const Look rest(label);
  EXPECT_TRUE(rest.isOnPixels);
  EXPECT_NEAR(rest.sharpness, 1, 0.001f);

  // The scale grows by a tenth each time, up to about 4.6. With the pictures made for scale 1,
  // sharpness would end near 0.22, so new ones have to be made on the way.
  for (float scale = 1.1f; scale < 5; scale *= 1.1f) {
    place.SetScale(scale);
    EXPECT_GT(Look(label).sharpness, 0.8f);
  }
}

TEST(Label, KeepsItsPicturesWhileItOpens) {
  Label& label = Show(R"("text": "Play", "fontSize": 60)");
  label.Place().SetScale(0.01f);
  const float texels = Look(label).texels;
  for (float scale = 0.1f; scale <= 1; scale += 0.15f) {
    label.Place().SetScale(scale);
    EXPECT_EQ(Look(label).texels, texels);
  }
}

TEST(Label, ColorsItsLetters) {
  Label& label = Show(R"("text": "a<color=#00ff00>b</color>", "color": "#ff000080")");
  const auto color = [&](size_t letter) { return label.GetMesh().vertices.at(letter * 4).color; };
  EXPECT_EQ(color(0), Color32(255, 0, 0));
  EXPECT_EQ(color(1), Color32(0, 255, 0));
  // The text's opacity of 0x80 = 128 is in the colour of the whole mesh, while the vertices stay
  // opaque.
  EXPECT_EQ(Color32(label.MeshColor()), Color32(255, 255, 255, 128));

  label.SetColor({0, 0, 1, 1});
  EXPECT_EQ(color(0), Color32(0, 0, 255));
  // A letter coloured by markup does not follow the label's colour.
  EXPECT_EQ(color(1), Color32(0, 255, 0));

  label.SetColor({});
  label.SetText("mmmmmmmmmm");
  label.SetCornerColors({1, 0, 0, 1}, {1, 0, 0, 1}, {0, 0, 1, 1}, {0, 0, 1, 1});
  EXPECT_GT(color(0).r, 240);
  // The first vertex of letter 5 is at 5/10 of the width, halfway from red to blue, hence about
  // 127. That of letter 9 is at 9/10, where blue is about 230.
  EXPECT_NEAR(color(5).r, 127, 10);
  EXPECT_GT(color(9).b, 200);
}

TEST(Label, ShrinksUntilTheTextFits) {
  const struct {
    const char *text, *members;
    // The bounds of the size that is chosen. The last case shows that the minimum wins over
    // fitting: the same word needs 18 to 25 without it.
    float smallest, largest;
  } cases[] = {{"Play", "", 52, 52},
               {"Einstellungen zurücksetzen", "", 42, 51},  // two lines
               {"Einstellungen zurücksetzen", R"(, "wraps": false)", 25, 33},
               {"Donaudampfschifffahrtsgesellschaft", "", 18, 25},  // words are not cut
               {"Donaudampfschifffahrtsgesellschaft", R"(, "minFontSize": 30)", 30, 30}};
  for (const auto& [text, members, smallest, largest] : cases) {
    Label& label =
        Show(std::string(R"("text": ")") + text + R"(", "fontSize": 52, "autoSize": true)" + members);
    EXPECT_GE(label.FontSize(), smallest) << text << members;
    EXPECT_LE(label.FontSize(), largest) << text << members;
  }
}

TEST(Label, TellsLayoutsWhatItNeeds) {
  Label& label = Show(R"("text": "one two three four", "fontSize": 40)");
  const Vector2 line = label.PreferredSize();
  EXPECT_NEAR(line.y, 50, 1);
  // At 0.6 of its width the text breaks into two lines, so the height goes from 50 to 100. Asking
  // with a width must not alter the next answer without one.
  EXPECT_LE(label.PreferredSize(line.x * 0.6f).x, line.x * 0.6f);
  EXPECT_NEAR(label.PreferredSize(line.x * 0.6f).y, 100, 1);
  EXPECT_EQ(label.PreferredSize(), line);

  // From here the label's rectangle follows its text, and the new size can be read at once,
  // without a frame.
  label.Owner().AddComponent<SizeFitter>().SetFit(SizeFitter::Fit::Preferred, SizeFitter::Fit::Preferred);
  EXPECT_EQ(label.Place().Size(), line);
  label.SetText("one");
  EXPECT_LT(label.Place().Size().x, line.x / 3);
  label.SetText("");
  EXPECT_EQ(label.Place().Size(), Vector2());
  EXPECT_TRUE(label.GetMesh().vertices.empty());
}

TEST(Label, PlacesACaret) {
  Label& label = Show(R"("text": "fi 2 ", "fontSize": 40, "wraps": false, "markup": false, "align": "Left")");
  // Below zero, so that a width of 0 before the first character passes. Each step must then be
  // wider, which also holds for the blank at the end and for both letters of "fi".
  float last = -1;
  for (size_t i = 0; i <= 5; ++i) {
    EXPECT_GT(label.WidthOf(i), last) << i;
    last = label.WidthOf(i);
  }
  EXPECT_EQ(label.WidthOf(std::string::npos), last);
}

TEST(Label, FollowsTheFallbackFonts) {
  TempFolder folder;
  folder.Write("data/fonts/Plain.json",
               R"({ "file": "/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf" })");
  Assets::AddFolder(folder.path);
  Label& label = Show(R"("font": "Plain", "text": "단어 단어", "fontSize": 40)");
  const float boxes = label.PreferredSize().x;
  // Two words of two characters give four boxes; the blank between them adds no vertices.
  EXPECT_EQ(label.GetMesh().vertices.size(), 4u * 4);
  EXPECT_EQ(CountLogged("No font has the character \"단\""), 1);

  // The label has already been measured with boxes, so it has to notice by itself that the
  // fallback fonts have changed.
  Fonts::AddFallback(Font::Load("Fonts & Materials/Korean SDF"));
  const float letters = label.PreferredSize().x;
  EXPECT_NE(letters, boxes);
  Fonts::ClearFallbacks();
  EXPECT_EQ(label.PreferredSize().x, boxes);
  EXPECT_EQ(CountLogged("No font has"), 2);  // for both characters, however often they are shown
  // Folders are shared by the whole process, so the temporary one is taken out before it is
  // deleted.
  Assets::RemoveFolder(folder.path);
}
