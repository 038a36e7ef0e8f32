/*
 * Feeds SwipeTracker with simulated finger paths and compares the tile indexes it reports with the
 * tiles that the path was meant to pick. Trace turns a list of stops into timed sightings on a
 * ring of seven targets; the later tests call the tracker directly with a tremble of their own.
 * Time is handed to the tracker in seconds, so no test waits for a clock.
 */
#include <gmock/gmock.h>

#include <numbers>

#include "plate/plate/SwipeTracker.h"

using testing::ElementsAreArray;
using testing::IsEmpty;

namespace {

/// As seven letters lie on a plate, clockwise from the right of the top.
struct Ring {
  static constexpr int COUNT = 7;
  static constexpr float RADIUS = 240, RIM = 77, CORE = 23;
  SwipeTracker::Targets targets;

  Ring() {
    for (int i = 0; i < COUNT; ++i) targets.push_back({At(i), CORE, RIM});
  }
  /// The middle of a target, or a point so far outwards of it.
  static Vector2 At(int target, float outwards = 0) {
    // Target 0 lies a seventh of a turn, about 51 degrees, from the +y axis, and target 6 a full
    // turn, so exactly on it.
    const float angle = 2 * std::numbers::pi_v<float> * float(target + 1) / COUNT;
    return Vector2{std::sin(angle), std::cos(angle)} * (RADIUS + outwards);
  }
};

struct Stop {
  Vector2 place;
  double rest = 0;  ///< seconds
};

/// What a finger means that trembles, moves by 2,000 units a second and is seen so often in one.
std::vector<int> Trace(const std::vector<Stop>& stops, double sightings) {
  const Ring ring;
  SwipeTracker tracker;
  std::vector<int> meant;
  const auto add = [&](const std::vector<int>& more) { meant.insert(meant.end(), more.begin(), more.end()); };
  int seen = 0;
  const auto see = [&](Vector2 finger) {
    // Repeats every five sightings and stays within 2 units on each axis: (-2, -2), (0, 1), (2,
    // -1), (-1, 2), (1, 0).
    const Vector2 tremble{float(seen * 7 % 5 - 2), float(seen * 3 % 5 - 2)};
    add(tracker.MoveTo(ring.targets, finger + tremble, seen++ / sightings));
  };

  see(stops.front().place);
  for (size_t i = 1; i < stops.size(); ++i) {
    const Vector2 from = stops[i - 1].place, to = stops[i].place;
    // From target 0 to 3 it is about 468 units, which makes 14 steps at 60 sightings a second and
    // 3 at 15. At least one step is needed, or a short way would skip its stop and divide by zero.
    const int steps = std::max(1, int((to - from).Length() / 2000 * sightings));
    for (int step = 1; step <= steps; ++step) see(Lerp(from, to, float(step) / float(steps)));
    for (double rested = 0; rested < stops[i].rest; rested += 1 / sightings) see(to);
  }
  add(tracker.Lift(ring.targets));
  return meant;
}

}  // namespace

TEST(SwipeTracker, AFingerMeansTheTilesNearWhichItTurns) {
  const auto at = [](int target, float outwards = 0) { return Ring::At(target, outwards); };
  // About 150 from the middle of the ring and so 90 from tile 1, beyond RIM. The bow below goes 24
  // further out, to about 66 and within RIM, and still must not pick the tile.
  const Vector2 besideOne = Lerp(at(0), at(2), 0.5f);  // as far from it as a finger passes
  const struct {
    const char* what;
    std::vector<Stop> way;
    std::vector<int> meant;
  } cases[] = {
      {"turns just beside a tile", {{at(0)}, {at(3, -90)}, {at(6)}}, {0, 3, 6}},
      {"cuts the corner between neighbours", {{at(0)}, {at(1, -30)}, {at(2)}}, {0, 1, 2}},
      {"passes a tile in a bow", {{at(0)}, {besideOne + at(1) * 0.1f}, {at(2)}}, {0, 2}},
      {"pauses beside a tile that it passes", {{at(0)}, {besideOne, 0.4}, {at(2)}}, {0, 2}},
      {"rests on a tile", {{at(0)}, {at(3, -50), 0.4}, {at(3, -60)}}, {0, 3}},
      {"goes back for the last one", {{at(0)}, {at(3)}, {at(5)}, {at(3, -40)}}, {0, 3, 5, 3}},
      {"overshoots the ring", {{at(0)}, {at(3, 150)}, {at(5)}}, {0, 3, 5}},
      {"turns in the middle", {{at(0)}, {{0, 0}}, {at(6)}}, {0, 6}},
      {"begins beside a tile", {{at(0, 90)}, {at(0, 60)}, {at(3)}}, {0, 3}},
      {"begins beside a tile and leads away", {{at(0, 90)}, {at(0, 400)}}, {}},
  };
  // At 15 a second the finger covers some 133 units between two sightings, more than RIM, so a
  // tile can be passed without a sighting near it.
  for (const double sightings : {15, 30, 60, 120})
    for (const auto& [what, way, meant] : cases)
      EXPECT_THAT(Trace(way, sightings), ElementsAreArray(meant)) << what << ", " << sightings;
}

TEST(SwipeTracker, ATrembleOnTheWayPastATileIsNoTurn) {
  const Ring ring;
  for (const double held : {0, 180})  // seconds on the first letter
    for (int phase = 0; phase < 8; ++phase) {
      SwipeTracker tracker;
      std::vector<int> meant;
      for (double time = 0; time < held + 0.6; time += 1.0 / 60) {
        // Stays 0 while the finger is held, takes half a second to reach 1, and leaves a last
        // tenth of a second on tile 2. There is no Lift, so that tenth has to suffice for tile 2
        // to be reported.
        const double along = std::clamp((time - held) / 0.5, 0.0, 1.0);
        const double swing = 2 * std::numbers::pi * (6 * time + phase / 8.0);
        const Vector2 tremble{float(10 * std::sin(swing)), float(4 * std::cos(swing))};
        const Vector2 finger = Lerp(Ring::At(0), Ring::At(2), float(along)) + tremble;
        for (const int target : tracker.MoveTo(ring.targets, finger, time)) meant.push_back(target);
      }
      EXPECT_THAT(meant, ElementsAreArray({0, 2})) << "held for " << held << " s, phase " << phase;
    }
}

TEST(SwipeTracker, AFingerMayTrembleForMinutesBetweenThreeTiles) {
  const SwipeTracker::Targets targets{{{171, -99}, 100, 104}, {{-171, -99}, 100, 104}, {{0, 198}, 100, 104}};
  SwipeTracker tracker;
  tracker.MoveTo(targets, targets[0].center, 0);
  // The finger hops 32 units up and down about 196 from the nearest centre, outside its 104, for
  // almost three minutes.
  for (int seen = 1; seen < 10'000; ++seen)
    ASSERT_THAT(tracker.MoveTo(targets, {195, seen % 2 ? 182.f : 214.f}, seen / 60.0), IsEmpty()) << seen;
}
