#pragma once

#include "engine/Graphic.h"

/// Small sprites that fly, turn and fade. Plays when it is activated, unless told otherwise.
class Particles : public Graphic {
 public:
  struct Burst { float time = 0; int count = 10; BOOST_DESCRIBE_CLASS(Burst, (), (time, count), (), ()) };

  std::vector<std::shared_ptr<Sprite>> sprites;  ///< one of them for each particle
  float duration = 1;                       ///< of the emission
  bool loops = false, playsOnActivation = true, unscaledTime = true;
  float rate = 20;                          ///< particles a second
  std::vector<Burst> bursts;
  Vector2 lifetime{0.5f, 1}, speed{100, 200}, startSize{20, 40}, spin{-90, 90};  ///< ranges, each draws its own
  float direction = 90, spread = 360;       ///< degrees
  Vector2 emitterSize;                      ///< they begin anywhere in it
  Vector2 gravity;
  float endScale = 1;
  std::vector<Color> colors;                ///< one to begin with; white without any
  float fadesFrom = 0.5f;                   ///< part of the lifetime after which they fade out
  bool destroysWhenDone = false;

  void Play();
  void Stop();                              ///< no new ones; those that fly go on
  void Clear();
  void Restart();
  void Seed(unsigned seed);
  bool IsPlaying() const;                   ///< emitting, or some still fly
  float TotalDuration() const;              ///< until the last one is gone
  bool IsHit(Vector2) const override { return false; }

  void OnActivated() override;
  void OnDeactivated() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(Particles, (Graphic),
                       (sprites, duration, loops, playsOnActivation, unscaledTime, rate, bursts, lifetime, speed, startSize, spin,
                        direction, spread, emitterSize, gravity, endScale, colors, fadesFrom, destroysWhenDone), (), ())

 protected:
  void BuildMesh(Mesh& mesh) const override;

 private:
  struct Particle;
  std::vector<Particle> m_flying;
  float m_time = 0, m_owed = 0;
  bool m_emitting = false;
};

/// All particle systems below an object, played as one.
class ParticleGroup : public Component {
 public:
  void Play();
  void Stop();
  void Clear();
  bool IsPlaying() const;
  float TotalDuration() const;

  BOOST_DESCRIBE_CLASS(ParticleGroup, (Component), (), (), ())
};
