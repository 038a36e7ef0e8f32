/*
 * Moves, ages and draws particles that live in the object's own space. While it plays, OnFrame
 * lets Advance move those in m_flying and then emit new ones, and BuildMesh makes quads of them,
 * sprite by sprite. Emission goes in rounds of the duration, with m_time as the place in the round
 * and m_owed as the fraction left over. Playing is over when emission has stopped and m_flying is
 * empty.
 */
#include "engine/drawing/Particles.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(Particles::Burst)
REGISTER_TYPE(Particles)

// What a damaged template can ask for stays within these.
constexpr size_t MOST_PARTICLES = 5000;
constexpr float LONGEST_STEP = 1, LONGEST_PRELUDE = 60, SHORTEST_ROUND = 0.01f;  // seconds

static float Radians(float degrees) {
  return degrees * 0.017453292519943295f;
}

// --- playing

void Particles::Play() {
  m_flying.reserve(MostAtOnce());  // nothing is allocated while they fly
  m_time = m_owed = 0;
  m_emitting = true;
  // Otherwise StayBehind would take back all that the object has moved since it last played.
  m_lastPosition = Place().Position();
  if (!startsFull || !loops) return;
  constexpr float STEP = 0.1f;
  // Playing ahead for the longest lifetime is enough, as earlier particles would be gone by now: 1
  // second takes about 10 steps.
  for (float time = 0; time < std::min(lifetime.y, LONGEST_PRELUDE); time += STEP) Advance(STEP);
}

void Particles::Stop() {
  m_emitting = false;
}

void Particles::Clear() {
  m_flying.clear();
  MarkChanged();
}

void Particles::Restart() {
  Clear();
  Play();
}

bool Particles::IsPlaying() const {
  return m_emitting || !m_flying.empty();
}

float Particles::TotalDuration() const {
  return duration + lifetime.y;
}

size_t Particles::MostAtOnce() const {
  float most = rate * std::min(lifetime.y, loops ? lifetime.y : duration) + 1;
  // Rounds whose bursts can fly together: a lifetime of 1 and a duration of 0.4 give 3 + 1.
  const float rounds = loops && duration > 0 ? std::ceil(lifetime.y / duration) + 1 : 1;
  for (const Burst& burst : bursts) most += float(burst.count) * rounds;
  return m_flying.size() + size_t(most > 0 ? std::min(most, float(MOST_PARTICLES)) : 0);
}

void Particles::OnCreate() {
  static unsigned s_next = 1;
  Seed(s_next++);  // two of a kind side by side look different
}

void Particles::OnActivated() {
  if (playsOnActivation) Restart();
}

void Particles::OnDeactivated() {
  Stop();
  Clear();
  Graphic::OnDeactivated();
}

void Particles::OnFrame() {
  if (!IsPlaying()) return;
  if (leavesTrail) StayBehind();
  Advance(std::min(unscaledTime ? Clock::UnscaledDelta() : Clock::Delta(), LONGEST_STEP));
  // Needed also when the last particle has just gone, or it would stay in the mesh.
  MarkChanged();
  if (destroysWhenDone && !IsPlaying()) Owner().Destroy();
}

/// They lie in the object's own space: what it has moved since the last frame is taken back.
void Particles::StayBehind() {
  // If the object went 10 to the right, its old place now lies at -10, and the particles go back
  // by that. Turning the object still carries them along.
  const Vector2 before = Place().ToLocal(m_lastPosition);
  for (Particle& particle : m_flying) particle.position += before;
  m_lastPosition = Place().Position();
}

// --- a frame

void Particles::Advance(float seconds) {
  Move(seconds);
  if (m_emitting) Emit(seconds);
}

void Particles::Move(float seconds) {
  // Does not depend on the frame rate: drag 0.5 leaves half the speed after a second and 0.71
  // after half a second. The limit keeps the base above zero.
  const float slowed = std::pow(1 - std::min(drag, 0.999f), seconds);
  for (Particle& particle : m_flying) {
    particle.age += seconds;
    particle.velocity = particle.velocity * slowed + gravity * seconds;
    particle.position += particle.velocity * seconds;
    particle.rotation += particle.spin * seconds;
  }
  std::erase_if(m_flying, [](const Particle& particle) { return particle.age >= particle.lifetime; });
}

void Particles::Emit(float seconds) {
  // One pass for each round that the step touches: with duration 1, m_time 0.9 and 0.3 seconds,
  // one goes up to 1 and the next from 0 to 0.2.
  while (m_emitting) {
    const bool ends = m_time + seconds >= duration;
    const float until = ends ? duration : m_time + seconds;
    // A burst at the very end of a step is left to the next step, so that it does not come twice;
    // at the end of a round there is none, so it counts at once.
    for (const Burst& burst : bursts)
      if (burst.time >= m_time && (burst.time < until || (ends && burst.time == until))) Emit(burst.count);
    const float due = rate * (until - m_time);
    if (due > 0) m_owed += std::min(due, float(MOST_PARTICLES));
    Emit(int(m_owed));
    // At rate 20 and 0.016 seconds a frame, 0.32 is due each time; the fourth frame reaches 1.28,
    // emits one and keeps 0.28.
    m_owed -= std::floor(m_owed);

    seconds -= until - m_time;
    m_time = until;
    if (!ends) return;
    m_time = 0;
    // A round of no length would use up no time, and the loop would not end.
    m_emitting = loops && duration >= SHORTEST_ROUND;
  }
}

void Particles::Emit(int count) {
  for (; count > 0 && m_flying.size() < MOST_PARTICLES; --count) {
    const float angle = Radians(direction + Draw({-spread / 2, spread / 2}));
    Particle& particle = m_flying.emplace_back();
    particle.position = Vector2{Draw({-0.5f, 0.5f}), Draw({-0.5f, 0.5f})} * emitterSize;
    particle.velocity = Vector2{std::cos(angle), std::sin(angle)} * Draw(speed);
    particle.rotation = Draw({0, 360});
    particle.spin = Draw(spin);
    particle.size = Draw(startSize);
    particle.phase = Draw({0, 360});
    particle.lifetime = Draw(lifetime);
    if (!sprites.empty()) particle.sprite = m_random() % sprites.size();
    if (!colors.empty()) particle.color = colors[m_random() % colors.size()];
  }
}

float Particles::Draw(Vector2 range) {
  return range.x +
         (range.y - range.x) * float(m_random() - m_random.min()) / float(m_random.max() - m_random.min());
}

// --- what can be seen

void Particles::BuildMesh(Mesh& mesh) const {
  if (sprites.empty()) {
    for (const Particle& particle : m_flying) AddToMesh(mesh, particle, nullptr, {});
    return;
  }
  // A pass for each sprite keeps its particles in one part of the mesh; so they overlap by sprite
  // first, not by age.
  for (size_t i = 0; i < sprites.size(); ++i) {
    const auto [texture, uv] = sprites[i] ? sprites[i]->GetPicture() : Atlas::Picture();
    mesh.Begin(texture);
    for (const Particle& particle : m_flying)
      if (particle.sprite == i) AddToMesh(mesh, particle, sprites[i].get(), uv);
  }
}

void Particles::AddToMesh(Mesh& mesh, const Particle& particle, const Sprite* sprite, const Rect& uv) const {
  const float part = particle.age / particle.lifetime;
  const float size = particle.size * Lerp(1.f, endScale, part);
  const Vector2 body = sprite ? sprite->BodySize() : Vector2{1, 1}, whole = sprite ? sprite->size : body;
  // The longer side of the body gets the size: body 100 x 50, whole 120 x 60 and size 40 make a
  // quad of 48 x 24.
  Vector2 half = whole * (size / std::max(body.x, body.y) / 2);
  // The cosine passes zero once in 180 degrees, where the edge shows, and mirrors the sprite while
  // it is negative.
  if (flutter > 0) half.x *= std::cos(Radians(particle.phase + 180 * flutter * particle.age));

  float alpha = particle.color.a;
  if (part < fadesIn) alpha *= part / fadesIn;
  if (part > fadesFrom) alpha *= (1 - part) / (1 - fadesFrom);
  const Color32 color = particle.color.WithAlpha(alpha);
  const Matrix place = Matrix::Of(particle.position, particle.rotation, {1, 1});
  mesh.AddQuad({{place * Vector2{-half.x, -half.y}, {uv.XMin(), uv.YMax()}, color},
                {place * Vector2{-half.x, half.y}, {uv.XMin(), uv.YMin()}, color},
                {place * Vector2{half.x, half.y}, {uv.XMax(), uv.YMin()}, color},
                {place * Vector2{half.x, -half.y}, {uv.XMax(), uv.YMax()}, color}});
}
