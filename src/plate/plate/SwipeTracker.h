#pragma once

#include <optional>
#include <vector>

#include "engine/core/Geometry.h"

/// Tells which tiles a finger means, from the few places at which it is seen.
///
/// On its way past a tile a finger goes straight, and at one that it means it turns: the sharper the turn,
/// the farther from the tile it may lie. In the middle of the tiles' ring a turn means none: there a finger
/// waits while its owner looks for the next letter. A tile also counts when the finger crosses its core, even
/// between two sightings, when it rests on the rim around that, and when it is lifted there or just beside.
/// One beside which it begins counts with the next: a finger that leads away from the plate means none.
class SwipeTracker {
 public:
  struct Target {
    Vector2 center;
    float coreRadius = 0, rimRadius = 0;
  };
  using Targets = std::vector<Target>;

  /// Seconds, on the edge of a rim. Farther inside, where few fingers pass by, it takes less.
  static constexpr float REST_TIME = 0.12f;

  /// The targets that the finger has meant since it was last seen, in their order, by their indices.
  std::vector<int> MoveTo(const Targets& targets, Vector2 finger, double time);
  /// Ends the swipe, and gives the target at which it ends if that has not counted yet.
  std::vector<int> Lift(const Targets& targets);
  /// The next sighting begins a new swipe, which may have other targets.
  void Reset();

 private:
  /// The finger's stay near one target.
  struct Visit {
    int target;
    size_t strides = 0;
    bool hasCounted = false;
  };

  void StepTo(const Targets& targets, Vector2 point, std::vector<int>& meant);
  bool HasTurned(const Targets& targets) const;
  bool IsWithin(const Targets& targets, float rims) const;  ///< of the target that is visited
  void Count(std::vector<int>& meant);

  std::vector<Vector2> m_way;  // the finger's, stride by stride, since a target has counted
  double m_lastSeen = 0;
  float m_rested = 0;  // seconds
  std::optional<Visit> m_visit;
  std::optional<int> m_beginning;  // the target beside which the swipe began, until one counts
};
