/*
 * Asks AssetManager for the same few paths while different sources hold a matching asset, and
 * checks which source answers. The fixture provides a built-in ShopConfig, and the tests lay
 * experiment variants, an intro folder and content packs over it. The text of each ShopConfig
 * names its source, so comparing text is enough. A loaded pack counts only once UpdateAssets or
 * Initialize has indexed it, hence the fixed order of loading, indexing and looking up.
 */
#include <map>

#include "content/Content.h"
#include "content/assets/AssetManager.h"
#include "content/packs/ContentPackManager.h"
#include "engine/scene/Template.h"
#include "services/experiments/Experiments.h"
#include "stage/Expect.h"

class AssetLookup : public testing::Test {
 protected:
  AssetLookup() { stage.Provide("data/config/ShopConfig.json", "built in"); }

  // A failed load becomes "none", so hits and misses can be compared in the same way.
  std::string Text(const std::string& path = "data/config/ShopConfig") {
    const auto asset = assets.LoadAsset<TextAsset>(path);
    return asset ? asset->text : "none";
  }

  Stage stage;
  AssetManager& assets = AssetManager::instance();
  // This is a reference to the running experiments, so changing the map takes effect at the next
  // lookup.
  OrderedMap<std::string, std::string>& variants = StartExperiments();
};

TEST_F(AssetLookup, AVariantComesBeforeAPackAndAPackBeforeWhatIsBuiltIn) {
  EXPECT_EQ(Text(), "built in");

  // Packs are searched by bare name, without folder, extension or case. This entry therefore
  // answers to data/config/ShopConfig and also to Anywhere/SHOPCONFIG.txt.
  LoadPack("data", {{"assets/data/shopconfig.json", "packed"}, {"CheapShop.json", "cheap"}});
  EXPECT_EQ(Text(), "built in") << "the pack is not indexed yet";
  assets.UpdateAssets();
  EXPECT_EQ(Text(), "packed");
  EXPECT_EQ(Text("Anywhere/SHOPCONFIG.txt"), "packed");
  // Loading from resources goes past the packs and still finds the built-in text.
  EXPECT_EQ(assets.LoadAssetFromResources<TextAsset>("data/config/ShopConfig")->text, "built in");

  // Variants are keyed by the bare asset name and hold a path. The folder tests does not exist in
  // the pack, but only CheapShop counts there.
  variants["ShopConfig"] = "tests/CheapShop";
  EXPECT_EQ(Text(), "cheap");
  EXPECT_TRUE(HasLogged("Using variant asset tests/CheapShop in place of data/config/ShopConfig"));
}

TEST_F(AssetLookup, TheIntroFolderComesBeforeThePath) {
  stage.Provide("intro/ShopConfig.json", "intro");
  EXPECT_EQ(Text(), "intro");
}

TEST_F(AssetLookup, APackAssetOfAnotherKindIsPassedOver) {
  // The bare name matches, but a picture is no TextAsset, so the search moves on to the built-in
  // file.
  LoadPack("art", {{"ShopConfig.png", Picture("named/Star_icon")}});
  assets.UpdateAssets();
  EXPECT_EQ(Text(), "built in");
}

TEST_F(AssetLookup, APathKeepsItsAssetWhateverTypeIsAskedFor) {
  const auto asset = assets.LoadAsset("data/config/ShopConfig");
  // A type given as an argument does not change what the path yields. The templated form returns
  // null instead, since the text asset found there is not a TemplateAsset.
  EXPECT_EQ(assets.LoadAsset("data/config/ShopConfig", &TypeOf<TemplateAsset>()), asset);
  EXPECT_EQ(assets.LoadAsset<TemplateAsset>("data/config/ShopConfig"), nullptr);
}

TEST_F(AssetLookup, WhatIsNowhereIsNone) {
  EXPECT_EQ(Text("data/Nothing"), "none");
  EXPECT_EQ(assets.InstantiateAsset("Nothing"), nullptr);
  // An ordinary miss is silent. This has to be checked before the empty path below, which does
  // log.
  EXPECT_THAT(LoggedLines(), testing::IsEmpty());
  EXPECT_EQ(Text(""), "none");
  EXPECT_TRUE(HasLogged("Cannot load asset; assetPath is null or empty."));
}

TEST_F(AssetLookup, AMissingVariantIsReportedEachTimeAndTheOriginalServes) {
  variants["ShopConfig"] = "tests/GoneShop";
  EXPECT_EQ(Text(), "built in");
  EXPECT_EQ(Text(), "built in");
  // Two loads give two reports, so the failed variant is looked up afresh each time. It is named
  // in lower case and without its folder.
  EXPECT_EQ(CountLogged("Experiment asset not found goneshop."), 2);
}

TEST_F(AssetLookup, VariantsThatLeadBackToThemselvesEnd) {
  stage.Provide("variant_b/ShopConfig.json", "variant b").Provide("variant_b/Other.json", "other");
  // The variant has the same bare name as the original, so looking up variants for it again would
  // lead straight back here.
  variants["ShopConfig"] = "variant_b/ShopConfig";
  EXPECT_EQ(Text(), "variant b");

  // ShopConfig leads to Other, and Other leads back to variant_b/ShopConfig. The chain stops there
  // and serves that file instead of going round again.
  variants = {{"ShopConfig", "variant_b/Other"}, {"Other", "variant_b/ShopConfig"}};
  EXPECT_EQ(Text(), "variant b");
}

TEST_F(AssetLookup, OfTwoPacksWithOneNameTheFirstServes) {
  LoadPack("first", {{"a/ShopConfig.json", "first"}});
  // Folder, case and extension differ, but both files reduce to shopconfig. The clash is an error,
  // and the pack loaded first keeps the name.
  LoadPack("second", {{"b/shopConfig.txt", "second"}});
  ExpectError("Duplicate bundle asset found; shopconfig");
  assets.UpdateAssets();
  EXPECT_EQ(Text(), "first");
}

TEST_F(AssetLookup, AnAnimationMayBeCalledLikeItsTemplate) {
  // Both files reduce to the name lamp. No duplicate error is announced for them, and
  // instantiating has to pick the template rather than the animation.
  LoadPack("first", {{"animations/Lamp.json", "{}"}, {"templates/Lamp.json", R"({ "size": [7, 7] })"}});
  assets.UpdateAssets();
  EXPECT_NE(assets.InstantiateAsset("Lamp"), nullptr);
}

TEST_F(AssetLookup, PacksAreIndexedAgainOnlyWhenOneIsNewOrChanged) {
  int updates = 0;
  AssetManager::assetsUpdatedEvent.Add(assets, [&] { ++updates; });
  const auto initialize = [&] { assets.StartRoutine(assets.Initialize()); };

  assets.UpdateAssets();
  EXPECT_EQ(updates, 0) << "there are no packs";

  LoadPack("data", {{"ShopConfig.json", "old"}});
  // An entry with a name but no content must not count as news, or the second Initialize below
  // would index again.
  ContentPackManager::instance().loadedContentPackEntries.push_back({.name = "unreadable"});
  initialize();
  initialize();
  EXPECT_EQ(updates, 1);

  // A pack loaded again under the same name with other content counts as a change and replaces the
  // old text.
  LoadPack("data", {{"ShopConfig.json", "new"}});
  initialize();
  EXPECT_EQ(updates, 2);
  EXPECT_EQ(Text(), "new");
}

TEST_F(AssetLookup, InstantiatesATemplateAtTheRoot) {
  stage.Provide("data/templates/effects/Puff.json", R"({ "name": "Cloud", "rotation": 45 })");
  const SceneObject* puff = assets.InstantiateAsset("effects/Puff", {30, 40});
  ASSERT_TRUE(puff);
  // The object is named after the last part of the path, not Cloud as in the template. The given
  // position applies, and the template's rotation of 45 is reset to 0.
  EXPECT_EQ(puff->name, "Puff");
  EXPECT_EQ(puff->Parent(), nullptr);
  EXPECT_EQ(puff->placement.Position(), (Vector2{30, 40}));
  EXPECT_EQ(puff->placement.Rotation(), 0);
}
