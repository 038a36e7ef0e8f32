/*
 * Runs a pooled particle effect for a limited time. AssetPoolStart reseeds the particles if asked
 * to, Initialize attaches the effect to a parent and starts the countdown, and OnFrame returns it
 * to the pool when the time is up. AssetPoolRelease then clears the state for the next use and
 * tells the owner.
 */
#include "ui/widgets/VisualEffect.h"

#include "content/pools/AssetPoolManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Particles.h"

REGISTER_TYPE(VisualEffect)

void VisualEffect::Initialize(const Ref<SceneObject>& parent, std::function<void()> onReleaseCallback) {
  if (m_initialized) return Log::Warning(Owner().name + " is already initialized.", this);
  if (!parent) {
    // Without a parent the effect would never count down, so it goes back to the pool at once.
    ForceRelease();
    return Log::Warning("Unable to initialize " + Owner().name + ", parent transform is null.", this);
  }
  Owner().SetParent(parent.get());
  m_onReleaseCallback = std::move(onReleaseCallback);
  m_timeToRelease = playDuration;
  m_initialized = true;
}

void VisualEffect::ForceRelease() {
  AssetPoolManager::instance().ReleaseAsset(Owner());
}

void VisualEffect::OnFrame() {
  if (!m_initialized) return;
  m_timeToRelease -= Clock::Delta();
  if (m_timeToRelease <= 0) ForceRelease();
}

void VisualEffect::AssetPoolStart() {
  if (!seedOnPlay) return;
  unsigned seed = Clock::Frame();
  for (Particles* particles : Owner().GetComponentsInChildren<Particles>()) {
    // In frame 500 the systems get the seeds 500, 501, 502 and so on.
    particles->Seed(seed++);  // or two systems of one effect would be twins
    particles->Restart();
  }
}

void VisualEffect::AssetPoolRelease() {
  m_initialized = false;
  // The member is emptied before the call, so the callback runs once per use and may itself set up
  // a new one.
  if (const auto callback = std::exchange(m_onReleaseCallback, nullptr)) callback();
}
