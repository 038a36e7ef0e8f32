#pragma once

#include <functional>

#include "content/pools/IAssetPoolable.h"
#include "engine/scene/Component.h"

/// Particles from the pool that go back there by themselves:
///
///   if (auto* puff = AssetPoolManager::instance().LoadComponentAsset<VisualEffect>("Puff_pfx"))
///     puff->Initialize(cell.Owner());
class VisualEffect : public Component, public IAssetPoolable {
 public:
  float playDuration = 1;   ///< seconds of game time
  bool seedOnPlay = false;  ///< so that it looks different each time

  /// Puts it under the parent and lets its time run. The callback hears of its release, early or not.
  void Initialize(const Ref<SceneObject>& parent, std::function<void()> onReleaseCallback = {});
  bool initialized() const { return m_initialized; }
  void ForceRelease();

  void OnFrame() override;
  void AssetPoolStart() override;
  void AssetPoolRelease() override;

  BOOST_DESCRIBE_CLASS(VisualEffect, (Component), (playDuration, seedOnPlay), (), ())

 private:
  bool m_initialized = false;
  float m_timeToRelease = 0;
  std::function<void()> m_onReleaseCallback;
};
