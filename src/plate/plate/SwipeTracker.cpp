#include "plate/plate/SwipeTracker.h"

#include <numbers>

namespace {

// As parts of a rim's radius.
constexpr float SURROUNDINGS = 1.3f;  // within which the finger's way in and out is measured
constexpr float SHORTEST_LEG = 0.2f;  // of a turn; anything shorter is a wobble
constexpr float STRIDE = 0.1f;        // by which a jump is walked
constexpr float TREMBLE = 0.1f;       // that still counts as resting

constexpr int MOST_STRIDES = 1000;

float Distance(Vector2 a, Vector2 b) {
  return (a - b).Length();
}

float DegreesBetween(Vector2 a, Vector2 b) {
  return std::abs(std::atan2(a.x * b.y - a.y * b.x, a.x * b.x + a.y * b.y)) * 180 / std::numbers::pi_v<float>;
}

/// In degrees. The gentlest turn that a word has is the one from neighbour to neighbour around the ring; a
/// finger that only bulges out on its way past a tile turns clearly less.
float GetLeastTurn(const SwipeTracker::Targets& ring) {
  return 360.f / float(ring.size()) * 2 / 3;
}

/// The nearest target in whose surroundings the point is.
std::optional<int> TargetAround(const SwipeTracker::Targets& targets, Vector2 point) {
  const auto nearest = std::ranges::min_element(
      targets, {}, [&](const SwipeTracker::Target& target) { return Distance(target.center, point); });
  if (Distance(nearest->center, point) > nearest->rimRadius * SURROUNDINGS) return {};
  return int(nearest - targets.begin());
}

int CountStrides(Vector2 from, Vector2 to, const SwipeTracker::Target& target) {
  const float stride = std::max(target.rimRadius * STRIDE, 1.f);
  return int(std::min<float>(Distance(from, to) / stride, MOST_STRIDES)) + 1;
}

}  // namespace

std::vector<int> SwipeTracker::MoveTo(const Targets& targets, Vector2 finger, double time) {
  if (targets.empty()) return {};
  const Vector2 from = m_finger.value_or(finger);
  if (!m_finger || Distance(finger, m_restingPlace) > targets.front().rimRadius * TREMBLE) {
    m_restingPlace = finger;
    m_restingSince = time;
  }
  m_finger = finger;

  std::vector<int> meant;
  const int strides = CountStrides(from, finger, targets.front());
  for (int stride = 1; stride <= strides; ++stride)
    StepTo(targets, Lerp(from, finger, float(stride) / strides), meant);
  if (time - m_restingSince >= REST_TIME) CountIfWithin(targets, &Target::rimRadius, finger, meant);
  return meant;
}

std::vector<int> SwipeTracker::Lift(const Targets& targets) {
  std::vector<int> meant;
  if (m_finger) CountIfWithin(targets, &Target::rimRadius, *m_finger, meant);
  Reset();
  return meant;
}

void SwipeTracker::Reset() {
  m_finger.reset();
  m_visit.reset();
}

void SwipeTracker::StepTo(const Targets& targets, Vector2 point, std::vector<int>& meant) {
  const std::optional<int> around = TargetAround(targets, point);
  if (m_visit && m_visit->target != around) Leave(targets, point, meant);
  if (!around) return;

  if (!m_visit) m_visit = Visit{.target = *around, .way = {point}};
  if (point != m_visit->way.back()) m_visit->way.push_back(point);
  CountIfWithin(targets, &Target::coreRadius, point, meant);
}

void SwipeTracker::Leave(const Targets& targets, Vector2 departure, std::vector<int>& meant) {
  const float shortestLeg = targets.at(m_visit->target).rimRadius * SHORTEST_LEG;
  for (const Vector2 corner : m_visit->way) {
    const Vector2 in = corner - m_visit->way.front(), out = departure - corner;
    if (std::min(in.Length(), out.Length()) >= shortestLeg &&
        DegreesBetween(in, out) >= GetLeastTurn(targets))
      CountIfWithin(targets, &Target::rimRadius, corner, meant);
  }
  m_visit.reset();
}

void SwipeTracker::CountIfWithin(const Targets& targets, float Target::*radius, Vector2 point,
                                 std::vector<int>& meant) {
  if (!m_visit || m_visit->hasCounted) return;
  const Target& target = targets.at(m_visit->target);
  if (Distance(target.center, point) > target.*radius) return;
  m_visit->hasCounted = true;
  meant.push_back(m_visit->target);
}
