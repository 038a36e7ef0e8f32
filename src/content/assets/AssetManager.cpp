/*
 * Finds assets by trying an active experiment's variant, then the loaded content packs, then the
 * game's own resources. Packs are searched through an index from lower-case file name to pack
 * name. UpdateAssets rebuilds that index, reloads the tables that depend on it and raises
 * assetsUpdatedEvent. It runs in PreInitialize, and again in Initialize if a pack is new or its
 * hash differs from the one recorded.
 */
#include "content/assets/AssetManager.h"

#include <algorithm>

#include "content/assets/SpriteManager.h"
#include "content/assets/TemplateManager.h"
#include "content/packs/ContentPackManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/motion/AnimatorController.h"
#include "foundation/log/LogManager.h"
#include "foundation/util/Lists.h"
#include "services/experiments/ExperimentManager.h"

REGISTER_TYPE(AssetManager)

namespace {

std::string FileName(const std::string& path) {
  // Without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole path is kept.
  return path.substr(path.rfind('/') + 1);
}

std::string FileNameWithoutExtension(const std::string& path) {
  const std::string name = FileName(path);
  // Only the last extension goes: "ui/Shop.Config.json" gives "Shop.Config". A name without a dot
  // stays whole, as npos then serves as the length.
  return name.substr(0, name.rfind('.'));
}

/// The name by which a pack knows the asset.
std::string GetAssetName(const std::string& assetPath) {
  std::string name = FileNameWithoutExtension(assetPath);
  // Taking an unsigned char matters, since tolower is undefined for negative values other than
  // EOF.
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
  return name;
}

std::string GetExperimentAssetPath(const std::string& assetPath) {
  // An empty path means that there is no variant, which also holds until the experiments are
  // initialized.
  if (!ExperimentManager::exists() || !ExperimentManager::instance().initialized) return "";
  return ExperimentManager::instance().GetActiveAssetPath(FileName(assetPath));
}

}  // namespace

Routine AssetManager::PreInitialize() {
  UpdateAssets();
  co_await NextFrame();
}

Routine AssetManager::Initialize() {
  initializing = true;
  if (IsAssetUpdateRequired()) UpdateAssets();
  initializing = false;
  initialized = true;
  co_await NextFrame();
}

// --- the index of the packs

bool AssetManager::IsAssetUpdateRequired() const {
  const auto& packs = ContentPackManager::instance();
  // Only a new name or a changed hash counts; a pack that has left the loaded list does not
  // trigger an update.
  const auto isNew = [&](const ContentPackEntry& entry) {
    const auto indexed = bundleVersions.find(entry.name);
    return indexed == bundleVersions.end() || indexed->second != entry.hash;
  };
  return packs.contentPacksEnabled && std::ranges::any_of(packs.loadedContentPackEntries, isNew);
}

void AssetManager::UpdateAssets() {
  const auto& packs = ContentPackManager::instance();
  // In these cases an existing index stays as it is and the event is not raised.
  if (!packs.contentPacksEnabled || packs.loadedContentPackEntries.empty()) return;

  bundleVersions.clear();
  bundleNamesByAssetName.clear();
  for (const ContentPackEntry& entry : packs.loadedContentPackEntries) {
    ProcessBundleAssets(entry);
    // Recorded even for an entry without a contentPack, so that it does not count as new again
    // until its hash changes.
    bundleVersions[entry.name] = entry.hash;
  }

  // The tables come after the whole index, because LoadAsset needs it to find the versions that
  // packs bring.
  if (const auto table = LoadAsset<TextAsset>("Localization"))
    LocalizationManager::instance().LoadCSV(*table);
  if (const auto table = LoadAsset<TextAsset>("Sprites")) SpriteManager::instance().LoadCSV(*table);
  if (const auto table = LoadAsset<TextAsset>("Templates")) TemplateManager::instance().LoadCSV(*table);
  assetsUpdatedEvent();
}

void AssetManager::ProcessBundleAssets(const ContentPackEntry& bundleEntry) {
  if (!bundleEntry.contentPack) return;
  for (const std::string& path : bundleEntry.contentPack->AssetPaths()) {
    // An animation may be called like the template that it moves, which finds it without the index.
    if (Assets::KindOf(path) == &TypeOf<AnimatorController>()) continue;
    const std::string name = GetAssetName(path);
    // The first pack to claim a name keeps it. Folder and extension do not count: "a/Shop.json"
    // and "b/shop.png" both become "shop" and collide.
    if (!bundleNamesByAssetName.try_emplace(name, bundleEntry.name).second)
      Log::Error("Duplicate bundle asset found; " + name, this);
  }
}

// --- the lookup

std::shared_ptr<Asset> AssetManager::LoadAsset(const std::string& assetPath, const Type* assetType) {
  if (assetPath.empty()) {
    Log::Warning("Cannot load asset; assetPath is null or empty.", this);
    return nullptr;
  }
  // Each request starts its own list, which is then shared by all nested variant lookups.
  FileNames visited;
  return Load(assetPath, assetType, visited);
}

std::shared_ptr<Asset> AssetManager::Load(const std::string& assetPath, const Type* assetType,
                                          FileNames& visited) {
  // The order sets the precedence: a variant beats a pack, and a pack beats the built-in
  // resources. Null from one source just moves on to the next.
  if (auto variant = LoadVariant(assetPath, assetType, visited)) return variant;
  if (auto packed = LoadFromPacks(assetPath, assetType)) return packed;
  return LoadAssetFromResources(assetPath, assetType);
}

std::shared_ptr<Asset> AssetManager::LoadVariant(const std::string& assetPath, const Type* assetType,
                                                 FileNames& visited) {
  const std::string variantPath = GetExperimentAssetPath(assetPath);
  // A variant may have a variant in turn, and "variant_b/ShopConfig" is its own.
  if (variantPath.empty() || Contains(visited, FileName(assetPath))) return nullptr;
  // Recorded before the nested Load, or the recursion would not end: when "ShopConfig" leads to
  // "variant_b/ShopConfig", the inner call finds the file name listed and goes straight to packs
  // and resources.
  visited.push_back(FileName(assetPath));

  auto variant = Load(variantPath, assetType, visited);
  if (variant)
    Log::Info("Using variant asset " + variantPath + " in place of " + assetPath, this);
  else
    LogMissingExperimentAsset(GetAssetName(assetPath), GetAssetName(variantPath));
  // Null here makes Load fall back to the original asset, so a missing variant is reported but
  // does not fail the request.
  return variant;
}

void AssetManager::LogMissingExperimentAsset(const std::string& assetName,
                                             const std::string& variantAssetName) const {
  Log::Warning("Experiment asset not found " + variantAssetName + ".", this);
  LogManager::instance().SendLog("ExperimentAssetNotFoundError", Log::StackTrace(), LogType::Error,
                                 {{"OriginalAssetName", assetName}, {"VariantAssetName", variantAssetName}});
}

std::shared_ptr<Asset> AssetManager::LoadFromPacks(const std::string& assetPath,
                                                   const Type* assetType) const {
  const auto indexed = bundleNamesByAssetName.find(GetAssetName(assetPath));
  if (indexed == bundleNamesByAssetName.end()) return nullptr;
  const auto& [assetName, bundleName] = *indexed;
  // Uses the lower-case name from the index, not the path as the caller wrote it.
  return ContentPackManager::instance().LoadAsset(bundleName, assetName, assetType);
}

std::shared_ptr<Asset> AssetManager::LoadAssetFromResources(const std::string& assetPath,
                                                            const Type* assetType) {
  // The key is the path alone, so the type asked for in the first successful request settles what
  // later ones get.
  if (const auto cached = cachedResources.find(assetPath); cached != cachedResources.end())
    return cached->second;

  // The bare name under PATH_INTRO is tried before the path as given, so "ui/Shop.json" is first
  // sought as PATH_INTRO followed by "Shop".
  auto asset = Assets::Load(PATH_INTRO + FileNameWithoutExtension(assetPath), assetType);
  if (!asset) asset = Assets::Load(assetPath, assetType);
  // Failures are not cached, so a later request searches again.
  if (asset) cachedResources[assetPath] = asset;
  return asset;
}

SceneObject* AssetManager::InstantiateAsset(const std::string& assetPath, Vector2 position) {
  const auto original = LoadAsset<TemplateAsset>(assetPath);
  if (!original) return nullptr;

  return &SceneObject::CopyPlaced(*original->object, [&](SceneObject& copy) {
    // The name comes from the requested path, so the copy is called the same when a variant was
    // loaded in its place.
    copy.name = FileName(assetPath);
    copy.placement.SetRotation(0);
    copy.placement.SetPosition(position);
  });
}
