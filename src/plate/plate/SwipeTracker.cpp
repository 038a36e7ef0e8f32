#include "plate/plate/SwipeTracker.h"

#include <algorithm>
#include <numbers>
#include <utility>

namespace {

// Chosen by the simulated hands of bench/SwipeBench.cpp. As parts of a rim's radius:
constexpr float STRIDE = 0.15f;    // by which the finger is followed; what is less is a tremble
constexpr float FULL_LEG = 0.4f;   // of the way into and out of a turn; a shorter one makes it count in part
constexpr float REACH = 3;         // from a target to a turn, for each gentlest turn that it is sharp
constexpr float SURROUNDINGS = 2;  // beyond which no turn counts
constexpr float BESIDE = 1.3f;     // where a finger that begins or is lifted means the target

constexpr float BULGE = 0.2f;  // of the gentlest turn: by so much a finger turns on a straight way, too
constexpr float MOST_STRIDES = 1000;
constexpr size_t LONGEST_WAY = 60;  // in strides: across the ring and half back

// Seconds from one sighting to the next that count as rest. What a finger does while a frame hangs is only
// told afterwards.
constexpr float LONGEST_WAIT = 1.f / 30;

float Distance(Vector2 a, Vector2 b) {
  return (a - b).Length();
}

float AngleBetween(Vector2 a, Vector2 b) {
  return std::abs(std::atan2(a.x * b.y - a.y * b.x, a.x * b.x + a.y * b.y));
}

/// The nearest target in whose surroundings the point is.
std::optional<int> TargetAround(const SwipeTracker::Targets& targets, Vector2 point) {
  const auto nearest = std::ranges::min_element(
      targets, {}, [&](const SwipeTracker::Target& target) { return Distance(target.center, point); });
  if (Distance(nearest->center, point) > nearest->rimRadius * SURROUNDINGS) return {};
  return int(nearest - targets.begin());
}

Vector2 MiddleOf(const SwipeTracker::Targets& targets) {
  Vector2 sum;
  for (const SwipeTracker::Target& target : targets) sum += target.center;
  return sum / float(targets.size());
}

}  // namespace

std::vector<int> SwipeTracker::MoveTo(const Targets& targets, Vector2 finger, double time) {
  if (targets.empty()) return {};
  std::vector<int> meant;
  m_rested += std::min(float(time - std::exchange(m_lastSeen, time)), LONGEST_WAIT);
  if (m_way.empty()) {
    StepTo(targets, finger, meant);
    if (m_visit && !m_visit->hasCounted && IsWithin(targets, BESIDE)) m_beginning = m_visit->target;
  }

  const Vector2 from = m_way.back();
  const float strides = Distance(from, finger) / std::max(targets.front().rimRadius * STRIDE, 1.f);
  for (int stride = 1; stride <= std::min(strides, MOST_STRIDES); ++stride)
    StepTo(targets, Lerp(from, finger, float(stride) / strides), meant);
  if (IsWithin(targets, std::min(m_rested / REST_TIME, 1.f))) Count(meant);
  return meant;
}

std::vector<int> SwipeTracker::Lift(const Targets& targets) {
  std::vector<int> meant;
  if (IsWithin(targets, BESIDE)) Count(meant);
  Reset();
  return meant;
}

void SwipeTracker::Reset() {
  m_way.clear();
  m_visit.reset();
  m_beginning.reset();
}

void SwipeTracker::StepTo(const Targets& targets, Vector2 point, std::vector<int>& meant) {
  m_way.push_back(point);
  if (m_way.size() > LONGEST_WAY) m_way.erase(m_way.begin());
  m_rested = 0;
  const std::optional<int> around = TargetAround(targets, point);
  if (m_visit && m_visit->target != around) m_visit.reset();
  if (!around) return;

  if (!m_visit) m_visit = Visit{.target = *around};
  if (m_visit->hasCounted) return;
  ++m_visit->strides;
  const Target& target = targets.at(*around);
  if (Distance(point, target.center) <= target.coreRadius || HasTurned(targets)) Count(meant);
}

/// At any point of its way past the target, sharply enough for how far away that lies. A turn is measured by
/// the gentlest one that a word has, from neighbour to neighbour around the ring, and has to be one from
/// every place that the finger comes from: the wave of a tremble isn't. A turn that lies nearer to the
/// ring's middle than to the ring never counts.
bool SwipeTracker::HasTurned(const Targets& targets) const {
  const Target& target = targets.at(m_visit->target);
  const float gentlest = 2 * std::numbers::pi_v<float> / float(targets.size());
  const Vector2 middle = MiddleOf(targets);
  const float innerRadius = Distance(middle, target.center) / 2;
  const auto arrival = m_way.end() - std::min(m_visit->strides, m_way.size());
  return std::any_of(arrival, m_way.end(), [&](Vector2 corner) {
    if (Distance(middle, corner) < innerRadius) return false;
    return std::all_of(m_way.begin(), arrival + 1, [&](Vector2 origin) {
      const Vector2 in = corner - origin, out = m_way.back() - corner;
      const float leg = std::min(in.Length(), out.Length()) / (target.rimRadius * FULL_LEG);
      const float turn = AngleBetween(in, out) / gentlest * std::min(leg, 1.f);
      return (turn - BULGE) * REACH * target.rimRadius > Distance(corner, target.center);
    });
  });
}

bool SwipeTracker::IsWithin(const Targets& targets, float rims) const {
  if (!m_visit) return false;
  const Target& target = targets.at(m_visit->target);
  return Distance(m_way.back(), target.center) <= target.rimRadius * rims;
}

void SwipeTracker::Count(std::vector<int>& meant) {
  if (std::exchange(m_visit->hasCounted, true)) return;
  if (m_beginning && m_beginning != m_visit->target) meant.push_back(*m_beginning);
  m_beginning.reset();
  meant.push_back(m_visit->target);
  m_way = {m_way.back()};
}
