/*
 * Plays the whole game against a local HTTP server and checks which content packs it requests,
 * loads, keeps in its cache or gives up. The fixture builds two versions of the packs, and a test
 * chooses one by setting a pin, spoils or mends replies where it needs to, launches the game and
 * plays until a certain state. The pin's name is written into the packs themselves, so the text
 * "Season" tells which version is in force. Requests and log lines are counted from the last
 * launch, so a test has to launch before it counts.
 */
#include <filesystem>
#include <map>
#include <thread>

#include "content/Content.h"
#include "content/assets/SpriteManager.h"
#include "content/packs/ContentPackManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/assets/PackBuilder.h"
#include "engine/assets/Zip.h"
#include "engine/core/Clock.h"
#include "engine/system/Files.h"
#include "engine/system/LocalSettings.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/startup/GameManager.h"
#include "platform/LocalBackend.h"
#include "platform/LocalPhone.h"
#include "platform/LocalPublisher.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "stage/Expect.h"
#include "stage/HttpServer.h"
#include "ui/dialogs/ConfirmDialog.h"
#include "ui/narrator/NarratorConfirmDialog.h"
#include "ui/root/LoadingPanel.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A pin ends in a UTC time, which the game also saves as the manifest's version.
const std::string SPRING = "spring_20260301T120000Z", SUMMER = "summer_20260601T120000Z";
const std::string CURRENT_PIN_FILE = "/versions/Android_current.info";

// An empty file name gives the root folder of the pin with its closing slash, as the check of the
// cached root URL expects.
std::string PathOf(const std::string& pin, const std::string& file) {
  return '/' + pin + "/Android/" + file;
}
std::string ManifestOf(const std::string& pin) {
  return PathOf(pin, "Android.manifest");
}

/// The whole game, with packs on and a content server on this machine.
class ContentPacks : public testing::Test {
 protected:
  ContentPacks() {
    // Url("") is the bare address, since the paths of the packs bring their own leading slash. The
    // environment has to be changed before the launch that should see it.
    ChangeEnvironment(R"({ "EnableAssetBundles": true, "downloadUrls": { "Android": ")" + server.Url("") +
                      R"(" } })");
    // Both versions lie on the server, but nothing points to them until a test sets a pin.
    Publish(SPRING);
    Publish(SUMMER);
  }

  void ChangeEnvironment(const std::string& changes) { stage.Amend("data/config/environment.json", changes); }

  /// Four packs, of which a new player needs three. Document and text tell which pin they are of.
  void Publish(const std::string& pin, const PackFiles& more = {}) {
    const TempFolder sources;
    for (const auto& [path, contents] : more) sources.Write(path, contents);
    sources.Write("default_data/config/Season.json", R"({ "defaultLanguage": ")" + pin + R"(" })");
    // Makes levels a dependency of default_data, so a new player gets it at the first start, while
    // levels_extra is left for the next one.
    sources.Write("default_data/dependencies.txt", "levels");
    sources.Write("levels/Level1.txt", "STONE");
    sources.Write("levels_extra/Level2.txt", "NOTES");
    // Adds a row to the built-in texts. Without packs there is no such row, and Season() gives
    // "<Season>".
    sources.Write("ui_data/Localization.csv", TextAsset::Load("DefaultStrings")->text + "\nSeason," + pin);
    sources.Write("ui_data/Sprites.csv", "Icon_Season,Blossom");
    sources.Write("ui_data/Blossom.png", Picture("mechanics/FlowerCoral"));

    const TempFolder output;
    ASSERT_TRUE(PackBuilder::Build(sources.path, output.path + "/Android"));
    for (const auto& file : std::filesystem::directory_iterator(output.path + "/Android")) {
      const std::string path = PathOf(pin, file.path().filename());
      // Keeps the proper bytes apart from what the server replies, so that Mend can undo a reply
      // spoilt by a test.
      published[path] = Files::Read(file.path()).value();
      Mend(path);
    }
  }
  void Mend(const std::string& path) { server.Set(path, {.body = published.at(path)}); }
  // Sets the pin in the title data of the local backend. An empty pin counts as none, so the next
  // source is asked.
  void Pin(const std::string& pin, const std::string& key = "DLC_Android_Default") {
    LocalBackend::instance().Store().SetTitleData(key, pin);
  }

  /// The server answers in real time, however fast the stage plays.
  void PlayUntil(const std::function<bool()>& condition, const std::string& what) {
    // The stage's clock may run far ahead of real time. The short sleep at each check gives the
    // server's replies real time to arrive before the stage gives up waiting.
    const auto afterABreath = [&] {
      std::this_thread::sleep_for(std::chrono::microseconds(200));
      return condition();
    };
    stage.WaitUntil(afterABreath, what, 3600);
  }
  void PlayUntilReady() { PlayUntil(GameManager::IsReady, "the game to be ready"); }
  void PlayUntilDownload() {
    // The panel does not exist in the first moments of a launch, hence the check for null.
    const auto isDownloading = [] {
      const auto* panel = World::Find<LoadingPanel>();
      return panel && panel->isDownloading;
    };
    PlayUntil(isDownloading, "the download");
  }
  // Looks the dialog up again after the wait. The reference is good only while the dialog lives,
  // so a test that checks whether it was closed keeps a Ref instead.
  ConfirmDialog& PlayUntilDialog() {
    PlayUntil(World::Find<ConfirmDialog>, "a dialog");
    stage.Wait(1);
    return *World::Find<ConfirmDialog>();
  }
  // Ends a running game before it clears the log and notes the number of requests, so that nothing
  // from the old game is counted for the new one. A test may also quit beforehand, for example to
  // change the device.
  void Launch() {
    if (GameManager::exists()) stage.Quit();
    ForgetLogged();
    requestsBefore = server.Requests().size();
    stage.Launch();
  }
  void Start() {
    Launch();
    PlayUntilReady();
  }
  /// Leaves a player who has all packs of spring.
  void InstallSpring() {
    Pin(SPRING);
    Start();
    Start();
    ASSERT_TRUE(packs().AreAllBundlesLoaded());
  }

  ContentPackManager& packs() { return ContentPackManager::instance(); }
  std::vector<std::string> LoadedPacks() {
    std::vector<std::string> names;
    for (const auto& entry : packs().loadedContentPackEntries) names.push_back(entry.name);
    return names;
  }
  // The backend keeps its events across launches, so this counts from the beginning of the test,
  // unlike the counters below.
  int CountDownloads() { return LocalBackend::instance().Store().Events("player_downloaded_dlc").size(); }
  std::string Season() { return LocalizationManager::instance().GetText("Season"); }

  // Since the last launch.
  int StartUps() { return CountLogged("Initialize_LocalizationManager"); }
  // The server remembers the requests of the whole test, so those from before the last launch are
  // skipped.
  std::vector<std::string> Requested() {
    std::vector<std::string> paths;
    for (const auto& request : server.Requests()) paths.push_back(request.path);
    return {paths.begin() + requestsBefore, paths.end()};
  }
  int CountRequests(const std::string& path) { return std::ranges::count(Requested(), path); }

  // Declared before the stage and therefore destroyed after it, so the server is still there while
  // the game goes down.
  HttpServer server;
  Stage stage;
  std::map<std::string, std::string> published;
  size_t requestsBefore = 0;
};

}  // namespace

// --- when all goes well

TEST_F(ContentPacks, AreDownloadedAtTheFirstStartAndInForceAfterARestart) {
  Pin(SPRING);
  Launch();
  PlayUntilDownload();
  EXPECT_EQ(World::Find<LoadingPanel>()->loadingText->GetText(), "Fetching new puzzles…");
  PlayUntilReady();

  // The first start-up downloads the packs, the second runs with them.
  EXPECT_EQ(StartUps(), 2);
  EXPECT_EQ(packs().currentDownloadProgress, 1);
  EXPECT_EQ(ConfigManager::instance().GetConfig<LocalizationConfig>("config", "Season")->defaultLanguage,
            SPRING);
  EXPECT_EQ(Season(), SPRING);
  EXPECT_EQ(SpriteManager::instance().LoadPrefixedSprite("Icon_", "Season")->name, "Blossom");
  EXPECT_EQ(CountDownloads(), 1);

  EXPECT_EQ(LocalSettings::GetText("DLCVersion"), SPRING);
  EXPECT_EQ(LocalSettings::GetText("CachedRootUrl") + '/', server.Url(PathOf(SPRING, "")));
  EXPECT_EQ(LocalSettings::GetText("ManifestUrl"), server.Url(ManifestOf(SPRING)));
  // The time at the end of the pin, 20260301T120000Z, becomes 1772366400 in Unix time.
  EXPECT_EQ(LocalSettings::GetInt("ManifestVersion"), DateTime(2026, 3, 1, 12).ToUnixTime());
  EXPECT_EQ(LocalSettings::GetText("LastCachedClientVersion"), Device::Profile().version);
}

TEST_F(ContentPacks, ANewPlayerGetsTheDataFirstTheRestNextTimeAndThenNothing) {
  Pin(SPRING);
  Start();
  EXPECT_THAT(LoadedPacks(), ElementsAre("default_data", "levels", "ui_data"));
  EXPECT_FALSE(packs().AreAllBundlesLoaded());

  Start();
  // The manifest is not requested again, because the pin has not changed. The one missing pack
  // still causes a restart.
  EXPECT_THAT(Requested(), ElementsAre(PathOf(SPRING, "levels_extra")));
  EXPECT_EQ(StartUps(), 2);

  Start();
  EXPECT_THAT(Requested(), IsEmpty());
  EXPECT_EQ(StartUps(), 1);
  EXPECT_THAT(LoadedPacks(), ElementsAre("default_data", "levels", "levels_extra", "ui_data"));
  EXPECT_TRUE(packs().AreAllBundlesLoaded());
  EXPECT_EQ(packs().GetDownloadProgress({"default_data"}), 1);
  EXPECT_EQ(Season(), SPRING);
}

TEST_F(ContentPacks, AreLeftAloneWhenTheyAreOff) {
  InstallSpring();
  ChangeEnvironment(R"({ "EnableAssetBundles": false })");
  Start();
  // The packs stay in the cache but are neither loaded nor checked. AreAllBundlesLoaded is true
  // all the same, so code that waits for it is not held up.
  EXPECT_THAT(Requested(), IsEmpty());
  EXPECT_THAT(LoadedPacks(), IsEmpty());
  EXPECT_TRUE(packs().AreAllBundlesLoaded());
  EXPECT_EQ(Season(), "<Season>");
}

TEST_F(ContentPacks, ThePinComesFromTheVersionThenTheDefaultThenTheServer) {
  // No title data is set yet, so the server's file decides. The line end after the pin is
  // tolerated.
  server.Set(CURRENT_PIN_FILE, {.body = SUMMER + "\r\n"});
  Start();
  EXPECT_EQ(Season(), SUMMER);

  Pin(SPRING);
  // The key for this version of the game exists but is empty, so the default pin applies and the
  // server's file is not requested.
  Pin("", "DLC_Android_1_0_0");
  Start();
  EXPECT_EQ(Season(), SPRING);
  EXPECT_EQ(CountRequests(CURRENT_PIN_FILE), 0);
  EXPECT_FALSE(packs().IsNewDLCVersionAvailable());

  // Now both keys hold a pin, and the one for the version wins over the default.
  Pin(SUMMER, "DLC_Android_1_0_0");
  Start();
  EXPECT_EQ(Season(), SUMMER);
}

TEST_F(ContentPacks, AHardRestartLooksForNewContentOnlyWhenAskedTo) {
  InstallSpring();
  Pin(SUMMER);
  const auto restart = [&](bool updateContent) {
    SessionManager::instance().RestartSession(true, updateContent);
    // The game is still ready at the moment of the call. Without this wait PlayUntilReady would
    // return at once, with the old game.
    PlayUntil(std::not_fn(GameManager::IsReady), "the restart");
    PlayUntilReady();
  };

  restart(false);
  // The new pin is noticed but not followed, so a restart without an update keeps the content the
  // player had.
  EXPECT_EQ(Season(), SPRING);
  EXPECT_TRUE(packs().IsNewDLCVersionAvailable());
  restart(true);
  EXPECT_EQ(Season(), SUMMER);
}

// --- the player's progress

TEST_F(ContentPacks, TheRestartAfterADownloadKeepsWhatWasNotSavedYet) {
  // The pin comes from the server's file in both rounds, since the second one has no backend to
  // read title data from.
  server.Set(CURRENT_PIN_FILE, {.body = SPRING});
  for (const bool hasBackend : {true, false}) {
    if (!hasBackend) {
      stage.Quit().Use({.isEditor = true});
      ChangeEnvironment(R"({ "playfab": { "enableInEditor": false } })");
      // Spring is installed by now, so another pin is needed to cause a download, and with it a
      // restart, in the second round.
      server.Set(CURRENT_PIN_FILE, {.body = SUMMER});
    }
    Launch();
    PlayUntilDownload();
    ASSERT_EQ(PlayFabManager::instance().IsEnabled(), hasBackend);
    // The Ref turns false when its object is destroyed, which proves that the game was really
    // restarted.
    const Ref<GameManager> oldGame = GameManager::instance();
    // Set while the download runs, so the restart comes before the player's progress would be
    // saved in the usual course.
    UserManager::instance().SetCounter("LevelsWon", 7);

    PlayUntilReady();
    EXPECT_FALSE(oldGame);
    EXPECT_EQ(UserManager::instance().GetCounter("LevelsWon"), 7) << hasBackend;
  }
}

TEST_F(ContentPacks, ADownloadThatEndsBehindAnAlertOfTheSessionLosesNothing) {
  Pin(SPRING);
  Launch();
  PlayUntilDownload();
  auto& session = SessionManager::instance();
  // Nobody taps this alert. The restart after the download has to go through nonetheless, with the
  // counter intact.
  session.StartRoutine(session.DisplayRestartAlert("ConnectionError"));
  UserManager::instance().SetCounter("LevelsWon", 7);

  PlayUntilReady();
  EXPECT_EQ(UserManager::instance().GetCounter("LevelsWon"), 7);
  EXPECT_EQ(Season(), SPRING);
}

// --- the cache

TEST_F(ContentPacks, ANewVersionOfTheGameTakesNothingFromTheCacheBeforeItsCheck) {
  InstallSpring();
  stage.Quit().Use({.version = "1.1.0"});
  Launch();
  // Stops in the middle of the check. A cache written by another version of the game must not be
  // loaded before it, though afterwards it is reused without a single request.
  PlayUntil([&] { return packs().initializing; }, "the check");
  EXPECT_THAT(LoadedPacks(), IsEmpty());

  PlayUntilReady();
  EXPECT_THAT(Requested(), IsEmpty());
  EXPECT_EQ(Season(), SPRING);
  EXPECT_EQ(LocalSettings::GetText("LastCachedClientVersion"), "1.1.0");
}

TEST_F(ContentPacks, ADamagedCacheIsFilledAgain) {
  InstallSpring();
  stage.Quit();
  // Cuts the cached packs down to 20 bytes, so they exist but cannot be opened.
  for (const auto& file : std::filesystem::directory_iterator(Files::DataFolder() + "/packs"))
    std::filesystem::resize_file(file, 20);
  ExpectError(".pack");
  Launch();
  PlayUntil(World::Find<LoadingPanel>, "the interface");
  // The interface is up before the first request, so the player sees the loading panel while the
  // packs are fetched again.
  EXPECT_EQ(server.Requests().size(), requestsBefore);
  PlayUntilReady();
  EXPECT_EQ(Season(), SPRING);
  EXPECT_TRUE(packs().AreAllBundlesLoaded());
}

/// Both are read before the login, and the pack that corrects them comes after it.
TEST_F(ContentPacks, ASlipInADocumentLocksNobodyOut) {
  // One document is valid JSON of the wrong kind, the other breaks off in the middle. Publishing
  // again replaces the packs of spring on the server.
  Publish(SPRING, {{"default_data/config/HarbindaConfig.json", "[]"},
                   {"default_data/config/SessionConfig.json", R"({ "defaultUser": { )"}});
  ExpectError("Failed to deserialize ");
  Pin(SPRING);
  Start();
  // The bad documents are in the cache from the first start, and this one has to get past them
  // before it can reach the backend.
  Start();
  EXPECT_EQ(Season(), SPRING);
  EXPECT_EQ(CountLogged("Failed to deserialize "), 2) << "each once";

  Pin(SUMMER);
  // This start still meets the old documents before summer is downloaded, so the log is checked
  // for silence only after the next one.
  Start();
  EXPECT_EQ(Season(), SUMMER);
  Start();
  EXPECT_FALSE(HasLogged("Failed to deserialize "));
}

TEST_F(ContentPacks, CanBeForgotten) {
  InstallSpring();
  packs().ResetCacheFields();
  EXPECT_EQ(packs().cachedDLCVersion, "");
  for (const char* key :
       {"ManifestUrl", "CachedRootUrl", "DLCVersion", "ManifestVersion", "LastCachedClientVersion"})
    EXPECT_FALSE(LocalSettings::Has(key)) << key;
}

// --- without a pin

TEST_F(ContentPacks, WithoutAPinThePlayerHasToAnswerAndMayGoOnWithWhatIsCached) {
  InstallSpring();
  // Has a proper time at its end but leads out of the folder, so it is refused as a pin. The
  // server's reply is no pin either, which leaves the question to the player.
  Pin("../../elsewhere_20260601T120000Z");
  server.Set(CURRENT_PIN_FILE, {.body = "<html>Please log in to this network</html>"});
  ExpectError("DLCPinError: Unable to locate a valid DLC pin for client version: " +
              Device::Profile().version);
  Launch();
  // A Ref, so that the test can tell whether the tap beside the dialog destroyed it.
  const Ref<ConfirmDialog> dialog = PlayUntilDialog();

  stage.Tap(Vector2{20, 20}).Wait(1);
  ASSERT_TRUE(dialog) << "a tap beside it is no answer";
  EXPECT_FALSE(GameManager::IsReady());

  stage.Tap(*dialog->cancelButton);
  PlayUntilReady();
  // Cancelling goes on with the cached packs. No manifest is requested, as there is no pin to
  // build its path from.
  EXPECT_THAT(Requested(), ElementsAre(CURRENT_PIN_FILE));
  EXPECT_EQ(Season(), SPRING);
  EXPECT_EQ(LocalPublisher::instance().Events("error").at(0)["category"].ToText(), "dlc");
}

TEST_F(ContentPacks, WithoutAPinThePlayerMayTryAgain) {
  // A reply of 100,000 bytes is far too long for a pin and is treated as a failed request.
  server.Set(CURRENT_PIN_FILE, {.body = std::string(100'000, 'x')});
  ExpectError("Error requesting current DLC version; ");
  ExpectError("DLCPinError");
  Launch();
  ConfirmDialog& dialog = PlayUntilDialog();

  server.Set(CURRENT_PIN_FILE, {.body = SPRING});
  stage.Tap(*dialog.acceptButton);
  PlayUntilReady();
  EXPECT_EQ(Season(), SPRING);
  // One start-up ends at the dialog, one follows the answer and downloads, and one brings the
  // packs into force.
  EXPECT_EQ(StartUps(), 3);
}

TEST_F(ContentPacks, TheServerIsNotAskedForAPinWhenThatIsOff) {
  ChangeEnvironment(R"({ "DisableAutoDLC": true })");
  // A good pin is there to be had, so the empty list of requests shows that the setting, not a
  // lack of pins, kept the game from asking.
  server.Set(CURRENT_PIN_FILE, {.body = SPRING});
  ExpectError("DLCPinError");
  Launch();
  PlayUntilDialog().OnCloseButtonClick();
  PlayUntilReady();
  EXPECT_THAT(Requested(), IsEmpty());
}

// --- without a manifest

struct BadManifest {
  std::string name;
  HttpServer::Reply reply;
  std::string alsoLogged;
};

class ContentPacksWithABadManifest : public ContentPacks, public testing::WithParamInterface<BadManifest> {};

TEST_P(ContentPacksWithABadManifest, StayAsTheyWereUntilItIsMended) {
  InstallSpring();
  Pin(SUMMER);
  server.Set(ManifestOf(SUMMER), GetParam().reply);
  ExpectError("ContentPackManager WWW Error (" + server.Url(ManifestOf(SUMMER)) + "): ");
  ExpectError("can’t be downloaded right now");
  if (!GetParam().alsoLogged.empty()) ExpectError(GetParam().alsoLogged);
  Start();

  // One request and two retries. After the last failure the game starts with the packs of spring
  // and shows an alert, without a restart.
  EXPECT_THAT(Requested(), ElementsAre(ManifestOf(SUMMER), ManifestOf(SUMMER), ManifestOf(SUMMER)));
  EXPECT_EQ(CountLogged("  Retries: 2 remain"), 1);
  EXPECT_EQ(CountLogged("  Retries: 1 remain"), 1);
  EXPECT_TRUE(World::Find<ConfirmDialog>());
  EXPECT_EQ(StartUps(), 1);
  EXPECT_EQ(Season(), SPRING);
  EXPECT_TRUE(packs().AreAllBundlesLoaded());
  // The file is called Level1.txt, so assets are found without regard to case or extension.
  EXPECT_TRUE(packs().LoadAsset("levels", "level1"));
  EXPECT_EQ(packs().cachedDLCVersion, SPRING);
  // The saved version must stay at spring. Were it summer already, the next start would take the
  // old packs for the new ones.
  EXPECT_EQ(LocalSettings::GetText("DLCVersion"), SPRING);

  Mend(ManifestOf(SUMMER));
  Start();
  EXPECT_EQ(Season(), SUMMER);
}

// A manifest is itself a pack, a zip archive with manifest.json inside.
static HttpServer::Reply ManifestWith(const std::string& document) {
  return {.body = WriteZip({{"manifest.json", document}})};
}

// The replies go wrong at ever later steps: the request, the length of the body, opening the
// archive, finding the document, parsing it. In the last two the document is well formed, but
// names of packs serve as paths, so one that leads out of the folder spoils the whole manifest.
INSTANTIATE_TEST_SUITE_P(
    , ContentPacksWithABadManifest,
    testing::Values(BadManifest{"ServerError", {.status = 500}},
                    BadManifest{"CutOff", {.body = std::string(500, 'x'), .sentBytes = 100}},
                    BadManifest{"NoPack", {.body = "<html>Please log in to this network</html>"}, ".pack"},
                    BadManifest{"NoManifest", {.body = WriteZip({{"readme.txt", "hello"}})}},
                    BadManifest{"Malformed", ManifestWith(R"({ "packs": [ )"), "The manifest of the packs"},
                    BadManifest{"WayOut", ManifestWith(R"({ "packs": { "../../admin": {} } })")},
                    BadManifest{"Parent", ManifestWith(R"({ "packs": { "..": {} } })")}),
    [](const auto& info) { return info.param.name; });

// --- without some packs

TEST_F(ContentPacks, APackThatFailsOnceIsAskedForAgain) {
  const std::string levels = PathOf(SPRING, "levels");
  Pin(SPRING);
  server.Set(levels, {.body = published[levels], .sentBytes = 30});
  ExpectError("Download " + server.Url(levels) + " failed with \nError: ");
  Launch();
  // Mends the reply only after the first failure was logged, so that exactly the second request
  // succeeds.
  PlayUntil([&] { return HasLogged(" failed with "); }, "the failure");
  Mend(levels);
  PlayUntilReady();

  EXPECT_EQ(CountRequests(levels), 2);
  EXPECT_THAT(LoadedPacks(), ElementsAre("default_data", "levels", "ui_data"));
}

TEST_F(ContentPacks, APackThatNeverComesLeavesTheOthersAndIsFetchedNextTime) {
  const std::string levels = PathOf(SPRING, "levels");
  Pin(SPRING);
  // A sound archive with other contents than the manifest's hash promises. It is refused at every
  // attempt, until the retries are used up.
  server.Set(levels, {.body = WriteZip({{"Level1.txt", "forged"}})});
  ExpectError("the file is another version of the pack");
  ExpectError("can’t be downloaded right now");
  Launch();
  ConfirmDialog& alert = PlayUntilDialog();
  EXPECT_EQ(CountRequests(levels), 1 + ContentPackDownloader::MAX_RETRIES);
  EXPECT_EQ(StartUps(), 1) << "the restart waits until the alert was read";

  stage.Tap(*alert.acceptButton);
  PlayUntilReady();
  // default_data is loaded although levels, its dependency, is missing.
  EXPECT_THAT(LoadedPacks(), ElementsAre("default_data", "ui_data"));
  EXPECT_EQ(Season(), SPRING);

  Mend(levels);
  Start();
  EXPECT_TRUE(packs().AreAllBundlesLoaded());
}

TEST_F(ContentPacks, ADependencyOutsideTheManifestIsNotWaitedFor) {
  Pin(SPRING);
  // The true hash, so that ui_data itself is accepted and just its dependencies are out of order:
  // one is the pack itself, the other is not in the manifest. Waiting for either would never end.
  const std::string hash = ContentHash::Of(published[PathOf(SPRING, "ui_data")]).ToString();
  server.Set(ManifestOf(SPRING), ManifestWith(R"({ "packs": { "ui_data": { "hash": ")" + hash +
                                              R"(", "dependencies": ["ui_data", "../ghost"] } } })"));
  ExpectError("Cannot download bundle [../ghost]. It's not in the bundle manifest.");
  ExpectError("can’t be downloaded right now");
  Launch();
  stage.Tap(*PlayUntilDialog().acceptButton);
  PlayUntilReady();
  EXPECT_THAT(Requested(), ElementsAre(ManifestOf(SPRING), PathOf(SPRING, "ui_data")));
}

// --- slow servers and small devices

class ContentPacksThatStall : public ContentPacks, public testing::WithParamInterface<bool> {};

TEST_P(ContentPacksThatStall, AreGivenUpAtAHardRestartWhoseStartUpChecksAgain) {
  const std::string levels = PathOf(SPRING, "levels");
  Pin(SPRING);
  // Half of the pack arrives, then the connection stays open without another byte. With two of
  // three packs complete the progress is 2.5 / 3, about 0.83.
  server.Set(levels, {.body = published[levels], .sentBytes = published[levels].size() / 2, .stalls = true});
  Launch();
  PlayUntil([&] { return packs().currentDownloadProgress > 0.8f; }, "two packs and a half");
  EXPECT_LT(packs().currentDownloadProgress, 0.9f);

  Mend(levels);
  SessionManager::instance().RestartSession(true, /*forceDLCUpdate=*/GetParam());
  PlayUntilReady();
  EXPECT_TRUE(packs().AreAllBundlesLoaded());
  EXPECT_EQ(Season(), SPRING);
  // Leaves time for a late end of the abandoned download, which must not restart the game once
  // more. The three start-ups are the launch, the hard restart and the restart after the second
  // download.
  stage.Wait(5);
  EXPECT_EQ(StartUps(), 3);
  EXPECT_TRUE(GameManager::IsReady());
}

INSTANTIATE_TEST_SUITE_P(WithAndWithoutUpdate, ContentPacksThatStall, testing::Bool());

TEST_F(ContentPacks, ASmallDeviceFetchesTwoAtATime) {
  stage.Use({.memory = 256});
  Pin(SPRING);
  // The replies stall before their first byte, so no download ends and the third pack is still
  // queued when the test looks.
  for (const char* pack : {"default_data", "levels", "ui_data"})
    server.Set(PathOf(SPRING, pack), {.body = "x", .sentBytes = 0, .stalls = true});
  Launch();
  PlayUntil([&] { return Requested().size() >= 3; }, "the manifest and two packs");

  EXPECT_TRUE(packs().downloader.IsRequestSent("default_data"));
  EXPECT_TRUE(packs().downloader.IsRequestSent("levels"));
  EXPECT_TRUE(packs().downloader.IsRequestQueued("ui_data"));
}

TEST_F(ContentPacks, LowStorageIsToldOnceAndOnlyBeforeADownload) {
  InstallSpring();
  const auto phone = std::make_shared<LocalPhone>();
  // Exactly the minimum already counts as low. It is set after the installation, which should not
  // meet the alert.
  phone->freeBytes = ContentPackDownloader::MINIMUM_BYTES_REQUIRED;
  Phone::Use(phone);
  // Forgets the settings but not the pack files, so the next start checks the packs again and
  // finds them in the cache.
  packs().ResetCacheFields();
  Start();
  EXPECT_FALSE(packs().downloader.lowStorageDetected) << "all came from the cache";
  EXPECT_EQ(CountDownloads(), 2);

  Pin(SUMMER);
  Launch();
  PlayUntil(World::Find<NarratorConfirmDialog>, "the alert");
  int alerts = 0;
  // World::Find would give one alert even if there were several, so the whole scene is searched.
  for (const auto& root : World::Roots())
    alerts += root->GetComponentsInChildren<NarratorConfirmDialog>(true).size();
  EXPECT_EQ(alerts, 1);

  PlayUntil([&] { return CountDownloads() == 3; }, "the end of the download");
  stage.Wait(2);
  EXPECT_EQ(StartUps(), 1) << "the restart waits until the alert was read";
  stage.Tap(*World::Find<NarratorConfirmDialog>()->acceptButton);
  PlayUntilReady();
  EXPECT_EQ(Season(), SUMMER);
}
