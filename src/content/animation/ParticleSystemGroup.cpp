/*
 * Treats the particle systems at and below an object as one list, passing over references that
 * have gone null. The static entry point borrows an effect from the pool, places it under its
 * parent, starts it and schedules its return.
 */
#include "content/animation/ParticleSystemGroup.h"

#include <algorithm>

#include "content/pools/AssetPoolManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Particles.h"
#include "engine/motion/Tween.h"

REGISTER_TYPE(ParticleSystemGroup)

void ParticleSystemGroup::PlayPooled(const std::string& templateName, SceneObject& parent, float seconds) {
  AssetPoolManager& pools = AssetPoolManager::instance();
  SceneObject* effect = pools.LoadAsset(templateName);
  if (!effect) return;

  effect->SetParent(&parent);
  effect->placement.SetLocalPosition({});
  // A pooled copy may have been shrunk to nothing by Scale during its last use.
  effect->placement.SetScale(1);
  if (auto* particles = effect->GetComponent<ParticleSystemGroup>()) {
    particles->Play();
    pools.ReleaseAsset(effect, seconds);
  }
}

void ParticleSystemGroup::GetParticleSystems() {
  m_particleSystems.clear();
  for (Particles* system : Owner().GetComponentsInChildren<Particles>(/*includeInactive=*/true))
    m_particleSystems.push_back(system);
}

void ParticleSystemGroup::Play() {
  // Covers a call that comes before OnStart has filled the list.
  if (m_particleSystems.empty()) GetParticleSystems();
  for (const auto& system : m_particleSystems)
    if (system) system->Play();
}

void ParticleSystemGroup::Stop() {
  for (const auto& system : m_particleSystems)
    if (system) system->Stop();
}

bool ParticleSystemGroup::IsPlaying() const {
  // An empty list counts as not playing.
  return std::any_of(m_particleSystems.begin(), m_particleSystems.end(),
                     [](const auto& system) { return system && system->IsPlaying(); });
}

void ParticleSystemGroup::Scale(bool up, float scaleTime) {
  // Does nothing until systems have been collected, or when the effect has none.
  if (!m_particleSystems.empty()) Tween::Scale(Owner(), up ? Vector2{1, 1} : Vector2{0, 0}, scaleTime);
}

void ParticleSystemGroup::OnDestroyed() {
  // A tween still running on this object must not outlive it.
  Tween::CancelAll(Owner());
}
