#include "engine/drawing/Graphic.h"
#include "engine/scene/Template.h"
#include "engine/text/Label.h"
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
  EXPECT_TRUE(Template<>("Nest"));
}

TEST(Template, AMalformedOneIsReportedOnce) {
  Stage stage;
  stage.Provide("data/templates/Torn.json", R"({ "name": )");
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

TEST(Template, AbsurdNumbersEnd) {
  Stage stage;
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
  stage.Provide("data/fonts/Fancy.json",
                R"({ "file": "/nowhere.ttf", "fallbacks": ["Gone", "Quicksand Bold"] })");
  ExpectError(R"(data/fonts/Fancy.json: There is no Font "Gone")");
  ExpectError("/nowhere.ttf is missing");
  auto& shown = stage.Show(R"({ "components": { "Label": { "text": "Stone", "font": "Fancy" } } })");
  EXPECT_GT(shown.GetComponent<Label>()->PreferredSize().x, 0);
}
