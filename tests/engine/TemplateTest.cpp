/*
 * Reads templates written as JSON and checks what comes of them, for sound text as well as for
 * text that is wrong, refers to itself or asks for far too much. Templates::Read takes the text
 * itself, while Provide puts it under a file name where Template<>(name) finds it, and Show places
 * an object in the scene. Tests of faulty text announce the error with ExpectError first, then
 * look at the logged lines or at what still loads.
 */
#include <fmt/core.h>

#include <algorithm>

#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/scene/Template.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using testing::ElementsAre;

TEST(Template, SaysWhereANameLeadsNowhere) {
  const std::pair<std::string, std::string> cases[] = {
      {R"("Buton": {})", "Buton: there is no such component"},
      {R"("Button": "OnPlay")", "Button: expected an object"},
      {R"("Button": [[1]])", "Button: expected an object"},
      {R"("Button": { "onClik": "OnPlay" })", "Button.onClik: Button has no such member"},
      {R"("Button": { "onClick": "OnPlay" })",
       "Button.onClick: no component here or above has a method OnPlay"},
      {R"("Button": { "image": "Face" })", R"(Button.image: there is no part "Face")"},
      {R"("Image": { "sprite": "Fase" })", R"(Image.sprite: There is no Sprite "Fase")"},
      {R"("DropDown": { "optionTemplate": "Optoin" })",
       R"(DropDown.optionTemplate: there is no template "Optoin")"}};
  // One call serves the whole table, as each message names Menu.json. ForgetLogged then leaves
  // each case with just its own line to compare.
  ExpectError("Menu.json");
  for (const auto& [component, error] : cases) {
    ForgetLogged();
    Templates::Read(R"({ "children": [{ "components": { )" + component + " } }] }", "Menu.json");
    EXPECT_THAT(LoggedLines(), ElementsAre("error: Menu.json: .children[0].components." + error));
  }
}

TEST(Template, MayNameItselfInAMember) {
  Stage stage;
  stage.Provide("data/templates/Nest.json",
                R"({ "components": { "DropDown": { "optionTemplate": "Nest" } } })");
  // The template names itself in a member and not as a child, so reading it must not start reading
  // it again without end.
  EXPECT_TRUE(Template<>("Nest"));
}

namespace {

struct Bell : Component {
  int pitch = 0;
  std::string heard;
  virtual void Ring() { heard = "bell"; }
  BOOST_DESCRIBE_CLASS(Bell, (Component), (pitch, Ring), (), ())
};
// Only Bell describes Ring. As it is virtual, a button linked to it by name still reaches this
// override.
struct ChurchBell : Bell {
  int weight = 0;
  void Ring() override { heard = "church bell"; }
  BOOST_DESCRIBE_CLASS(ChurchBell, (Bell), (weight), (), ())
};
struct BellTower : Component {
  Ref<Bell> bell;
  BOOST_DESCRIBE_CLASS(BellTower, (Component), (bell), (), ())
};

}  // namespace

REGISTER_TYPE(Bell)
REGISTER_TYPE(ChurchBell)
REGISTER_TYPE(BellTower)

TEST(Template, ASubclassTakesThePlaceOfAPlacedComponent) {
  Stage stage;
  stage.Provide("data/templates/Tower.json", R"({
    "components": { "BellTower": { "bell": "Bell" } },
    "children": [ { "name": "Bell", "components": { "Bell": { "pitch": 440 } },
                    "children": [ { "name": "Rope", "components": { "Button": { "onClick": "Ring" } } } ] } ] })");
  // The child is matched by its name to the one in the template. ChurchBell replaces the Bell
  // there and keeps the pitch of 440, which is not repeated here, and the links from the tower and
  // the rope lead to the new component.
  SceneObject& church = stage.Show(R"({ "template": "Tower",
    "children": [ { "name": "Bell", "components": { "ChurchBell": { "weight": 3 } } } ] })");

  auto& bell = stage.Find<ChurchBell>("Bell");
  EXPECT_EQ(bell.Owner().Components().size(), 1u);
  EXPECT_EQ(bell.pitch, 440);
  EXPECT_EQ(bell.weight, 3);
  EXPECT_EQ(church.GetComponent<BellTower>()->bell.get(), &bell);
  stage.Find<Button>("Rope").Click();
  EXPECT_EQ(bell.heard, "church bell");
  // The replacement belongs to the placed object alone, so the template itself must not have got a
  // ChurchBell.
  EXPECT_FALSE(Template<>("Tower")->GetComponentInChildren<ChurchBell>(/*includeInactive=*/true));
}

TEST(Template, AMalformedOneIsReportedOnce) {
  Stage stage;
  stage.Provide("data/templates/Torn.json", R"({ "name": )");
  // The text breaks off after 10 characters, hence column 11. The second lookup below fails as
  // well but must not log the error again.
  ExpectError("data/templates/Torn.json: line 1, column 11");
  EXPECT_FALSE(Template<>("Torn"));
  EXPECT_FALSE(Template<>("Torn"));
  EXPECT_EQ(CountLogged("error: "), 1);
}

TEST(Template, EndlessNestingEnds) {
  std::string opening, closing;
  for (int level = 0; level < 20000; ++level) opening += R"({ "children": [)", closing += "] }";
  ExpectError("nested too deeply");
  EXPECT_TRUE(Templates::Read(opening + closing, "test"));
  EXPECT_EQ(CountLogged("error: "), 1);
}

TEST(Template, PlacingEachOtherManyTimesEnds) {
  Stage stage;
  std::string tenTimes;
  for (int i = 0; i < 10; ++i) tenTimes += R"({ "template": "Ring%" },)";
  for (int ring = 0; ring < 9; ++ring) {
    // Each ring places ten of the next, so Ring0 would unfold into ten to the ninth power of
    // Ring9. The limit on parts has to end this, and a template still comes back.
    std::string children = tenTimes;
    std::ranges::replace(children, '%', char('1' + ring));
    stage.Provide(fmt::format("data/templates/Ring{}.json", ring), "{ \"children\": [" + children + "] }");
  }
  stage.Provide("data/templates/Ring9.json", "{}");
  ExpectError("too many parts");
  EXPECT_TRUE(Template<>("Ring0"));
}

TEST(Template, AbsurdNumbersEnd) {
  Stage stage;
  // Nothing is compared: the test passes when each step returns. 1e300 does not fit a float, and
  // 2147483647 is the largest 32-bit int, so adding one to it would overflow.
  for (const std::string component :
       {R"("Label": { "text": "Stone", "autoSize": true, "fontSize": 1e11 })",
        R"("Label": { "text": "Stone", "autoSize": true, "fontSize": 1e300 })",
        R"("Particles": { "rate": 1e300 })",
        R"("Label": { "text": "Stone", "autoSize": true, "minFontSize": -1e11, "letterSpacing": 1e30 })",
        R"("Label": { "text": "Sphinx of black quartz, judge my vow", "outlineWidth": 1e11 })",
        R"("GridGroup": { "columns": 2147483647 })", R"("GridGroup": { "rows": 2147483647 })",
        R"("GridGroup": { "cellSize": [1e-30, 1] })"}) {
    SceneObject& shown = stage.Show(R"({ "children": [{}, {}], "components": { )" + component + " } }");
    stage.Wait(0.05f);
    if (auto* label = shown.GetComponent<Label>()) label->GetMesh();
  }
}

TEST(Template, AFontWithAMissingFallbackStillShowsText) {
  Stage stage;
  // The font's own file and its first fallback are missing, so the width measured below has to
  // come from the last fallback.
  stage.Provide("data/fonts/Fancy.json",
                R"({ "file": "/nowhere.ttf", "fallbacks": ["Gone", "Quicksand Bold"] })");
  ExpectError(R"(data/fonts/Fancy.json: There is no Font "Gone")");
  ExpectError("/nowhere.ttf is missing");
  auto& shown = stage.Show(R"({ "components": { "Label": { "text": "Stone", "font": "Fancy" } } })");
  EXPECT_GT(shown.GetComponent<Label>()->PreferredSize().x, 0);
}
