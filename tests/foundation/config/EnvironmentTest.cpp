/*
 * Tests reading the environment's settings and the build manifest, including missing and broken
 * ones, and the info text made from both. The fixture provides each document under its built-in
 * path. The EnvironmentManager is a single shared instance, so a test has to initialise it again
 * after providing its document. The info text takes the version from the Stage, the build number
 * from the manifest and the name from the environment.
 */
#include "engine/assets/Asset.h"
#include "foundation/config/CloudBuildManifest.h"
#include "foundation/config/EnvironmentManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

struct Environment : testing::Test {
  Stage stage{{.version = "1.4.2"}};

  // The document must be in place before Initialize, which is what reads it.
  EnvironmentManager& Read(const std::string& document) {
    stage.Provide("data/config/environment.json", document);
    EnvironmentManager::instance().Initialize();
    return EnvironmentManager::instance();
  }
  std::string InfoTextWith(const std::string& manifest) {
    stage.Provide("data/config/build_manifest.json", manifest);
    Read(R"({"name": "harbinda"})");
    return CloudBuildManifest::GetInfoText();
  }
};

/// Takes all built-in resources away while it lives.
struct NoResources {
  TempFolder empty;
  NoResources() {
    // The empty folder stands in for the built-in one, so lookups go through but find nothing.
    Assets::AddFolder(empty.path);
    Assets::RemoveFolder(Assets::ResourceFolder());
  }
  ~NoResources() { Assets::RemoveFolder(empty.path); }
};

}  // namespace

TEST_F(Environment, ReadsLeniently) {
  // The flag is given as text, not as a boolean, and is accepted anyway.
  const auto& environment = Read(R"({"DevelopmentMode": "true", "audio": {"muteMusic": true}})");
  EXPECT_TRUE(environment.developmentMode());
  EXPECT_TRUE(environment.GetConfigValue("audio")["muteMusic"].ToBool());
  // A section that does not exist can still be indexed and reads as false, without a warning.
  EXPECT_FALSE(environment.GetConfigValue("video")["muteMusic"].ToBool());
  EXPECT_EQ(environment.environmentName(), "");
  EXPECT_THAT(LoggedLines(), testing::IsEmpty());
}

TEST_F(Environment, AnswersNothingWhenItWasUnreadable) {
  ExpectError("Failed to parse environment config.");
  const auto& environment = Read(R"({"DevelopmentMode": true, )");
  EXPECT_FALSE(environment.initialized);
  // After a failed read the answers are defaults, though the broken text did say true, and asking
  // logs a warning.
  EXPECT_FALSE(environment.developmentMode());
  EXPECT_TRUE(HasLogged("warning: EnvironmentManager is not initialized yet."));
}

TEST_F(Environment, SaysThatItIsMissing) {
  const NoResources noResources;
  ExpectError("Environment config is missing.");
  EnvironmentManager::instance().Initialize();
  EXPECT_FALSE(EnvironmentManager::instance().initialized);
}

TEST_F(Environment, InfoTextNamesVersionBuildAndEnvironment) {
  EXPECT_EQ(InfoTextWith(R"({"buildNumber": "87"})"), "1.4.2b87 harbinda");
  // Asks for the manifest once more: it is created a single time and then kept.
  CloudBuildManifest::GetLocalManifest();
  EXPECT_EQ(CountLogged("MANIFEST CREATED: "), 1);
}

TEST_F(Environment, InfoTextLeavesOutAnEmptyBuildNumber) {
  // The "b" goes along with the empty number, so the text is not "1.4.2b harbinda".
  EXPECT_EQ(InfoTextWith(R"({"buildNumber": ""})"), "1.4.2 harbinda");
}

TEST_F(Environment, InfoTextSaysThatTheManifestIsUnreadable) {
  ExpectError("Failed to deserialize CloudBuildManifest!");
  EXPECT_EQ(InfoTextWith("{"), "Unable to get build manifest");
}

TEST_F(Environment, WithoutAManifestTheBuildIsALocalOne) {
  const NoResources noResources;
  const auto manifest = CloudBuildManifest::GetLocalManifest();
  // These stand in for a manifest that is missing, so callers get an object and not null.
  EXPECT_EQ(manifest->buildNumber, "0");
  EXPECT_EQ(manifest->cloudBuildTargetName, "local-target");
  EXPECT_EQ(manifest->projectId, "local-build");
}
