#pragma once

#include <optional>
#include <vector>

#include "engine/core/Geometry.h"

/// Tells which tiles a finger means, from the few places at which it is seen.
///
/// A tile has a core and a rim around it. Crossing the core always counts, even between two sightings. The
/// rim counts only when the finger turns, rests or is lifted there: on the way past a tile it does none of
/// these.
class SwipeTracker {
 public:
  struct Target {
    Vector2 center;
    float coreRadius = 0, rimRadius = 0;
  };
  using Targets = std::vector<Target>;

  static constexpr float REST_TIME = 0.12f;  ///< seconds

  /// The targets that the finger has meant since it was last seen, in their order, by their indices.
  std::vector<int> MoveTo(const Targets& targets, Vector2 finger, double time);
  /// Ends the swipe, and gives the target on whose rim it ends if that has not counted yet.
  std::vector<int> Lift(const Targets& targets);
  /// The next sighting begins a new swipe, which may have other targets.
  void Reset();

 private:
  /// The finger's stay near one target.
  struct Visit {
    int target;
    std::vector<Vector2> way;
    bool hasCounted = false;
  };

  void StepTo(const Targets& targets, Vector2 point, std::vector<int>& meant);
  void Leave(const Targets& targets, Vector2 departure, std::vector<int>& meant);
  void CountIfWithin(const Targets& targets, float Target::*radius, Vector2 point, std::vector<int>& meant);

  std::optional<Vector2> m_finger;
  std::optional<Visit> m_visit;
  Vector2 m_restingPlace;
  double m_restingSince = 0;
};
