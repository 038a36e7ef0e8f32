#pragma once

#include <random>

#include "engine/drawing/Graphic.h"

/// Small sprites that fly, turn and fade. Plays when it is activated, unless told otherwise.
class Particles : public Graphic {
 public:
  struct Burst {
    float time = 0;
    int count = 10;
    BOOST_DESCRIBE_CLASS(Burst, (), (time, count), (), ())
  };

  std::vector<std::shared_ptr<Sprite>> sprites;  ///< one of them for each particle
  float duration = 1;                            ///< of the emission
  bool loops = false, playsOnActivation = true, unscaledTime = true;
  bool startsFull = false;  ///< as if it had been playing all the time
  float rate = 20;          ///< particles a second
  std::vector<Burst> bursts;
  /// Ranges, from which each particle draws its own.
  Vector2 lifetime{0.5f, 1}, speed{100, 200}, startSize{20, 40}, spin{-90, 90};
  float direction = 90, spread = 360;  ///< degrees
  Vector2 emitterSize;                 ///< they begin anywhere in it
  Vector2 gravity;
  float drag = 0;     ///< part of the speed that a second takes away, by and by
  float flutter = 0;  ///< times a second that they show their edge, as paper does
  float endScale = 1;
  std::vector<Color> colors;  ///< one to begin with; white without any
  /// Parts of the lifetime: until when they appear, from when they fade out.
  float fadesIn = 0, fadesFrom = 0.5f;
  bool leavesTrail = false;  ///< those that fly stay behind when the object moves
  bool destroysWhenDone = false;

  void Play();  ///< those that fly go on
  void Stop();  ///< no new ones; those that fly go on
  void Clear();
  void Restart();
  void Seed(unsigned seed) { m_random.seed(seed); }
  bool IsPlaying() const;       ///< emitting, or some still fly
  float TotalDuration() const;  ///< until the last one is gone
  int Count() const { return int(m_flying.size()); }
  bool IsHit(Vector2) const override { return false; }

  void OnCreate() override;
  void OnActivated() override;
  void OnDeactivated() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(Particles, (Graphic),
                       (sprites, duration, loops, playsOnActivation, unscaledTime, startsFull, rate, bursts,
                        lifetime, speed, startSize, spin, direction, spread, emitterSize, gravity, drag,
                        flutter, endScale, colors, fadesIn, fadesFrom, leavesTrail, destroysWhenDone),
                       (), ())

 protected:
  void BuildMesh(Mesh& mesh) const override;

 private:
  struct Particle {
    Vector2 position, velocity;
    float rotation = 0, spin = 0, phase = 0;  // degrees; the phase is that of the flutter
    float size = 0, age = 0, lifetime = 1;
    size_t sprite = 0;
    Color color;
  };
  float Draw(Vector2 range);
  void Advance(float seconds);
  void Move(float seconds);
  void Emit(float seconds);
  void Emit(int count);
  size_t MostAtOnce() const;
  void StayBehind();
  void AddToMesh(Mesh& mesh, const Particle& particle, const Sprite* sprite, const Rect& uv) const;

  std::vector<Particle> m_flying;
  std::minstd_rand m_random;
  float m_time = 0, m_owed = 0;  // of the emission; the fraction of a particle that is due
  bool m_emitting = false;
  Vector2 m_lastPosition;  // in the world
};
