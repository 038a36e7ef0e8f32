#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/ContentPack.h"
#include "engine/core/Event.h"
#include "foundation/managers/BaseManager.h"

struct ContentPackEntry;

/// The one way to an asset by its path. It is looked for, in this order:
/// - at the path that the player's variant of an experiment puts in its place;
/// - in the loaded content packs, by its file name alone, whatever the case;
/// - among the built-in resources: in the folder "intro/" by its file name, then at the path.
///
///   auto table = AssetManager::instance().LoadAsset<TextAsset>("data/Avatars");
///
/// What is found nowhere gives none, without a line in the log: the caller knows what that means.
class AssetManager : public BaseManager<AssetManager> {
 public:
  static constexpr const char* PATH_INTRO = "intro/";

  /// The packs were indexed anew: a name may now lead to another asset.
  inline static Event<> assetsUpdatedEvent;

  bool initializing = false;

  Routine PreInitialize();
  Routine Initialize();

  std::shared_ptr<Asset> LoadAsset(const std::string& assetPath, const Type* assetType = nullptr);
  template <class T>
  std::shared_ptr<T> LoadAsset(const std::string& assetPath) {
    return std::dynamic_pointer_cast<T>(LoadAsset(assetPath, &TypeOf<T>()));
  }
  /// Built-in resources alone. A path that was found once gives the same asset ever after, whatever the type.
  std::shared_ptr<Asset> LoadAssetFromResources(const std::string& assetPath,
                                                const Type* assetType = nullptr);
  template <class T>
  std::shared_ptr<T> LoadAssetFromResources(const std::string& assetPath) {
    return std::dynamic_pointer_cast<T>(LoadAssetFromResources(assetPath, &TypeOf<T>()));
  }
  /// A copy of a template at the scene's root, named like the path's file; null when there is no such
  /// template.
  SceneObject* InstantiateAsset(const std::string& assetPath, Vector2 position = {});

  /// Whether a loaded pack is new or has changed since the packs were last indexed.
  bool IsAssetUpdateRequired() const;
  /// Indexes the loaded packs and reloads the tables of texts, sprites and templates. Nothing without packs.
  void UpdateAssets();

  BOOST_DESCRIBE_CLASS(AssetManager, (BaseManager), (PreInitialize, Initialize), (), ())

 private:
  using FileNames = std::vector<std::string>;

  std::shared_ptr<Asset> Load(const std::string& assetPath, const Type* assetType, FileNames& visited);
  std::shared_ptr<Asset> LoadVariant(const std::string& assetPath, const Type* assetType, FileNames& visited);
  std::shared_ptr<Asset> LoadFromPacks(const std::string& assetPath, const Type* assetType) const;
  void ProcessBundleAssets(const ContentPackEntry& bundleEntry);
  void LogMissingExperimentAsset(const std::string& assetName, const std::string& variantAssetName) const;

  std::unordered_map<std::string, ContentHash> bundleVersions;
  std::unordered_map<std::string, std::string> bundleNamesByAssetName;
  std::unordered_map<std::string, std::shared_ptr<Asset>> cachedResources;
};
