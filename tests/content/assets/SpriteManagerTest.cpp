/*
 * Checks the two steps by which SpriteManager gets from a key to a picture: the table turns a key
 * into a sprite name, following [[key]] references, and the name is then looked up among pack and
 * built-in sprites. The steps fail differently: an unknown key gives no sprite, while an unknown
 * name gives missingSprite. Tests load small tables over the one that initialization read, and
 * compare the log as well as the result.
 */
#include "content/Content.h"
#include "content/assets/AssetManager.h"
#include "content/assets/SpriteManager.h"
#include "content/texts/ByteReader.h"
#include "economy/Economy.h"
#include "engine/scene/Template.h"
#include "stage/Expect.h"

TEST(SpriteManager, FollowsReferencesBetweenKeys) {
  Stage stage;
  auto& sprites = Initialized<SpriteManager>(stage);
  // The table has no row for plain ResourceIcon_Token, so Prize reaches Icon_Snow only through the
  // theme, which leads to ResourceIcon_Token_Winter.
  ThemeResource(stage, "Token", "Winter");
  sprites.LoadCSV(Table(R"(Gem,Icon_Gem
Alias,[[Gem]]
Twice,[[Alias]]
Around,Big[[Gem]]s
Half,[[Gem
Backwards,]]Gem[[
ResourceIcon_Token_Winter,Icon_Snow
Prize,[[ResourceIcon_Token]]
Lost,[[Nowhere]]
Blank,""
Self,[[Self]]
ResourceIcon_Loop,[[ResourceIcon_Loop]])"));

  // Text around a reference is dropped, so Big[[Gem]]s gives Icon_Gem, while unclosed or reversed
  // brackets are an ordinary name. Keys respect case, so gem is not Gem. Self and
  // ResourceIcon_Loop refer to themselves and must end as not found. Alias comes last because it
  // must still resolve after those two have failed.
  const struct {
    std::string key, name, warning;
  } cases[] = {
      {"Gem", "Icon_Gem"},
      {"Twice", "Icon_Gem"},
      {"Around", "Icon_Gem"},
      {"Half", "[[Gem"},
      {"Backwards", "]]Gem[["},
      {"Prize", "Icon_Snow"},
      {"gem", "", "Sprite key not found gem"},
      {"Lost", "", "Sprite key not found Nowhere"},
      {"Blank", "", "Sprite value is empty for Blank"},
      {"Self", "", "Sprite key not found Self"},
      {"ResourceIcon_Loop", "", "Sprite key not found ResourceIcon_Loop"},
      {"Alias", "Icon_Gem"},
  };
  for (const auto& [key, name, warning] : cases) {
    // The log is emptied for each case, so a warning from an earlier key is not counted again.
    ForgetLogged();
    EXPECT_EQ(sprites.GetSpriteName(key), name) << key;
    // With no expected text, the search is for the bare prefix, so such a case must log no warning
    // at all.
    EXPECT_EQ(CountLogged("warning: " + warning), warning.empty() ? 0 : 1) << key;
  }
}

TEST(SpriteManager, BadRowsAreSkippedAndABadTableIsIgnored) {
  Stage stage;
  auto& sprites = Initialized<SpriteManager>(stage);
  // The second A is ignored and the row with three cells is skipped, but reading goes on and still
  // reaches C.
  sprites.LoadCSV(Table("A,first\nA,second\nB,too,many\nC,third"));
  EXPECT_TRUE(HasLogged("Duplicate key in sprites file: A - ignoring"));
  EXPECT_TRUE(HasLogged("reading sprite config, incorrect row size: 3"));

  // Each of these tables is refused as a whole and the earlier one stays. The HTML page even holds
  // a well-formed row for A, which must not replace first.
  for (const char* table : {"", "<html>\nA,other", "A,b,c"}) sprites.LoadCSV(Table(table));
  EXPECT_EQ(sprites.GetSpriteName("A"), "first");
  EXPECT_EQ(sprites.GetSpriteName("C"), "third");
  EXPECT_EQ(sprites.GetSpriteName("LanguageIcon_English"), "") << "a table replaces the one before";
}

TEST(SpriteManager, AnUnknownNameShowsThePlaceholderAndAnUnknownKeyNothing) {
  Stage stage;
  auto& sprites = Initialized<SpriteManager>(stage);
  sprites.LoadCSV(Table("Icon_Star,StarGold\nIcon_Unicorn,Unicorn"));
  // Were missingSprite null, the comparisons with it below could pass by matching null with null.
  ASSERT_TRUE(sprites.missingSprite);

  EXPECT_TRUE(sprites.HasPrefixedSprite("Icon_", "Star"));
  EXPECT_FALSE(sprites.HasPrefixedSprite("Icon_", "Unicorn"));
  EXPECT_FALSE(sprites.HasPrefixedSprite("Icon_", "Dragon"));
  EXPECT_EQ(sprites.LoadSprite(""), sprites.missingSprite);
  EXPECT_THAT(LoggedLines(), testing::IsEmpty());

  EXPECT_EQ(sprites.LoadPrefixedSprite("Icon_", "Star")->name, "StarGold");
  // Icon_Unicorn has a row but no sprite of that name, so the placeholder shows. Icon_Dragon has
  // no row, so the result is null.
  EXPECT_EQ(sprites.LoadPrefixedSprite("Icon_", "Unicorn"), sprites.missingSprite);
  EXPECT_EQ(sprites.LoadPrefixedSprite("Icon_", "Dragon"), nullptr);
  EXPECT_THAT(LoggedLines(), testing::ElementsAre("warning: Missing sprite Unicorn",
                                                  "warning: Sprite key not found Icon_Dragon"));
}

TEST(SpriteManager, APackReplacesASpriteThatWasShownBefore) {
  Stage stage;
  // The null entry is passed over, and the second StarGold is reported as a duplicate.
  auto& sprites = Initialized<SpriteManager>(stage, R"({ "sprites": ["StarGold", null, "StarGold"] })");
  EXPECT_TRUE(HasLogged("Duplicate sprite StarGold"));
  // Loading the built-in sprite first means that a remembered result would be served below if
  // indexing a pack did not displace it.
  const auto builtIn = sprites.LoadSprite("StarGold");

  LoadPack("art", {{"StarGold.png", Picture("title/AppIcon")}});
  AssetManager::instance().UpdateAssets();
  const auto packed = sprites.LoadSprite("StarGold");
  EXPECT_NE(packed, builtIn);
  // The packed picture is a copy of AppIcon, so its size shows which picture was served.
  EXPECT_EQ(packed->size, Sprite::Load("AppIcon")->size);
}

TEST(SpriteManager, ABrokenPictureInAPackLeavesTheBuiltInOne) {
  Stage stage;
  auto& sprites = Initialized<SpriteManager>(stage);
  // The first 100 bytes keep the file's name in the index but are too few for the picture to be
  // read. The error is expected only from here on, at LoadSprite.
  LoadPack("art", {{"StarGold.png", Picture("title/AppIcon").substr(0, 100)}});
  AssetManager::instance().UpdateAssets();
  ExpectError("StarGold.png");
  EXPECT_EQ(sprites.LoadSprite("StarGold"), Sprite::Load("StarGold"));
}

TEST(SpriteManager, WithoutItsTableItStaysUninitialized) {
  Stage stage;
  ExpectError("sprites CSV is empty.");
  // The instance is taken directly and its Initialize started by hand, as this test needs the run
  // that fails.
  auto& sprites = SpriteManager::instance();
  sprites.StartRoutine(sprites.Initialize());
  stage.Wait(0.1f);
  EXPECT_FALSE(sprites.initialized);
  EXPECT_TRUE(HasLogged("No missing sprite is undefined."));
}

TEST(SpriteManager, EveryBuiltInKeyLeadsToASprite) {
  Stage stage;
  auto& sprites = Initialized<SpriteManager>(stage);
  ByteReader reader(*TextAsset::Load("Sprites"));
  // ReadCSV returns null at the end of the table, which ends the loop.
  while (const auto* row = reader.ReadCSV()) {
    // The table also names the templates that show mechanics.
    const bool namesTemplate = row->at(0).starts_with("MechanicPrefab_");
    // Template rows are checked by their second cell, the asset name. For other rows the key is
    // resolved, so its references have to end at a sprite that exists.
    EXPECT_TRUE(namesTemplate ? Assets::Has(row->at(1), &TypeOf<TemplateAsset>())
                              : sprites.HasPrefixedSprite("", row->at(0)))
        << row->at(0);
  }
  EXPECT_THAT(LoggedLines(), testing::IsEmpty());
}
