/*
 * Runs the remote log against an HttpServer and decodes the form posts that reach it. The fixture
 * points the configuration at the server, Open starts the managers the log needs, Send posts
 * records, and Take waits until no connection is open before it returns the new ones. Throttling
 * goes by windows of game time, so Open and EndWindow step past a window, whereas Take lets no
 * game time pass.
 */
#include <fmt/core.h>

#include <sstream>
#include <thread>

#include "foundation/config/EnvironmentManager.h"
#include "foundation/log/LogManager.h"
#include "platform/LocalCrashReporter.h"
#include "save/analytics/CrashlyticsManager.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "stage/Expect.h"
#include "stage/HttpServer.h"
#include "stage/Stage.h"

using testing::AllOf, testing::Contains, testing::ElementsAre, testing::IsEmpty, testing::Ne, testing::Pair,
    testing::UnorderedElementsAre;

namespace {

using Record = LogManager::Fields;

constexpr const char* INPUT = "/inputs/token/tag/test/";

// Undoes form encoding: '+' becomes a space and '%26' becomes '&'. Each '%' must be followed by
// two hex digits; they are skipped here and the loop's own increment passes the sign itself.
std::string Unescape(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '%') {
      plain += text[i] == '+' ? ' ' : text[i];
      continue;
    }
    plain += char(std::stoi(std::string(text.substr(i + 1, 2)), nullptr, 16));
    i += 2;
  }
  return plain;
}

// Splits the body before unescaping, so that an escaped '&' or '=' inside a value, as in "Coins &
// gems = 0", does not cut the field.
Record ReadForm(const std::string& body) {
  Record record;
  std::istringstream fields(body);
  // A last field without '=' leaves the inner getline nothing to read and value untouched; without
  // the clear it would inherit the value of the field before.
  for (std::string name, value; std::getline(fields, name, '='); value.clear()) {
    std::getline(fields, value, '&');
    record[Unescape(name)] = Unescape(value);
  }
  return record;
}

struct RemoteLog : testing::Test {
  // Declared before the stage and therefore destroyed after it, so the server is still there while
  // the stage is torn down.
  HttpServer server;
  Stage stage;
  // How many of the server's requests Take has already returned. The server's list keeps growing,
  // so this is where the next call goes on.
  size_t taken = 0;

  RemoteLog() {
    server.Set(INPUT, {});
    Configure(fmt::format(R"({{"baseUrl": "{}", "token": "token", "tag": "test"}})", server.Url("")));
  }

  void Configure(const std::string& section) {
    stage.Amend("data/config/environment.json", R"({"loggly": )" + section + '}');
  }

  /// The log alone, without the game around it, at the beginning of a window.
  LogManager& Open() {
    EnvironmentManager::instance().Initialize();
    CrashlyticsManager::instance().Initialize();
    LogManager::instance().Initialize();
    EndWindow();
    return LogManager::instance();
  }
  // Goes one past the interval, so that the window is surely over and not just at its edge.
  void EndWindow() { World::Step(LogManager::MAX_ERROR_LOGS_INTERVAL + 1); }

  void Send(int count) {
    while (count--) LogManager::instance().SendLog("Record");
  }

  /// Those posted since the last call. The game's clock stands still while they travel.
  std::vector<Record> Take() {
    // The sleep gives the transfer real time, and the step of zero lets the game notice that a
    // post has finished.
    while (LogManager::instance().numConnections > 0) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      World::Step(0);
    }
    std::vector<Record> records;
    for (const auto requests = server.Requests(); taken < requests.size(); ++taken) {
      EXPECT_EQ(requests[taken].path, INPUT);
      records.push_back(ReadForm(requests[taken].body));
    }
    return records;
  }
};

auto With(const char* name, auto value) {
  return Contains(Pair(name, value));
}

}  // namespace

TEST_F(RemoteLog, ARecordHasItsFieldsInOrder) {
  auto& log = Open();
  log.AddBreadcrumb("Shop:Open");
  log.AddBreadcrumb("Shop:Buy");
  // The extra "Message" clashes with a built-in field: the built-in one stays and a warning is
  // logged, while "Item" is appended at the end. Breadcrumbs come newest first, and "Conns"
  // already counts the post of this record.
  log.SendLog("Coins & gems = 0", "", LogType::Warning, {{"Item", "Hint"}, {"Message", "another"}});

  EXPECT_TRUE(HasLogged("warning: Log field already exists Message"));
  EXPECT_THAT(
      Take().at(0),
      ElementsAre(Pair("Message", "Coins & gems = 0"), Pair("StackTrace", ""), Pair("Type", "Warning"),
                  Pair("Breadcrumbs", "Shop:Buy,Shop:Open"), Pair("Conns", "1"),
                  Pair("DeviceModel", Device::Profile().model), testing::Key("OS"),
                  Pair("Platform", "Android"), Pair("Version", Device::Profile().version),
                  testing::Key("Sandbox"), Pair("BuildNumber", "0"), Pair("BuildTarget", "local-target"),
                  Pair("BuildProject", "local-build"), Pair("HarbindaUserId", "N/A"),
                  Pair("HarbindaUserName", "N/A"), Pair("PlayFabId", "N/A"), Pair("AverageFPS", "0"),
                  testing::Key("hsid"), Pair("sid", SessionManager::sessionId()), Pair("Item", "Hint")));
}

TEST_F(RemoteLog, KnowsThePlayerAndTheBrowserOfARunningGame) {
  stage.Use({.platform = "WebGLPlayer"});
  // The player ids are "N/A" while the log runs alone; the started game fills them in.
  stage.Start();
  LogManager::instance().SetBrowserAgent("Browser/1.0");
  LogManager::instance().DumpObjectRemote(Value(ValueMap{{"coins", 3}}));
  EXPECT_THAT(Take(), ElementsAre(AllOf(With("Message", R"({"coins":3})"), With("Type", "Log"),
                                        With("PlayFabId", PlayFabManager::instance().playFabId),
                                        With("HarbindaUserId", Ne("N/A")), With("Agent", "Browser/1.0"))));
}

TEST_F(RemoteLog, HearsErrorsAndExceptionsButNoWarnings) {
  Open();
  ExpectError("Trouble");
  Log::Info("Trouble ahead");
  Log::Warning("Trouble near");
  Log::Error("Trouble");
  Guarded([] { throw std::runtime_error("Trouble thrown"); });
  // The two posts are under way together and may arrive in either order.
  EXPECT_THAT(Take(),
              UnorderedElementsAre(AllOf(With("Type", "Error"), With("StackTrace", Ne(""))),
                                   AllOf(With("Type", "Exception"), With("Message", "Trouble thrown"))));
}

TEST_F(RemoteLog, ReportsFourThrottledWindowsThenIsSilentUntilItIsReset) {
  auto& log = Open();
  // Five records fit into a window. The sixth is dropped and marks the window as throttled, which
  // is reported once the window has ended.
  Send(6);
  EXPECT_EQ(Take().size(), 5u);

  for (const char* count : {"1", "2", "3", "4"}) {
    EndWindow();
    EXPECT_THAT(Take(), ElementsAre(AllOf(With("Message", "Error logs are throttled."),
                                          With("NumConnections", "0"), With("ThrottleCount", count))));
    EndWindow();  // a quiet one between them changes nothing
    Send(5);
    EXPECT_EQ(Take().size(), 5u);
    // The sixth of this window. No post is open after Take, so it is the count of the window that
    // stops it, and this earns the notice of the next round.
    Send(1);
  }
  // Ends the fifth throttled window. There is no notice any more, and even a single record in a
  // fresh window is dropped.
  EndWindow();
  Send(1);
  EXPECT_THAT(Take(), IsEmpty());

  // No window ends between the reset and the next record, so the reset alone has to lift the
  // silence.
  log.StartRoutine(log.Reset());
  Send(1);
  EXPECT_EQ(Take().size(), 1u);
}

TEST_F(RemoteLog, KeepsAtMostFivePostsOpen) {
  // The server never completes an answer, so every post stays open.
  server.Set(INPUT, {.body = "never", .sentBytes = 0, .stalls = true});
  auto& log = Open();
  Send(3);
  // A new window keeps the limit per window out of play: of the next three records two go out, 3 +
  // 2 = 5, and only the limit on open posts stops the third.
  EndWindow();
  Send(3);
  EndWindow();
  EXPECT_EQ(log.numConnections, 5);
}

TEST_F(RemoteLog, AFailedPostIsNotRepeated) {
  server.Set(INPUT, {.status = 500});
  Open();
  Send(1);
  EXPECT_EQ(Take().size(), 1u);
  // Gives a repeated post a whole window in which it could go out.
  EndWindow();
  EXPECT_THAT(Take(), IsEmpty());
}

TEST_F(RemoteLog, IsOffWithoutEveryPartOfItsAddress) {
  const std::pair<const char*, const char*> cases[] = {{R"({"baseUrl": ""})", "baseUrl is null"},
                                                       {R"({"tag": ""})", "tag is null"},
                                                       {R"({"token": ""})", "token is null"},
                                                       {"null", "config is missing"}};
  for (const auto& [section, lack] : cases) {
    // Each round starts from a cleared world and a cleared log, so that the managers read the new
    // section and the warning is counted for this round alone.
    World::Clear();
    ForgetLogged();
    Configure(section);
    auto& log = Open();
    Send(1);
    EXPECT_EQ(log.numConnections, 0);
    EXPECT_EQ(CountLogged(fmt::format("warning: Loggly {}. Remote logging will be disabled.", lack)), 1);

    // Breadcrumbs still reach the crash reporter when nothing is posted.
    log.AddBreadcrumb(lack);
    EXPECT_EQ(LocalCrashReporter::instance().logLines.back(), "breadcrumb: " + std::string(lack));
  }
}

TEST_F(RemoteLog, KeepsTheLastTenBreadcrumbsCutBetweenCharacters) {
  auto& log = Open();
  for (int i = 0; i < 10; ++i) log.AddBreadcrumb(std::to_string(i));
  // Cut after 60 characters, which are 61 bytes in UTF-8; a cut at byte 60 would split the "ä". As
  // the eleventh breadcrumb it also pushes out "0", the oldest.
  log.AddBreadcrumb(std::string(59, 'a') + "äöü");
  EXPECT_EQ(log.GetBreadcrumbs(), std::string(59, 'a') + "ä,9,8,7,6,5,4,3,2,1");
}

// A record asks the content packs for their version, and those ask for the quality tier.
TEST_F(RemoteLog, HearsOfUnreadableQualitySettings) {
  ExpectError("Failed to deserialize ");
  stage.Provide("data/quality/quality_settings.json", "{").Start();
  // Exactly one record: putting it together must not report the same error again.
  EXPECT_THAT(Take(), ElementsAre(With("Message", testing::HasSubstr("QualitySettingsConfig"))));
  EXPECT_EQ(Device::TargetFrameRate(), 15);
}
