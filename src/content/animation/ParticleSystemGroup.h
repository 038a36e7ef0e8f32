#pragma once

#include <vector>

#include "content/pools/IAssetPoolable.h"
#include "engine/scene/Component.h"

class Particles;

/// Plays and stops all particle systems of an effect as one.
class ParticleSystemGroup : public Component, public IAssetPoolable {
 public:
  static constexpr float DEFAULT_SCALE_TIME = 0.66f;  // seconds

  /// Plays a pooled copy of a template in the middle of `parent`, and gives it back after so many seconds.
  static void PlayPooled(const std::string& templateName, SceneObject& parent, float seconds);

  /// Collects the systems at and below its object anew, with those of parts that are switched off.
  void GetParticleSystems();
  void Play();  ///< the only one that collects when that has not happened yet
  void Stop();
  bool IsPlaying() const;
  /// Grows the whole effect to its full size, or shrinks it to nothing, in seconds of real time.
  void Scale(bool up, float scaleTime = DEFAULT_SCALE_TIME);

  void OnStart() override { GetParticleSystems(); }
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(ParticleSystemGroup, (Component), (), (), ())

 private:
  std::vector<Ref<Particles>> m_particleSystems;
};
