/*
 * Checks how the publisher manager starts up, waits, gives up and follows account changes, using a
 * local publisher in place of the real service. A test first sets the environment section, the
 * delays and the signed-in account, because the start is what reads them. It then runs the start
 * and compares the manager's getters with what reached the publisher and the crash reporter. Tests
 * that must act in the middle of a start run PreInitialize to its end and launch Initialize as a
 * routine instead.
 */
#include "engine/core/Clock.h"
#include "platform/LocalCrashReporter.h"
#include "platform/LocalPublisher.h"
#include "services/publisher/HarbindaManager.h"
#include "stage/Services.h"
#include "stage/Sleep.h"
#include "ui/root/ViewManager.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The game ID is 2^53 + 1, which a double cannot hold: reading it through one would give ...992.
// The empty RETAINED_DAY_7 token stands for an event that is listed but has no token.
constexpr char FULL_SECTION[] = R"({
  "gameID": "9007199254740993", "apiDomain": "publisher.example", "apiKey": "api-secret", "debug": true,
  "adjust": { "appToken": "app", "saleEventToken": "sold", "offerwall": "wall",
              "cpe": { "COMPLETE_FTUE": "ftue", "RETAINED_DAY_7": "" } },
  "swrve": { "appID": "77", "senderId": "123456789012" },
  "deltaDNA": { "environmentKey": "pipe" } })";

struct Harbinda : testing::Test {
  // The text is spliced in as a raw JSON value, so "null" produces a null section. It must be
  // called before the start to have an effect.
  void SetSection(const std::string& json) {
    stage.Amend("data/config/environment.json", R"({ "harbinda": )" + json + "}");
  }

  // Members are initialized in order of declaration, so the stage exists before either instance()
  // is called.
  Stage stage;
  LocalPublisher& publisher = LocalPublisher::instance();
  LocalCrashReporter& reporter = LocalCrashReporter::instance();
};

TEST_F(Harbinda, AGuestWaitsForNoTicket) {
  // With a ticket that never comes, the start can be ready without a timeout only if a guest does
  // not wait for one.
  publisher.ticketDelay = LocalPublisher::NEVER;
  const auto& harbinda = StartHarbinda(stage);
  EXPECT_TRUE(harbinda.IsReady());
  EXPECT_TRUE(harbinda.isGuest());
  EXPECT_FALSE(harbinda.timedOut());
  EXPECT_EQ(reporter.keys["harbindaIsGuest"], "True");
}

TEST_F(Harbinda, ARegisteredPlayerWaitsForTheTicketWhichStaysSecret) {
  SetSection(FULL_SECTION);
  const int64_t ann = publisher.SignIn("Ann");
  publisher.ticketDelay = 3;
  const auto& harbinda = StartHarbinda(stage);

  EXPECT_FALSE(harbinda.isGuest());
  EXPECT_EQ(harbinda.userId(), ann);
  EXPECT_EQ(publisher.VerifyTicket(std::to_string(ann), harbinda.authToken()), "Ann");
  // The whole map is compared, so an additional key, such as one holding the ticket, would fail
  // the test.
  EXPECT_EQ(reporter.keys, (OrderedMap<std::string, std::string>{{"harbindaId", std::to_string(ann)},
                                                                 {"harbindaIsGuest", "False"},
                                                                 {"hSessionId", publisher.GetSessionId()}}));
  EXPECT_EQ(reporter.userName, "Ann");
  EXPECT_FALSE(HasLogged(harbinda.authToken()));
  EXPECT_FALSE(HasLogged("api-secret"));
}

TEST_F(Harbinda, GivesUpOnASlowServiceAndIsReadyWhenThatIs) {
  // A negative period is not used as it stands: the expected message shows a fallback to 10
  // seconds, which is less than the 12 the service needs.
  SetSection(R"({ "timeoutPeriod": -1 })");
  publisher.readyDelay = 12;
  ExpectError("Harbinda API connection timed out after waiting for 10 seconds.");
  // The timeout must run on unscaled time. If it followed the game's time scale, a paused game
  // would wait forever.
  Clock::SetTimeScale(0);
  const auto& harbinda = StartHarbinda(stage);

  // A timeout still completes initialization, but nothing is known about the player yet: neither
  // guest nor registered, and nothing is reported to the crash reporter.
  EXPECT_TRUE(harbinda.initialized);
  EXPECT_FALSE(harbinda.IsReady());
  EXPECT_FALSE(harbinda.isGuest());
  EXPECT_THAT(reporter.keys, IsEmpty());
  // 10 seconds of waiting plus these 3 pass the service's 12, so the manager becomes ready late
  // without a new start.
  stage.Wait(3);
  EXPECT_TRUE(harbinda.IsReady());
}

TEST_F(Harbinda, APhoneThatSleepsHasNotWaited) {
  // The service needs 3605 seconds. One second awake, 3600 asleep and 5 awake again make 3606, of
  // which only 6 may count towards the timeout.
  publisher.readyDelay = 3600 + 5;
  ReadEnvironment();
  auto& harbinda = HarbindaManager::instance();
  PlayThrough(stage, harbinda, harbinda.PreInitialize());
  harbinda.StartRoutine(harbinda.Initialize());
  stage.Wait(1);
  stage.Pause();
  SleepFor(3600);
  stage.Resume().Wait(5);
  EXPECT_TRUE(harbinda.IsReady());
  EXPECT_FALSE(harbinda.timedOut());
}

TEST_F(Harbinda, TheTicketGetsOnlyWhatIsLeftOfTheTime) {
  // Both waits share one budget: the service takes 2 of the 2.5 seconds, which leaves 0.5 for a
  // ticket that needs 3. The player is then ready and named, but without a token.
  SetSection(R"({ "timeoutPeriod": 2.5 })");
  publisher.SignIn("Ann");
  publisher.readyDelay = 2;
  publisher.ticketDelay = 3;
  ExpectError("Harbinda error retrieving authToken");
  const auto& harbinda = StartHarbinda(stage);

  EXPECT_TRUE(harbinda.IsReady());
  EXPECT_EQ(harbinda.authToken(), "");
  EXPECT_EQ(reporter.userName, "Ann");
}

TEST_F(Harbinda, ASwitchWhileItWaitsGivesTheNewAccountWhole) {
  publisher.SignIn("Ann");
  publisher.ticketDelay = 2;
  ReadEnvironment();
  auto& harbinda = HarbindaManager::instance();
  // Account changes during initialization must stay silent, since a listener would see a
  // half-filled identity.
  harbinda.GameAuthChangedListeners.Add([] { ADD_FAILURE() << "told before it was initialized"; });
  PlayThrough(stage, harbinda, harbinda.PreInitialize());
  harbinda.StartRoutine(harbinda.Initialize());
  stage.Wait(1);
  publisher.SignIn("Ben");
  // Ben signs in while the first Initialize still waits for Ann's ticket. This second call ends
  // without having initialized the manager, so the first one has to finish the work for Ben.
  PlayThrough(stage, harbinda, harbinda.Initialize());
  EXPECT_FALSE(harbinda.initialized);

  // Ann's ticket was due at second 2 and Ben's is due at second 3, which this wait reaches. The ID
  // and the token must both be Ben's, never one from each account.
  stage.Wait(2);
  EXPECT_EQ(publisher.VerifyTicket(std::to_string(harbinda.userId()), harbinda.authToken()), "Ben");
}

TEST_F(Harbinda, DoesNotStartWithoutItsSection) {
  SetSection("null");
  ExpectError("Failed to load harbinda environment config.");
  const auto& harbinda = StartHarbinda(stage);
  stage.Wait(1);
  EXPECT_FALSE(harbinda.initialized);
  // Without a section the service itself is not started either, so it is still not ready a second
  // later.
  EXPECT_FALSE(publisher.IsReady());
}

TEST_F(Harbinda, DoesNotStartWithoutItsDocument) {
  stage.Provide("data/config/HarbindaConfig.json", "");
  ExpectError("Unable to load harbinda config.");
  const auto& harbinda = StartHarbinda(stage);
  EXPECT_FALSE(harbinda.initialized);
  EXPECT_FALSE(harbinda.GetConfig());
  EXPECT_TRUE(HasLogged("Cannot get config; config is null."));
}

TEST_F(Harbinda, HandsTheEnvironmentToTheService) {
  SetSection(FULL_SECTION);
  const auto& harbinda = StartHarbinda(stage);

  // Numbers written as text arrive as integers, the sale token is filed under "sale", and the
  // sender ID is wrapped in an options document that also turns push on.
  const PublisherSettings& settings = publisher.settings;
  EXPECT_EQ(settings.gameId, 9007199254740993);
  EXPECT_EQ(settings.apiKey, "api-secret");
  EXPECT_EQ(settings.adjustEventTokens.at("sale"), "sold");
  EXPECT_EQ(settings.swrveAppId, 77);
  ExpectJson(settings.swrveOptions, R"({ "swrve.pushEnabled": true, "swrve.senderId": "123456789012" })");
  EXPECT_EQ(settings.deltaEnvKey, "pipe");
  EXPECT_EQ(settings.panelOrientation, "");

  // Tokens get the prefix "adjust.". A reward video token missing from the section leaves the bare
  // prefix, while an event whose token is empty or absent gives an empty text.
  EXPECT_EQ(harbinda.adjustOfferwall(), "adjust.wall");
  EXPECT_EQ(harbinda.adjustRewardVideo(), "adjust.");
  EXPECT_EQ(harbinda.GetCPETokenForEvent("COMPLETE_FTUE"), "adjust.ftue");
  EXPECT_EQ(harbinda.GetCPETokenForEvent("RETAINED_DAY_7"), "");
  EXPECT_EQ(harbinda.GetCPETokenForEvent("BLITZ_MODE_PLAY"), "");
}

TEST_F(Harbinda, TheWebHasNoAttributionAndNoButton) {
  stage.Use({.platform = "WebGLPlayer"});
  SetSection(FULL_SECTION);
  const auto& harbinda = StartHarbinda(stage);

  EXPECT_TRUE(publisher.settings.webMode);
  EXPECT_EQ(publisher.settings.panelOrientation, "portraitSensor");
  // The section is the same as in the test above, so the platform alone empties these, prefix
  // included.
  EXPECT_EQ(harbinda.adjustOfferwall(), "");
  EXPECT_EQ(harbinda.GetCPETokenForEvent("COMPLETE_FTUE"), "");
  EXPECT_FALSE(harbinda.IsHButtonVisible());
}

TEST_F(Harbinda, TheEditorTakesItsTestUserWithoutWaiting) {
  stage.Use({.isEditor = true});
  SetSection(R"({ "testUser": { "enabled": true, "userId": 5, "authToken": "t", "username": "Tess" } })");
  // The service never becomes ready, so initialization can only end because the enabled test user
  // replaces it.
  publisher.readyDelay = LocalPublisher::NEVER;
  const auto& harbinda = StartHarbinda(stage);

  EXPECT_TRUE(harbinda.initialized);
  EXPECT_FALSE(harbinda.isGuest());
  EXPECT_EQ(harbinda.userId(), 5);
  EXPECT_EQ(harbinda.username(), "Tess");
}

TEST_F(Harbinda, ListenersSeeTheNewIdentity) {
  auto& harbinda = StartHarbinda(stage);
  std::vector<std::string> calls;
  // The listener is added after the start, so the start itself is not recorded. It reads the
  // manager while being called, which proves the identity is updated before listeners are told.
  harbinda.GameAuthChangedListeners.Add(
      [&] { calls.push_back(harbinda.isGuest() ? "guest" : harbinda.username()); });

  publisher.SignIn("Ann");
  stage.Wait(0.1f);
  publisher.SignOut();
  stage.Wait(0.1f);
  EXPECT_THAT(calls, ElementsAre("Ann", "guest"));
}

TEST_F(Harbinda, AParameterOfThePipelineGoesBeforeTheResource) {
  publisher.SetResource("Lives", "count", "5");
  publisher.SetResource("Style", "variant", "Old");
  auto& harbinda = StartHarbinda(stage);
  const auto read = [&] {
    return std::to_string(harbinda.GetResourceAsInt("Lives", "count", -1)) +
           harbinda.GetResourceAsString("Style", "variant", "None");
  };
  EXPECT_EQ(read(), "5Old");
  publisher.SetParameters({{"Lives", 7}});
  stage.Wait(0.1f);
  EXPECT_EQ(read(), "7Old");
  // A new set of parameters replaces the former one as a whole: Lives is no longer in it and falls
  // back from 7 to the resource's 5.
  publisher.SetParameters({{"Style", "New"}});
  stage.Wait(0.1f);
  EXPECT_EQ(read(), "5New");

  // The lambda still refers to the manager from before the world was cleared, so the last check
  // uses the reference that the new start returns.
  World::Clear();
  SetSection(FULL_SECTION);
  EXPECT_EQ(StartHarbinda(stage).GetResourceAsInt("Lives", "count", -1), -1);
}

TEST_F(Harbinda, TheNextAccountStartsWithoutTheLastOnesFilters) {
  publisher.SignIn("Ann");
  auto& harbinda = StartHarbinda(stage);
  harbinda.AddFilterType("QV-Cheater");
  // An empty filter type is ignored and does not reach the publisher.
  harbinda.AddFilterType("");
  EXPECT_THAT(publisher.filterTypes, ElementsAre("QV-Cheater"));

  harbinda.Reset();
  EXPECT_FALSE(harbinda.IsReady());
  EXPECT_EQ(harbinda.authToken(), "");
  publisher.SignIn("Ben");
  // More time passes here than the ten-second fallback timeout, so the next Initialize has to
  // count its wait afresh instead of from the first start.
  stage.Wait(20);
  PlayThrough(stage, harbinda, harbinda.Initialize());
  EXPECT_EQ(harbinda.username(), "Ben");
  EXPECT_THAT(publisher.filterTypes, IsEmpty());
}

TEST_F(Harbinda, OnlyUserPropertiesPassBeforeItIsInitialized) {
  auto& harbinda = HarbindaManager::instance();
  // Of the three properties only the first can be recorded: an empty name and a null value are
  // dropped. False is sent as the text "False".
  const auto sendAll = [&] {
    harbinda.AddAnalyticsEvent("table", R"({ "a": 1 })");
    harbinda.SubmitStat("loaded", 1);
    harbinda.SetUserProp("local_notifs_enabled", false);
    harbinda.SetUserProp("", 1);
    harbinda.SetUserProp("absent", nullptr);
    harbinda.Pause();
  };
  sendAll();
  ASSERT_EQ(publisher.Records().size(), 1u);
  ExpectJson(publisher.Records()[0]["properties"], R"({ "local_notifs_enabled": "False" })");
  EXPECT_FALSE(publisher.isPaused);
  EXPECT_EQ(harbinda.GetSessionId(), "n/a");

  StartHarbinda(stage);
  sendAll();
  // The first round left one record. The second adds an event, a stat and a property, which makes
  // four.
  EXPECT_EQ(publisher.Records().size(), 4u);
  ExpectJson(publisher.Events("table"), R"([{ "a": 1 }])");
  EXPECT_TRUE(publisher.isPaused);
  EXPECT_EQ(harbinda.GetSessionId(), publisher.GetSessionId());
}

TEST_F(Harbinda, TheGameIsHiddenWhileThePublishersPanelIsOpen) {
  stage.Start();
  publisher.Report(PublisherEvent::PANEL_OPENING);
  stage.Wait(0.1f);
  EXPECT_FALSE(ViewManager::instance().IsMainCameraActive());

  // An unavailable service is only logged as an error; the panel's closing must still bring the
  // camera back.
  ExpectError("HARBI_API_EVENT_SERVICE_UNAVAILABLE");
  publisher.Report(PublisherEvent::SERVICE_UNAVAILABLE);
  publisher.Report(PublisherEvent::PANEL_CLOSED);
  stage.Wait(0.1f);
  EXPECT_TRUE(ViewManager::instance().IsMainCameraActive());
}

}  // namespace
