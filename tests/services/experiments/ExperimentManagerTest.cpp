/*
 * Checks which variant is in force when the player's override, the publisher's assignment and the
 * configured default disagree. The fixture gives one asset several texts, so the text that loads
 * shows whose replacement won. Tests assign variants or set overrides, then start the stage again
 * to see them applied.
 */
#include "content/assets/AssetManager.h"
#include "save/SessionFixture.h"
#include "save/user/UserModel.h"
#include "services/experiments/ExperimentManager.h"
#include "services/experiments/Experiments.h"

namespace {

class Experiments : public SessionFixture {
 protected:
  Experiments() {
    stage.Provide("data/config/ExperimentsConfig.json", R"({ "experiments": [
      { "name": "PlayStyle", "variants": [ { "name": "Combos", "isDefault": true } ] },
      { "name": "Ads", "variants": [ { "name": "Videos", "isDefault": true } ] },
      { "name": "Shop_Test", "variants": [
        { "name": "A", "isDefault": true },
        { "name": "B", "replacementAssetPaths": { "Motto": "test/MottoB" } },
        { "name": "C", "replacementAssetPaths": { "Motto": "../../../etc/hostname" } } ] },
      { "name": "Hints", "variants": [
        { "name": "Few", "isDefault": true, "replacementAssetPaths": { "Motto": "test/MottoFew" } } ] } ] })");
    stage.Provide("test/Motto.txt", "plain")
        .Provide("test/MottoB.txt", "b")
        .Provide("test/MottoFew.txt", "few");
  }
  static ExperimentManager& Manager() { return ExperimentManager::instance(); }
  static std::string Motto() { return AssetManager::instance().LoadAsset<TextAsset>("test/Motto")->text; }
};

TEST_F(Experiments, AnOverrideBeatsThePublisherWhoBeatsTheDefault) {
  Start();
  // Shop_Test is at A, which replaces nothing, so the default of Hints supplies the text.
  EXPECT_EQ(Motto(), "few");

  AssignVariant("Shop_Test", "B");
  stage.Wait(0.1f);
  EXPECT_EQ(Manager().GetActiveVariantName("Shop_Test"), "A") << "not in the middle of a run";
  stage.Quit().Start();
  // B and Few both replace Motto; Shop_Test stands before Hints in the configuration.
  EXPECT_EQ(Motto(), "b") << "the first experiment that replaces it";
  EXPECT_THAT(Manager().GetActiveExperimentsTag(), testing::EndsWith(",ShopTest:B,Hints:Few"));

  // Saved with the user, the override must outlast the restart and beat the publisher's B.
  Manager().SetExperimentOverride("Shop_Test", "A", /*saveUser=*/true);
  stage.Quit().Start();
  EXPECT_EQ(Manager().activeExperiments().at("Shop_Test"), "A");
  Manager().SetExperimentOverride("Shop_Test", "", /*saveUser=*/true);
  EXPECT_EQ(Manager().activeExperiments().at("Shop_Test"), "B");

  AssignVariant("Shop_Test", "C");
  stage.Wait(0.1f);
  EXPECT_TRUE(Manager().harbindaResourcesChanged());
}

TEST_F(Experiments, OverridesThatNameNothingGoAtTheNextStart) {
  Start();
  // Gone is no experiment and Z no variant of Shop_Test. Few exists, so it stays.
  User().GetUser()->experimentOverrides = {{"Gone", "A"}, {"Shop_Test", "Z"}, {"Hints", "Few"}};
  stage.Quit().Start();
  EXPECT_THAT(*Manager().GetExperimentOverrides(), testing::ElementsAre(testing::Pair("Hints", "Few")));
}

TEST_F(Experiments, AVariantCannotLeadOutOfTheResources) {
  AssignVariant("Shop_Test", "C");
  Start();
  // C comes before Hints, so its failed path falls back to the original text, not to "few".
  EXPECT_EQ(Motto(), "plain");
  EXPECT_TRUE(HasLogged("Experiment asset not found hostname."));
}

TEST_F(Experiments, AChangeOfOneAmongSeveralIsNoticed) {
  AssignVariant("Shop_Test", "B");
  AssignVariant("Hints", "Few");
  Start();
  // Only Shop_Test differs from what is active; the unchanged Hints must not hide that.
  AssignVariant("Shop_Test", "A");
  stage.Wait(0.1f);
  EXPECT_TRUE(Manager().harbindaResourcesChanged());
}

}  // namespace
