/*
 * Checks how TemplateManager turns a key into a template name, a name into a template, and a world
 * and scene number into the nearest template that exists. Names are handled leniently: an unknown
 * key serves as its own name, and a template that was not listed is looked for on disk. Many tests
 * compare the whole log, so an extra warning fails them just as a missing one does.
 */
#include "content/Content.h"
#include "content/assets/AssetManager.h"
#include "content/assets/TemplateManager.h"
#include "crossword/level/ProgressionManager.h"
#include "stage/Expect.h"
#include "stage/Services.h"

// File name and inner name are the same here, so the template is found whichever of the two is
// used.
static void ProvideTemplate(Stage& stage, const std::string& name) {
  stage.Provide("data/templates/" + name + ".json", R"({ "name": ")" + name + R"(" })");
}

TEST(TemplateManager, AnUnknownKeyIsTakenForANameAfterOneWarning) {
  Stage stage;
  auto& templates = Initialized<TemplateManager>(stage);
  templates.LoadCSV(Table("Hint_PFX,Sparks\nHint_PFX,Smoke\nalone"));
  // A table whose rows have three cells is dropped without a message, and Hint_PFX keeps its
  // value.
  templates.LoadCSV(Table("Hint_PFX,three,cells"));

  EXPECT_EQ(templates.GetPrefixedTemplateName("Hint_", "PFX"), "Sparks");
  EXPECT_EQ(templates.GetTemplateName("Bomb"), "Bomb");
  // The first call stored Bomb as its own entry, so the second finds it and adds no warning.
  EXPECT_EQ(templates.GetTemplateName("Bomb"), "Bomb");
  EXPECT_EQ(templates.GetTemplateName("Quiet", true), "Quiet");
  // The quiet flag covers unknown keys only; a key that is not set is reported regardless.
  EXPECT_EQ(templates.GetTemplateName("", true), "");
  EXPECT_THAT(LoggedLines(),
              testing::ElementsAre("warning: Duplicate key in template file: Hint_PFX - ignoring",
                                   "warning: reading template config, incorrect row size: 1",
                                   "warning: Template name key not found Bomb; setting name entry to Bomb",
                                   "warning: Template name key not found; key is not set"));
}

TEST(TemplateManager, FindsTemplatesByName) {
  Stage stage;
  ProvideTemplate(stage, "RarityBackground_Epic");
  stage.Provide("data/templates/Old.json", R"({ "name": "Card", "size": [1, 1] })");
  stage.Provide("data/templates/New.json", R"({ "name": "Card", "size": [2, 2] })");
  // Both files call themselves Card inside. Templates are registered by that inner name in the
  // order listed, so Old wins and New is reported.
  auto& templates =
      Initialized<TemplateManager>(stage, R"({ "templates": ["Old", "New"], "yieldPeriod": 0 })");

  EXPECT_EQ(templates.GetTemplate("Card"), Templates::Find("Old"));
  // This template is not in the configured list, yet the log below holds no warning for it.
  EXPECT_EQ(templates.GetRarityBackgroundTemplate("Epic")->name, "RarityBackground_Epic");
  EXPECT_EQ(templates.GetTemplate("Nothing", true), nullptr);
  EXPECT_EQ(templates.GetTemplate("", true), nullptr);
  EXPECT_EQ(templates.GetTemplate("Nothing"), nullptr);
  EXPECT_THAT(LoggedLines(), testing::ElementsAre("warning: Duplicate template Card",
                                                  "warning: Template not found; pulling from disk: Nothing"));

  SceneObject& parent = SceneObject::Create("Hand");
  EXPECT_EQ(templates.AddChildTemplate(&parent, "Card")->Parent(), &parent);
  EXPECT_EQ(templates.AddChildTemplate(&parent, "Nothing"), nullptr);
}

TEST(TemplateManager, APackReplacesATemplateAndTheKeys) {
  Stage stage;
  ProvideTemplate(stage, "Card");
  auto& templates = Initialized<TemplateManager>(stage);
  // The built-in Card is fetched first, so the pack has to replace a template that has already
  // been served.
  EXPECT_EQ(templates.GetTemplate("Card")->ChildCount(), 0);

  LoadPack("cards", {{"templates/Card.json", R"({ "children": [ { "name": "Glow" } ] })"},
                     {"texts/Templates.csv", "Prize,Card"}});
  AssetManager::instance().UpdateAssets();
  // Both halves of the pack are needed: its table leads from Prize to Card, and its Card is the
  // one with a Glow child.
  EXPECT_TRUE(templates.GetTemplate(templates.GetTemplateName("Prize"))->Find("Glow"));
}

TEST(TemplateManager, AMissingSceneFallsBackToTheLastOneBeforeIt) {
  Stage stage;
  // World and scene are written as two hexadecimal digits each: scene 10 is 0A, and world 16 with
  // scene 255 is World10_SceneFF.
  for (const char* name : {"World01_Scene0C", "World03_Scene0A", "World10_SceneFF"})
    ProvideTemplate(stage, name);
  // Only the first world has scenes, twelve of them, which decides where a step back from a later
  // world lands.
  stage.Provide("data/config/ProgressionConfig.json",
                R"({ "worlds": [{ "scenes": [{}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {}] }, {}, {}] })");
  auto& progression = ProgressionManager::instance();
  PlayThrough(stage, progression, progression.PreInitialize());
  auto& templates = Initialized<TemplateManager>(stage);

  // World 1, scene 6 misses 06 and 05 and finds 04, which makes two misses. World 4, scene 1
  // misses once, passes over worlds 3 and 2, which have no scenes, and lands on scene 12 of world
  // 1, written 0C. World 0 gives nothing and reports nothing.
  const struct {
    int world, scene;
    std::string found;
    int misses;
  } cases[] = {
      {3, 10, "World03_Scene0A", 0},
      {16, 255, "World10_SceneFF", 0},
      {1, 6, "World01_Scene04", 2},
      {4, 1, "World01_Scene0C", 1},
      {0, 5, "none", 0},
  };
  for (const auto& [world, scene, found, misses] : cases) {
    ForgetLogged();
    const auto object = templates.GetSceneTemplate(world, scene);
    EXPECT_EQ(object ? object->name : "none", found);
    EXPECT_EQ(CountLogged("Unable to find scene template for world "), misses) << world << ' ' << scene;
  }
}

TEST(TemplateManager, WithoutItsTableItStaysUninitialized) {
  Stage stage;
  ExpectError("templates CSV is empty.");
  auto& templates = TemplateManager::instance();
  const RoutineHandle step = templates.StartRoutine(templates.Initialize());
  // No time has passed since the start, so the routine must end in its first step rather than hold
  // up whatever waits for it.
  EXPECT_TRUE(step.GetRun()->finished) << "start-up goes on";
  EXPECT_FALSE(templates.initialized);
}
