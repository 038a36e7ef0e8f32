/*
 * Checks when CrashlyticsManager passes calls on to the crash reporter: this depends on the device
 * or editor, on the environment and on whether it was initialized. Each test sets up a Stage,
 * reads the environment where needed, calls the manager and looks at what LocalCrashReporter
 * holds.
 */
#include "platform/LocalCrashReporter.h"
#include "save/analytics/CrashlyticsManager.h"
#include "stage/Services.h"

// With no section, a device reports and the editor does not. A device also ignores enableInEditor
// when it is false.
TEST(CrashlyticsManager, ReportsOnEveryDeviceAndInTheEditorOnRequest) {
  const struct {
    bool isEditor;
    std::string section;
    bool reports;
  } cases[] = {{false, R"({ "enableInEditor": false })", true},
               {false, "null", true},
               {true, R"({ "enableInEditor": true })", true},
               {true, R"({ "enableInEditor": false })", false},
               {true, "null", false}};
  for (const auto& [isEditor, section, reports] : cases) {
    SCOPED_TRACE((isEditor ? "editor, " : "device, ") + section);
    Stage stage({.isEditor = isEditor});
    stage.Amend("data/config/environment.json", R"({ "crashlytics": )" + section + "}");
    ForgetLogged();
    // Has to follow Amend, or the case would run with the unamended section.
    ReadEnvironment();
    CrashlyticsManager::instance().Initialize();
    CrashlyticsManager::instance().SetKeyValue("sessionId", "1");
    CrashlyticsManager::instance().ThrowNonFatal();

    const auto& reporter = LocalCrashReporter::instance();
    EXPECT_EQ(reporter.isStarted, reports);
    EXPECT_EQ(reporter.keys.contains("sessionId"), reports);
    EXPECT_EQ(reporter.Records("exception").size(), size_t(reports));
    // The bool counts as 1 or 0: one warning for a null section, otherwise none, even where
    // reporting is off.
    EXPECT_EQ(CountLogged("Failed to load crashlytics environment config."), section == "null");
    EXPECT_EQ(CountLogged("warning"), section == "null");
  }
}

TEST(CrashlyticsManager, WarnsOfACallThatComesTooEarly) {
  Stage stage;
  CrashlyticsManager::instance().Log("early");
  EXPECT_EQ(CountLogged("CrashlyticsManager is not initialized yet."), 1);
  EXPECT_TRUE(LocalCrashReporter::instance().logLines.empty());
}

// The key is set only before World::Clear, so the exception recorded afterwards can have it only
// if it was kept outside the cleared world.
TEST(CrashlyticsManager, KeysOutliveTheManager) {
  Stage stage;
  ReadEnvironment();
  CrashlyticsManager::instance().SetKeyValue("playFabId", "A1");
  World::Clear();
  ReadEnvironment();
  CrashlyticsManager::instance().RecordCustomException("Oops", "", "");
  EXPECT_EQ(LocalCrashReporter::instance().Records().at(0)["keys"]["playFabId"].ToText(), "A1");
}
