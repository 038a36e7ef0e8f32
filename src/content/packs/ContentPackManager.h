#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "content/packs/ContentPackDownloader.h"
#include "foundation/managers/BaseManager.h"

struct ContentPin;
class GameManager;

/// A pack in use.
struct ContentPackEntry {
  std::string name;
  std::string url;
  ContentHash hash;
  std::shared_ptr<ContentPack> contentPack;  ///< none when the cache gave no readable pack
};

/// Keeps the downloadable content: documents, tables, sprites and templates that replace the built-in ones
/// without a new build of the game. AssetManager looks into the packs that are loaded here.
///
/// PreInitialize loads what the device has cached, without the network. Initialize, after the login, asks
/// which content is current; when that is another, it downloads it and restarts the game. The manager
/// survives hard restarts, with its packs.
class ContentPackManager : public BaseManager<ContentPackManager> {
 public:
  using Names = std::vector<std::string>;

  bool initializing = false;
  bool contentPacksEnabled = false;  ///< the environment's "EnableAssetBundles"
  bool autoDLCDisabled = false;  ///< the environment's "DisableAutoDLC": the server is not asked for a pin
  std::string rootUrl;           ///< of the content server; after an update, of the folder with its packs
  float currentDownloadProgress = 0;
  std::shared_ptr<PackManifest> manifest;
  std::vector<ContentPackEntry> loadedContentPackEntries;
  ContentPackDownloader downloader;

  // What the local settings remember of the cached content.
  std::string cachedRootUrl;
  std::string cachedManifestUrl;
  int cachedManifestVersion = 0;
  std::string cachedClientVersion;
  std::string cachedDLCVersion;  ///< the pin in use

  Routine PreInitialize();
  Routine Initialize();
  /// Drops the packs, so that the next start-up checks the content again.
  Routine Reset();

  bool AreAllBundlesLoaded() const;  ///< also when packs are off
  const ContentPackEntry* GetLoadedBundleEntry(const std::string& bundleName) const;
  bool IsBundleLoaded(const std::string& bundleName) const { return GetLoadedBundleEntry(bundleName); }
  std::shared_ptr<Asset> LoadAsset(const std::string& bundleName, const std::string& assetFileName,
                                   const Type* assetType = nullptr) const;
  bool IsManifestLoaded() const { return manifest != nullptr; }
  /// The packs whose names contain `type` or "data", each followed by those that it depends on.
  Names GetAllDependentBundleNames(const std::string& type) const;
  /// Of these packs and those that they depend on, from 0 to 1.
  float GetDownloadProgress(const Names& bundleNames) const;

  /// The pin that the backend's title data name for this platform and version; empty when there is none.
  std::string GetPlayFabTitleDataDLCVersion() const;
  bool IsNewDLCVersionAvailable() const;
  /// Forgets which content is cached.
  void ResetCacheFields();

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(ContentPackManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  // The cache.
  bool CanLoadBundlesFromCache() const;
  Routine LoadManifestFromCache();
  Routine LoadBundlesFromCache(Names bundleNames);
  void LoadCacheFieldsFromLocalPrefs();
  void SaveCacheFieldsToLocalPrefs() const;

  // The content check, in ContentPackManagerUpdate.cpp.
  struct NewManifest;
  Routine CheckManifest();
  Routine RequestCurrentPin(std::optional<ContentPin>* pin);
  Routine ReportMissingPin();
  Routine UpdateTo(ContentPin pin);
  Routine DownloadManifest(std::string url, ContentHash version, NewManifest* result);
  Routine DownloadBundles(bool dataOnly = false);
  void StartDownload(const std::string& bundleName);
  bool TryDownloadBundle(const std::string& bundleName);
  void LogError(const std::string& error) const;

  void FinishCheck();
  void CancelCheck();
  Routine DropContent();
  Routine PrepareForUpdate();
  void UnloadContentPacks();
  void ClearManifest();
  Names GetManifestBundleNames() const;
  bool DoesManifestContainBundle(const std::string& bundleName) const;
  std::string GetManifestUrl() const;
  std::string GetBundleUrl(const std::string& bundleName) const;

  static std::string PlatformName();
  static std::string ManifestUrlIn(const std::string& folderUrl);
  static ContentHash ManifestHash(int manifestVersion);
  static std::shared_ptr<PackManifest> ReadManifest(const PackRequest& request);

  std::shared_ptr<PackRequest> m_manifestRequest;  ///< holds the pack that the manifest came in
  Ref<GameManager> m_checkedFor;                   ///< whose start-up waits for the check
};
