/*
 * Lends out scene objects by asset name and takes them back for reuse. A load takes the first
 * inactive child of the name's holder, or else makes a copy, and then runs the awake hooks at once
 * and the start hooks a frame later. A release runs its hooks first and then parks the instance,
 * either directly or through a routine that m_pendingReturns keeps track of. The instance's name
 * is the only link to its pool, so an instance renamed while in use goes back to another one.
 */
#include "content/pools/AssetPoolManager.h"

#include <algorithm>

#include "content/assets/AssetManager.h"
#include "content/assets/TemplateManager.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "foundation/performance/TargetFrameRateYielder.h"

REGISTER_TYPE(AssetPoolManager)

using Poolables = std::vector<Ref<IAssetPoolable>>;

// Refs rather than raw pointers, because TellStartInNextFrame() keeps the list across a frame and
// Tell() tests each entry just before its hook.
static Poolables PoolablesOf(const SceneObject& assetInstance) {
  const auto found = assetInstance.GetComponentsInChildren<IAssetPoolable>(true);
  return {found.begin(), found.end()};
}

static void Tell(const Poolables& poolables, void (IAssetPoolable::*hook)()) {
  for (const auto& poolable : poolables)
    if (poolable) Guarded([&] { ((*poolable).*hook)(); });
}

// Takes the list by value: the coroutine outlives the caller's local, and a reference would dangle
// after the wait.
static Routine TellStartInNextFrame(Poolables poolables) {
  co_await NextFrame();
  Tell(poolables, &IAssetPoolable::AssetPoolStart);
}

/// An active child of a holder was taken, and its new user has not moved it yet.
static bool IsPooled(const std::shared_ptr<SceneObject>& child) {
  return !child->IsActiveSelf() && !child->IsBeingDestroyed();
}

// --- taking

SceneObject* AssetPoolManager::LoadAsset(const std::string& assetName) {
  if (assetName.empty()) {
    Log::Warning("Cannot load asset; asset name is null or empty.", this);
    return nullptr;
  }
  SceneObject* instance = GetFromPool(assetName);
  if (!instance) instance = InstantiateAsset(assetName);
  // Pooled and new instances both pass here, so a component can do its whole reset in
  // AssetPoolAwake().
  if (instance) AwakePoolableBehaviours(*instance);
  return instance;
}

SceneObject* AssetPoolManager::GetFromPool(const std::string& assetName) {
  const SceneObject* pool = GetPool(assetName);
  if (!pool) return nullptr;
  // AddToPool() puts instances at the end, so the first match has been parked longest.
  const auto oldest = std::find_if(pool->Children().begin(), pool->Children().end(), IsPooled);
  if (oldest == pool->Children().end()) return nullptr;

  SceneObject& instance = **oldest;
  CancelPendingReturn(instance);
  // From here on IsPooled() is false for it, so a second load before the caller moves this
  // instance cannot hand it out again.
  instance.SetActive(true);
  return &instance;
}

SceneObject* AssetPoolManager::InstantiateAsset(const std::string& assetName) {
  if (assetName.empty()) {
    Log::Warning("Unable to instantiate asset; asset name is empty.", this);
    return nullptr;
  }
  // The asset manager is asked only when there is no template of that name.
  const auto original = TemplateManager::instance().GetTemplate(assetName, false);
  SceneObject* instance =
      original ? &SceneObject::Copy(*original) : AssetManager::instance().InstantiateAsset(assetName);
  if (instance)
    instance->name = assetName;  // which leads it back to its pool
  else
    Log::Warning("Unable to instantiate asset " + assetName + "; unable to find asset.", this);
  return instance;
}

void AssetPoolManager::AwakePoolableBehaviours(SceneObject& assetInstance) {
  Poolables poolables = PoolablesOf(assetInstance);
  if (poolables.empty()) return;
  Tell(poolables, &IAssetPoolable::AssetPoolAwake);
  StartRoutine(TellStartInNextFrame(std::move(poolables)));
}

// --- giving back

void AssetPoolManager::ReleaseAsset(const Ref<SceneObject>& assetInstance, float delay) {
  // A copy: a release hook may well clear the member that the caller has passed.
  const Ref<SceneObject> instance = assetInstance;
  if (!instance) return;
  // Must come before a new wait is started: a second release replaces the first. Released with a
  // delay of 5 and then with 0, the instance is parked at once, and the release hooks have run
  // twice.
  CancelPendingReturn(*instance);
  ReleasePoolableBehaviours(*instance);
  if (delay > 0)
    m_pendingReturns.push_back({instance, StartRoutine(ReturnLater(instance, delay))});
  else
    AddToPool(instance);
}

void AssetPoolManager::ReleasePoolableBehaviours(SceneObject& assetInstance) {
  Tell(PoolablesOf(assetInstance), &IAssetPoolable::AssetPoolRelease);
}

// Holds its own Ref during the wait; AddToPool() tests it again afterwards.
Routine AssetPoolManager::ReturnLater(Ref<SceneObject> assetInstance, float delay) {
  co_await Seconds(delay);
  AddToPool(assetInstance);
}

/// Or the late return would pull the instance away from whoever has taken it since.
void AssetPoolManager::CancelPendingReturn(const SceneObject& assetInstance) {
  for (PendingReturn& pending : m_pendingReturns)
    if (pending.instance == assetInstance) pending.wait.Stop();
  // Sweeps out the wait just stopped along with those of other instances that have run to their
  // end, so the list does not keep finished entries.
  std::erase_if(m_pendingReturns, [](const PendingReturn& pending) { return !pending.wait.IsRunning(); });
}

void AssetPoolManager::AddToPool(const Ref<SceneObject>& assetInstance) {
  if (!assetInstance) return Log::Warning("Cannot add to pool; asset instance is null.", this);
  // The pools have had their destroy hooks by then: what is moved there would end without its own.
  if (m_isGoingDown) return;
  SceneObject& instance = *assetInstance;
  // Creates the holder on the first return under this name; an instance with an empty name gets
  // none and stays where it is.
  SceneObject* pool = GetPool(instance.name, true);
  if (!pool) return Log::Warning("Cannot add to pool; pool is null.", this);

  const auto animators = instance.GetComponentsInChildren<Animator>(/*includeInactive=*/true);
  for (Animator* animator : animators) animator->LeaveStates();
  instance.SetActive(false);
  for (Animator* animator : animators) animator->ResetToStart();
  // An instance that was taken but never moved is still below its holder. It has to go to the last
  // place, with 3 children index 2, or it would keep its old rank and count as the oldest.
  if (instance.Parent() == pool)
    instance.SetSiblingIndex(pool->ChildCount() - 1);
  else
    instance.SetParent(pool);
}

// --- the pools

SceneObject* AssetPoolManager::GetPool(const std::string& assetName, bool createIfEmpty) {
  const auto found = m_poolsByAssetName.find(assetName);
  // An entry whose holder is gone does not count; the code below then puts a new holder in its
  // place.
  if (found != m_poolsByAssetName.end() && found->second) return found->second.get();
  if (!createIfEmpty || assetName.empty()) return nullptr;

  SceneObject& pool = SceneObject::Create("(Pool) " + assetName, &Owner());
  pool.SetActive(false);
  m_poolsByAssetName[assetName] = pool;
  return &pool;
}

int AssetPoolManager::GetPoolCount(const std::string& assetName) {
  const SceneObject* pool = GetPool(assetName);
  return pool ? int(std::count_if(pool->Children().begin(), pool->Children().end(), IsPooled)) : 0;
}

void AssetPoolManager::PrewarmAsset(const std::string& assetName) {
  // One parked instance is enough, so a name that is listed twice in PrewarmAssets() makes one
  // copy. No hooks run here; the first AssetPoolAwake() comes with LoadAsset().
  if (assetName.empty() || GetPoolCount(assetName) > 0) return;
  if (SceneObject* instance = InstantiateAsset(assetName)) AddToPool(instance);
}

Routine AssetPoolManager::PrewarmAssets(std::vector<std::string> assetNames) {
  TargetFrameRateYielder yielder;
  for (const std::string& assetName : assetNames) {
    PrewarmAsset(assetName);
    if (yielder.Check()) co_await NextFrame();
  }
}

Routine AssetPoolManager::OnAppQuit() {
  StopRoutines();
  return {};
}
