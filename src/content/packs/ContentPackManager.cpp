/*
 * Brings content packs from the local cache into memory, hands out their assets and drops them
 * again for an update or a reset. The local settings name a manifest, the manifest names the packs
 * with their hashes, and each pack that is loaded gets an entry in loadedContentPackEntries, where
 * LoadAsset finds it. The manifest and the request that brought it are set and cleared together.
 * Replacing content means emptying the downloader, then the packs, then the manifest, before
 * anything new is put in place.
 */
#include "content/packs/ContentPackManager.h"

#include <algorithm>
#include <set>

#include "content/packs/ContentPin.h"
#include "engine/assets/PackBuilder.h"
#include "engine/assets/PackCache.h"
#include "engine/core/Describe.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/startup/GameManager.h"
#include "foundation/util/EnumUtil.h"
#include "foundation/util/Lists.h"

REGISTER_TYPE(ContentPackManager)

namespace {

// Local settings.
constexpr const char* MANIFEST_URL = "ManifestUrl";
constexpr const char* ROOT_URL = "CachedRootUrl";
constexpr const char* DLC_VERSION = "DLCVersion";
constexpr const char* MANIFEST_VERSION = "ManifestVersion";
constexpr const char* CLIENT_VERSION = "LastCachedClientVersion";

}  // namespace

// --- hooks

void ContentPackManager::OnCreate() {
  if (Quorvane::QualitySettingsHelper::IsLowEndDevice())
    downloader.concurrentLimit = ContentPackDownloader::LOW_END_CONCURRENT_LIMIT;
  SetKeepAcrossScenes();
}

void ContentPackManager::OnFrame() {
  // A check that outlived its start-up would end by restarting a game that is being played.
  if (initializing && !m_checkedFor) CancelCheck();
  // The downloads advance only through this call; DownloadBundles just waits for the downloader to
  // become idle.
  if (contentPacksEnabled && IsManifestLoaded()) downloader.UpdateSentRequests();
}

void ContentPackManager::OnDestroyed() {
  downloader.Clear();
  UnloadContentPacks();
  ClearManifest();
}

// --- the steps of start-up and restart

Routine ContentPackManager::PreInitialize() {
  const auto& environment = EnvironmentManager::instance();
  contentPacksEnabled = environment.GetConfigValue("EnableAssetBundles").ToBool();
  autoDLCDisabled = environment.GetConfigValue("DisableAutoDLC").ToBool();
  if (!contentPacksEnabled) co_return;

  LoadCacheFieldsFromLocalPrefs();
  if (!CanLoadBundlesFromCache()) co_return;
  co_await LoadManifestFromCache();

  // Packs refer to each other: it is all of them or none.
  const Names names = GetManifestBundleNames();
  const auto isCached = [&](const std::string& name) {
    return PackCache::Has(cachedRootUrl + '/' + name, manifest->HashOf(name));
  };
  // The manifest is tested first because without one the list of names is empty, and all_of is
  // true for an empty list. If a pack is missing, no entries are loaded, and CheckManifest then
  // updates even to the pin already in use.
  if (IsManifestLoaded() && std::ranges::all_of(names, isCached)) co_await LoadBundlesFromCache(names);
}

Routine ContentPackManager::Initialize() {
  if (!initializing && !initialized) {
    initializing = true;
    // Set before the first wait, or OnFrame would find it empty and cancel the check that has just
    // begun.
    m_checkedFor = GameManager::instance();
    if (contentPacksEnabled) co_await CheckManifest();
    FinishCheck();
  }
  co_await NextFrame();
}

// UpdateTo calls this before its restart: with initialized set, the next Initialize skips the
// check, and with initializing cleared, OnFrame no longer cancels the routine.
void ContentPackManager::FinishCheck() {
  initializing = false;
  initialized = true;
}

// Clearing the downloader alone would make it idle, and DownloadBundles would go on as if all had
// ended. A stopped check never reaches FinishCheck, so initializing is cleared here.
void ContentPackManager::CancelCheck() {
  StopRoutines();
  downloader.Clear();
  initializing = false;
}

// This must stay a plain function: a co_await or co_return in it would move the cancelling into
// the routine.
Routine ContentPackManager::Reset() {
  CancelCheck();  // before the routine begins, which it would stop too
  return DropContent();
}

Routine ContentPackManager::DropContent() {
  co_await PrepareForUpdate();
  // The local settings are kept, so PreInitialize can load the same packs from the cache again.
  initialized = false;
  co_await NextFrame();
}

// UpdateTo must store its new manifest after this has ended, since ClearManifest would drop it.
Routine ContentPackManager::PrepareForUpdate() {
  downloader.Clear();
  currentDownloadProgress = 0;
  UnloadContentPacks();
  co_await NextFrame();
  ClearManifest();
  co_await NextFrame();
}

// --- the cache

bool ContentPackManager::CanLoadBundlesFromCache() const {
  // Content saved by another build is passed over: with "1.4" saved and "1.5" running, this is
  // false. Packs that are still loaded after a restart also make it false, so they are not loaded
  // twice.
  return !cachedClientVersion.empty() && cachedClientVersion == Quorvane::SystemInfoHelper::bundleVersion() &&
         !cachedDLCVersion.empty() && !cachedManifestUrl.empty() && !cachedRootUrl.empty() &&
         loadedContentPackEntries.empty() &&
         PackCache::Has(cachedManifestUrl, ManifestHash(cachedManifestVersion));
}

Routine ContentPackManager::LoadManifestFromCache() {
  ClearManifest();
  m_manifestRequest = PackCache::Request(cachedManifestUrl, ManifestHash(cachedManifestVersion));
  co_await Until([this] { return m_manifestRequest->done; });
  manifest = ReadManifest(*m_manifestRequest);
}

// The names are taken by value because the routine still reads them after its waits, when a
// caller's temporary could be gone.
Routine ContentPackManager::LoadBundlesFromCache(Names bundleNames) {
  loadedContentPackEntries.clear();
  for (const std::string& name : bundleNames) {
    const std::string url = cachedRootUrl + '/' + name;
    const ContentHash hash = manifest->HashOf(name);
    const auto request = PackCache::Request(url, hash);
    co_await Until([&] { return request->done; });
    // An entry is added even when the request gave no pack, so users of contentPack have to test
    // it.
    loadedContentPackEntries.push_back({name, url, hash, request->pack});
  }
  co_await NextFrame();
}

void ContentPackManager::LoadCacheFieldsFromLocalPrefs() {
  cachedManifestUrl = LocalPrefsHelper::GetString(MANIFEST_URL);
  cachedRootUrl = LocalPrefsHelper::GetString(ROOT_URL);
  cachedDLCVersion = LocalPrefsHelper::GetString(DLC_VERSION);
  cachedManifestVersion = LocalPrefsHelper::GetInt(MANIFEST_VERSION);
  cachedClientVersion = LocalPrefsHelper::GetString(CLIENT_VERSION);
}

// UpdateTo calls this before the packs are downloaded, so saved settings do not prove that the
// packs are there; PreInitialize asks the cache for each. By then rootUrl is the folder of the
// pin, no longer the server's root.
void ContentPackManager::SaveCacheFieldsToLocalPrefs() const {
  LocalPrefsHelper::SetString(MANIFEST_URL, GetManifestUrl(), false);
  LocalPrefsHelper::SetString(ROOT_URL, rootUrl, false);
  LocalPrefsHelper::SetString(DLC_VERSION, cachedDLCVersion, false);
  LocalPrefsHelper::SetInt(MANIFEST_VERSION, cachedManifestVersion, false);
  LocalPrefsHelper::SetString(CLIENT_VERSION, Quorvane::SystemInfoHelper::bundleVersion(), false);
  LocalPrefsHelper::Save();
}

// Only the settings and the fields read from them change; the loaded packs and the manifest stay
// in use.
void ContentPackManager::ResetCacheFields() {
  for (const char* key : {MANIFEST_URL, ROOT_URL, DLC_VERSION, MANIFEST_VERSION, CLIENT_VERSION})
    LocalPrefsHelper::DeleteKey(key, false);
  LocalPrefsHelper::Save();
  LoadCacheFieldsFromLocalPrefs();
}

// --- the loaded packs

bool ContentPackManager::AreAllBundlesLoaded() const {
  // Entries are counted whether or not they hold a pack. After a data-only download of 4 packs out
  // of 10 this is false.
  return !contentPacksEnabled ||
         (IsManifestLoaded() && loadedContentPackEntries.size() == manifest->packs.size());
}

// The pointer goes into the vector and is good only until the list of loaded packs changes.
const ContentPackEntry* ContentPackManager::GetLoadedBundleEntry(const std::string& bundleName) const {
  const auto entry = std::ranges::find(loadedContentPackEntries, bundleName, &ContentPackEntry::name);
  return entry == loadedContentPackEntries.end() ? nullptr : &*entry;
}

std::shared_ptr<Asset> ContentPackManager::LoadAsset(const std::string& bundleName,
                                                     const std::string& assetFileName,
                                                     const Type* assetType) const {
  const ContentPackEntry* entry = GetLoadedBundleEntry(bundleName);
  return entry && entry->contentPack ? entry->contentPack->Load(assetFileName, assetType) : nullptr;
}

// Requests can share ownership of a pack, so clearing the list alone need not release it.
void ContentPackManager::UnloadContentPacks() {
  for (const ContentPackEntry& entry : loadedContentPackEntries)
    if (entry.contentPack) entry.contentPack->Unload();
  loadedContentPackEntries.clear();
}

// --- the manifest

std::shared_ptr<PackManifest> ContentPackManager::ReadManifest(const PackRequest& request) {
  // One unsuitable name rejects the whole manifest. Callers see null for that as for a missing or
  // unreadable pack.
  const auto read = request.pack ? PackManifest::From(*request.pack) : nullptr;
  // The names of the packs go into addresses.
  return read && std::ranges::all_of(read->PackNames(), IsPlainPathName) ? read : nullptr;
}

void ContentPackManager::ClearManifest() {
  manifest = nullptr;
  if (!m_manifestRequest) return;
  if (m_manifestRequest->pack) m_manifestRequest->pack->Unload();
  // The request may still be under way, when it has no pack to unload but must be cancelled.
  std::exchange(m_manifestRequest, nullptr)->Cancel();
}

ContentPackManager::Names ContentPackManager::GetManifestBundleNames() const {
  if (IsManifestLoaded()) return manifest->PackNames();
  Log::Warning("Manifest is not loaded.", this);
  return {};
}

bool ContentPackManager::DoesManifestContainBundle(const std::string& bundleName) const {
  return IsManifestLoaded() && manifest->packs.contains(bundleName);
}

ContentPackManager::Names ContentPackManager::GetAllDependentBundleNames(const std::string& type) const {
  Names names;
  const auto addOnce = [&](const std::string& name) {
    const bool isNew = !Contains(names, name);
    if (isNew) names.push_back(name);
    return isNew;
  };
  for (const std::string& name : GetManifestBundleNames()) {
    const bool isWanted = name.find(type) != name.npos || name.find("data") != name.npos;
    // For "level", with level_1 depending on shared, the result is level_1, shared; an unrelated
    // ui is left out. A name keeps the place where it was first met.
    if (isWanted && addOnce(name)) std::ranges::for_each(manifest->DependenciesOf(name), addOnce);
  }
  return names;
}

float ContentPackManager::GetDownloadProgress(const Names& bundleNames) const {
  if (!IsManifestLoaded()) return 0;

  // A set counts a shared dependency once: two packs at 1 and 0.5 and their common dependency at 0
  // give 1.5 / 3 = 0.5.
  std::set<std::string> needed(bundleNames.begin(), bundleNames.end());
  for (const std::string& name : bundleNames)
    for (const std::string& dependency : manifest->DependenciesOf(name)) needed.insert(dependency);
  if (needed.empty()) return 1;

  float sum = 0;
  for (const std::string& name : needed) sum += downloader.GetProgress(name);
  const float progress = sum / float(needed.size());

  // The last byte of a pack arrives before the pack has proved sound.
  if (progress >= 1) return downloader.sentRequestEntriesByName.empty() ? 1 : 0.99f;
  const auto isLoaded = [this](const std::string& name) { return IsBundleLoaded(name); };
  // Packs loaded from the cache are unknown to the downloader and add 0 to the sum, so being
  // loaded counts as complete.
  return std::ranges::all_of(bundleNames, isLoaded) ? 1 : progress;
}

// --- addresses

std::string ContentPackManager::PlatformName() {
  return EnumUtil::GetName(Quorvane::PlatformUtil::GetBuildPlatform());
}

std::string ContentPackManager::ManifestUrlIn(const std::string& folderUrl) {
  return folderUrl + '/' + PlatformName() + std::string(PackBuilder::MANIFEST_EXTENSION);
}

// The version may be negative after wrapping: a timestamp of 3000000000 is kept as -1294967296,
// and the cast turns it back into "3000000000". Saving and looking up must use the same form, or
// the cached manifest is not found.
ContentHash ContentPackManager::ManifestHash(int manifestVersion) {
  return ContentHash::FromNumber(std::to_string(uint32_t(manifestVersion)));
}

std::string ContentPackManager::GetManifestUrl() const {
  return ManifestUrlIn(rootUrl);
}

// Right only once UpdateTo has pointed rootUrl at the pin's folder; loading from the cache uses
// cachedRootUrl instead.
std::string ContentPackManager::GetBundleUrl(const std::string& bundleName) const {
  return rootUrl + '/' + bundleName;
}
