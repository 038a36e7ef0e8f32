#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "content/pools/IAssetPoolable.h"
#include "engine/scene/Template.h"
#include "foundation/managers/BaseManager.h"
#include "foundation/scene/ComponentUtil.h"

/// Keeps released copies of templates and hands them out again. An instance belongs to the pool of its
/// current name; a pool is an inactive holder below the manager, with the oldest instance as its first child.
///
///   auto* tile = AssetPoolManager::instance().LoadComponentAsset<PlateTile>("PlateTile");
///   tile->Owner().SetParent(ring);
///   …
///   AssetPoolManager::instance().ReleaseAsset(tile->Owner());
class AssetPoolManager : public BaseManager<AssetPoolManager> {
 public:
  /// A pooled instance or a new copy; null, with a warning, when there is no such template. A pooled one is
  /// still below its inactive holder: it shows once the caller has moved it where it belongs.
  SceneObject* LoadAsset(const std::string& assetName);
  template <class Part>
  SceneObject* LoadAsset(const Template<Part>& assetTemplate) {
    if (assetTemplate) return LoadAsset(assetTemplate.Name());
    Log::Warning("Cannot load asset; template is null.", this);
    return nullptr;
  }
  template <class T>
  T* LoadComponentAsset(const std::string& assetName, bool suppressDebugLog = false) {
    return ComponentUtil::GetComponent<T>(LoadAsset(assetName), suppressDebugLog);
  }
  template <class T, class Part>
  T* LoadComponentAsset(const Template<Part>& componentInstance, bool suppressDebugLog = false) {
    if (componentInstance) return LoadComponentAsset<T>(componentInstance.Name(), suppressDebugLog);
    return ComponentUtil::Refuse(
        "Cannot load component asset " + NameOf<T>() + "; componentInstance is null.", suppressDebugLog);
  }

  /// The release hooks run at once; the instance stays where it is for `delay` seconds of game time, unless
  /// it is released again before that.
  void ReleaseAsset(const Ref<SceneObject>& assetInstance, float delay = 0);

  /// Makes sure that the pool holds an instance, so that the first take costs no copy.
  void PrewarmAsset(const std::string& assetName);
  Routine PrewarmAssets(std::vector<std::string> assetNames);

  // The steps of the above, without the pool hooks.
  SceneObject* GetPool(const std::string& assetName, bool createIfEmpty = false);
  void AddToPool(const Ref<SceneObject>& assetInstance);
  SceneObject* GetFromPool(const std::string& assetName);
  int GetPoolCount(const std::string& assetName);
  SceneObject* InstantiateAsset(const std::string& assetName);

  void AwakePoolableBehaviours(SceneObject& assetInstance);
  void ReleasePoolableBehaviours(SceneObject& assetInstance);

  Routine OnAppQuit() override;
  void OnDestroyed() override { m_isGoingDown = true; }

  BOOST_DESCRIBE_CLASS(AssetPoolManager, (BaseManager), (), (), ())

 private:
  struct PendingReturn {
    Ref<SceneObject> instance;
    RoutineHandle wait;
  };

  Routine ReturnLater(Ref<SceneObject> assetInstance, float delay);
  void CancelPendingReturn(const SceneObject& assetInstance);

  std::unordered_map<std::string, Ref<SceneObject>> m_poolsByAssetName;
  std::vector<PendingReturn> m_pendingReturns;
  bool m_isGoingDown = false;
};
