/*
 * Tests where ConfigManager looks for a JSON document, how long it keeps it and what it does with
 * one it cannot read. The Stage puts documents in place, and Tide() asks for one as a typed,
 * shared object. Results are remembered until World::Clear, which stands for a new start of the
 * game, so a document changed after it was read shows up only after that call. Experiments can
 * point a name to another document.
 */
#include <fmt/core.h>

#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "services/experiments/Experiments.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/features/FeatureLockHelper.h"

namespace {

struct TideConfig {
  int height = 0;
  BOOST_DESCRIBE_CLASS(TideConfig, (), (height), (), ())
};

struct WindConfig {
  BOOST_DESCRIBE_CLASS(WindConfig, (), (), (), ())
};

// Gives null if there is no readable document. The flag silences the report of a missing one, not
// that of an unreadable one.
std::shared_ptr<TideConfig> Tide(bool suppressError = false) {
  return ConfigManager::instance().GetConfig<TideConfig>("sea", "Tide", suppressError);
}

}  // namespace

REGISTER_TYPE(TideConfig)
REGISTER_TYPE(WindConfig)

TEST(ConfigManager, TakesTheFirstPlaceThatHasTheDocument) {
  Stage stage;
  int height = 0;
  // Goes from the weakest place to the strongest. Documents provided before stay, so each new
  // height proves that its place wins over the earlier ones: 1, then 2, then 3.
  for (const char* earlier : {"sea/Tide.json", "data/sea/Tide.json", "intro/Tide.json"}) {
    stage.Provide(earlier, fmt::format(R"({{"height": {}}})", ++height));
    World::Clear();
    EXPECT_EQ(Tide()->height, height) << earlier;
  }

  stage.Provide("sea/Flood.json", R"({"height": 9})");
  World::Clear();
  // The experiment's document beats all three places.
  StartExperiments()["Tide"] = "sea/Flood";
  EXPECT_EQ(Tide()->height, 9);
}

TEST(ConfigManager, SharesADocumentAsLongAsItLives) {
  Stage stage;
  stage.Provide("data/sea/Tide.json", R"({"height": 1})");
  // The returned pointer is dropped at once, but the change survives: the manager holds the object
  // and gives the same one to all who ask.
  Tide()->height = 2;
  EXPECT_EQ(Tide()->height, 2);
  World::Clear();
  EXPECT_EQ(Tide()->height, 1);
}

TEST(ConfigManager, SaysThatADocumentIsMissingUnlessToldNotTo) {
  EXPECT_FALSE(Tide(true));
  ExpectError("Failed to load config Tide");
  EXPECT_FALSE(Tide());
  EXPECT_EQ(CountLogged("error: "), 1);
}

TEST(ConfigManager, AnUnreadableDocumentGivesWayToTheBuiltInOne) {
  // Cut off, a list instead of an object, text instead of a number, and entirely empty.
  for (const char* published : {R"({"height": )", "[1]", R"({"height": "high"})", ""}) {
    SCOPED_TRACE(published);
    Stage stage;
    World::Clear();
    ExpectError("Failed to deserialize ");
    stage.Provide("sea/Flood.json", published);
    StartExperiments()["Tide"] = "sea/Flood";
    EXPECT_FALSE(Tide(true)) << "there is no other";
    EXPECT_FALSE(Tide(true));

    stage.Provide("data/sea/Tide.json", R"({"height": 1})");
    // Found without a World::Clear. What is remembered is that the published document is bad, not
    // that the name has no config.
    ASSERT_TRUE(Tide());
    EXPECT_EQ(Tide()->height, 1);
  }
  // Four documents with one error each, although every round asks four times.
  EXPECT_EQ(CountLogged("error: "), 4) << "each once";
}

TEST(ConfigManager, AnUnreadableDocumentIsReportedOnce) {
  Stage stage;
  stage.Provide("data/sea/Tide.json", R"({"height": )");
  ExpectError("Failed to deserialize TideConfig! ");
  EXPECT_FALSE(Tide());
  // The second request neither tries again nor logs again.
  EXPECT_FALSE(Tide(true));
  EXPECT_EQ(CountLogged("error: "), 1);

  stage.Provide("data/sea/Tide.json", R"({"height": 3})");
  World::Clear();
  ASSERT_TRUE(Tide()) << "the next start reads the corrected one";
  EXPECT_EQ(Tide()->height, 3);
}

TEST(ConfigManager, AnEmptyDocumentOfAClassThatReadsItselfIsReportedOnce) {
  Stage stage;
  ExpectError("Failed to deserialize ");
  stage.Provide("sea/Flood.json", "");
  StartExperiments()["FeatureLockConfigs"] = "sea/Flood";
  EXPECT_FALSE(FeatureLockHelper::GetFeatureLockConfigs().empty()) << "the built-in ones";
  EXPECT_EQ(CountLogged("error: "), 1);
}

TEST(ConfigManager, RefusesADocumentThatWasReadAsAnotherClass) {
  Stage stage;
  stage.Provide("data/sea/Tide.json", "{}");
  EXPECT_TRUE(Tide());
  ExpectError("Failed to deserialize config Tide: ");
  // "{}" would suit both classes, but the document is already held as a TideConfig. Handing that
  // object out as a WindConfig would be a wrong cast, so the answer is null.
  EXPECT_FALSE(ConfigManager::instance().GetConfig<WindConfig>("sea", "Tide"));
}
