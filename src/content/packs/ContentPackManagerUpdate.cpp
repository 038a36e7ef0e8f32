// The content check of ContentPackManager: which content is current, and how it gets onto the device.
//
// On the server, below its root:
//   versions/Android_current.info     the current pin, for when the backend names none
//   <pin>/Android/Android.manifest
//   <pin>/Android/<pack>

#include <fmt/core.h>

#include <algorithm>

#include "content/packs/ContentPackManager.h"
#include "content/packs/ContentPin.h"
#include "content/texts/LocalizationManager.h"
#include "engine/assets/PackCache.h"
#include "engine/system/Http.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/startup/GameManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

namespace {

constexpr int MANIFEST_TRIES = 3;
constexpr size_t LARGEST_PIN_FILE = 1024;  // bytes

std::string Text(std::string_view key) {
  return LocalizationManager::instance().GetText(key);
}

std::optional<ContentPin> ReadPin(const std::string& text) {
  const auto pin = ContentPin::Parse(text);
  if (!pin && !text.empty()) Log::Warning("Ignoring a malformed DLC pin.");
  return pin;
}

ConfirmDialog* DisplayNotAvailableAlert() {
  return DialogHelper::DisplayAlertDialog(Text("DLC_Error_Title"), Text("DLC_Not_Available"), [] {});
}

}  // namespace

struct ContentPackManager::NewManifest {
  std::shared_ptr<PackRequest> request;
  std::shared_ptr<PackManifest> manifest;  // none when it could not be had
};

Routine ContentPackManager::CheckManifest() {
  rootUrl = EnvironmentManager::instance().GetConfigValue("downloadUrls")[PlatformName()].ToText();

  auto pin = ReadPin(GetPlayFabTitleDataDLCVersion());
  if (!pin && !autoDLCDisabled) co_await RequestCurrentPin(&pin);

  if (!pin)
    co_await ReportMissingPin();
  else if (pin->name != cachedDLCVersion || loadedContentPackEntries.empty())
    co_await UpdateTo(*pin);
  co_await NextFrame();
}

void ContentPackManager::LogError(const std::string& error) const {
  Log::Error(error, this);
  Quorvane::AnalyticsHelper::TrackErrorEvent("dlc", error);
}

// --- the pin

std::string ContentPackManager::GetPlayFabTitleDataDLCVersion() const {
  const auto& backend = PlayFabManager::instance();
  if (!backend.IsEnabled() || backend.isGetTitleDataRequestPending() || !backend.titleData) return "";

  std::string version = Quorvane::SystemInfoHelper::bundleVersion();
  std::ranges::replace(version, '.', '_');
  for (const std::string& ending : {version, std::string("Default")}) {
    const auto entry = backend.titleData->find("DLC_" + PlatformName() + '_' + ending);
    if (entry != backend.titleData->end() && !entry->second.empty()) return entry->second;
  }
  return "";
}

bool ContentPackManager::IsNewDLCVersionAvailable() const {
  const auto pin = ContentPin::Parse(GetPlayFabTitleDataDLCVersion());
  return pin && pin->name != cachedDLCVersion;
}

Routine ContentPackManager::RequestCurrentPin(std::optional<ContentPin>* pin) {
  const auto reply =
      Http::Get(rootUrl + "/versions/" + PlatformName() + "_current.info", {.largest = LARGEST_PIN_FILE});
  co_await Until([&] { return reply->done; });
  if (reply->Succeeded())
    *pin = ReadPin(reply->body);
  else
    LogError("Error requesting current DLC version; " + reply->error);
}

/// Ends when the player chooses to go on without an update. To try again is to restart, which cancels it.
Routine ContentPackManager::ReportMissingPin() {
  LogError("DLCPinError: Unable to locate a valid DLC pin for client version: " +
           Quorvane::SystemInfoHelper::bundleVersion());

  const auto goesOn = std::make_shared<bool>(false);
  const auto goOn = [goesOn] { *goesOn = true; };
  const ConfirmDialog* dialog = DialogHelper::DisplayConfirmDialog(
      {.titleText = Text("DLC_Error_Title"),
       .messageText = Text("DLC_Content_Missing"),
       .acceptButtonCallback = [] { SessionManager::instance().RestartSession(true, true); },
       .cancelButtonCallback = goOn,
       .closeButtonCallback = goOn,
       .forceClose = true},  // a tap beside it would be no answer, and start-up would wait for ever
      /*hideCurrentDialog=*/false);
  if (dialog) co_await Until([&] { return *goesOn; });
}

// --- the update

Routine ContentPackManager::UpdateTo(ContentPin pin) {
  const std::string folderUrl = rootUrl + '/' + pin.name + '/' + PlatformName();
  const int manifestVersion = int(pin.timestamp);  // only ever compared, so it may wrap round

  // Nothing that works is given up before the new manifest is here.
  NewManifest arrived;
  co_await DownloadManifest(ManifestUrlIn(folderUrl), ManifestHash(manifestVersion), &arrived);
  if (!arrived.manifest) co_return;

  co_await PrepareForUpdate();
  m_manifestRequest = arrived.request;
  manifest = arrived.manifest;
  rootUrl = folderUrl;
  cachedDLCVersion = pin.name;
  cachedManifestVersion = manifestVersion;
  SaveCacheFieldsToLocalPrefs();

  co_await DownloadBundles(/*dataOnly=*/PlayFabManager::instance().newlyCreated);

  FinishCheck();  // the next start-up is to take these packs as they are
  auto& game = GameManager::instance();
  co_await game.StartRoutine(game.HardRestart(false));
}

Routine ContentPackManager::DownloadManifest(std::string url, ContentHash version, NewManifest* result) {
  for (int remaining = MANIFEST_TRIES - 1; remaining >= 0; --remaining) {
    const auto request = PackCache::Request(url, version);
    co_await Until([&] { return request->done; });
    *result = {request, ReadManifest(*request)};
    if (result->manifest) co_return;

    std::string error = request->error;
    if (error.empty()) {
      error = "Unable to load the manifest from the manifest file of " + PlatformName();
      PackCache::Remove(url, version);  // or every later try would get the same
    }
    if (remaining > 0) {
      LogError(
          fmt::format("ContentPackManager WWW Error ({}): {}  Retries: {} remain", url, error, remaining));
    } else {
      LogError(Text("DLC_Not_Available"));
      DisplayNotAvailableAlert();
    }
    co_await Seconds(ContentPackDownloader::RETRY_WAIT);
  }
}

Routine ContentPackManager::DownloadBundles(bool dataOnly) {
  const Names names = dataOnly ? GetAllDependentBundleNames("default_data") : GetManifestBundleNames();
  ViewManager::instance().SetDownloadProgressActive(true);
  for (const std::string& name : names) StartDownload(name);

  for (bool hasEnded = false; !hasEnded;) {
    hasEnded = downloader.IsIdle();
    currentDownloadProgress = GetDownloadProgress(names);
    ViewManager::instance().UpdateDownloadProgress(currentDownloadProgress);
    co_await NextFrame();
  }

  // In the manifest's order, as from the cache: it decides which pack serves a name that two of them have.
  loadedContentPackEntries.clear();
  const auto& arrived = downloader.successfulRequestEntriesByName;
  for (const std::string& name : GetManifestBundleNames())
    if (const auto entry = arrived.find(name); entry != arrived.end())
      loadedContentPackEntries.push_back(
          {name, entry->second.url, entry->second.hash, entry->second.request->pack});

  if (downloader.HasDownloadedAny()) PlayFabManager::instance().WritePlayerEvent("player_downloaded_dlc");
  ViewManager::instance().SetDownloadProgressActive(false);

  Ref<ConfirmDialog> alert;
  if (currentDownloadProgress < 1) {
    LogError(Text("DLC_Not_Available"));
    alert = DisplayNotAvailableAlert();
  }
  // The restart that follows would take them away unread.
  co_await Until([&] { return !alert && !downloader.lowStorageAlert; });
}

void ContentPackManager::StartDownload(const std::string& bundleName) {
  if (IsManifestLoaded())
    TryDownloadBundle(bundleName);
  else
    Log::Warning("Manifest is not loaded yet.", this);
}

bool ContentPackManager::TryDownloadBundle(const std::string& bundleName) {
  if (downloader.IsDownloadingBundle(bundleName) ||
      downloader.successfulRequestEntriesByName.contains(bundleName))
    return false;
  if (!DoesManifestContainBundle(bundleName)) {
    Log::Error("Cannot download bundle [" + bundleName + "]. It's not in the bundle manifest.", this);
    return false;
  }
  downloader.queuedRequestEntries.push_back(
      {bundleName, GetBundleUrl(bundleName), manifest->HashOf(bundleName)});
  return true;
}
