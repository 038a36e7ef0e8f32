#include <benchmark/benchmark.h>

#include <algorithm>
#include <numeric>
#include <random>

#include "plate/plate/PlateOnStage.h"

// How many words a hand loses to the plate: what the size of a tile's core (PlateTilePanel.cpp) is chosen by.

namespace {

/// A simulated hand. Its measures are widths of a tile.
struct Hand {
  float aim;    ///< by which it misses a letter's middle, typically
  float round;  ///< the way on which it takes a corner
  float bulge;  ///< of its way from letter to letter, by the length of that
  float speed;  ///< in a second
};
constexpr Hand CALM{.aim = 0.12f, .round = 0.5f, .bulge = 0.04f, .speed = 10};
constexpr Hand HASTY{.aim = 0.15f, .round = 0.9f, .bulge = 0.05f, .speed = 16};

constexpr float STEP = 0.02f;  // of the way, in widths
constexpr double FRAME = 1.0 / 60;

class Swiper {
 public:
  Swiper(PlateOnStage& plate, const Hand& hand)
      : m_plate(plate), m_hand(hand), m_width(GetPaperWidth(plate.Tile(0))) {}

  /// Three letters at least, no tile twice.
  std::vector<int> ChooseWord() {
    std::vector<int> word(m_plate.panel.allTiles().size());
    std::iota(word.begin(), word.end(), 0);
    std::shuffle(word.begin(), word.end(), m_dice);
    word.resize(3 + m_dice() % (word.size() - 2));
    return word;
  }

  std::vector<Vector2> MakeWay(const std::vector<int>& word) {
    std::vector<Vector2> places;
    for (const int tile : word) places.push_back(m_plate.Point(tile) + Miss() * m_hand.aim);

    std::vector<Vector2> way;
    for (size_t i = 1; i < places.size(); ++i) {
      const Vector2 from = places[i - 1], leg = places[i] - from;
      const Vector2 bulge = Vector2{-leg.y, leg.x} * m_deviation(m_dice) * m_hand.bulge;
      const int steps = std::max(1, int(leg.Length() / (STEP * m_width)));
      for (int step = 0; step < steps; ++step) {
        const float along = float(step) / float(steps);
        way.push_back(from + leg * along + bulge * 4 * along * (1 - along));
      }
    }
    way.push_back(places.back());
    return RoundOff(way);
  }

  /// Else it is the hand that has failed.
  bool HasCrossed(const std::vector<Vector2>& way, const std::vector<int>& word) const {
    return std::ranges::all_of(word, [&](int tile) {
      return std::ranges::any_of(
          way, [&](Vector2 point) { return (point - m_plate.Point(tile)).Length() <= m_width / 2; });
    });
  }

  /// The letters that were selected when the finger was lifted.
  std::string Swipe(const std::vector<Vector2>& way) {
    Step([&] { Input::PointerDown(0, way.front()); });
    const float stride = m_hand.speed * float(FRAME) / STEP;
    for (float at = stride; at < float(way.size()); at += stride)
      Step([&] { Input::PointerMove(0, way[size_t(at)]); });
    std::string spelled;
    Step([&] {
      Input::PointerUp(0, way.back());
      spelled = m_plate.Selected();
    });
    return spelled;
  }

 private:
  static void Step(const std::function<void()>& input) {
    World::Step(FRAME, [&] {
      Input::BeginFrame();
      input();
    });
  }
  static float GetPaperWidth(const PlateTile& tile) {
    const Placement& place = tile.Place();
    return (place.ToWorld({place.Size().x, 0}) - place.ToWorld({0, 0})).Length();
  }

  Vector2 Miss() { return Vector2{m_deviation(m_dice), m_deviation(m_dice)} * m_width; }

  std::vector<Vector2> RoundOff(const std::vector<Vector2>& way) const {
    const int reach = int(m_hand.round / STEP / 2), last = int(way.size()) - 1;
    std::vector<Vector2> rounded;
    for (int i = 0; i <= last; ++i) {
      const int beside = std::min({reach, i, last - i});
      const auto begin = way.begin() + i - beside, end = way.begin() + i + beside + 1;
      rounded.push_back(std::accumulate(begin, end, Vector2{}) / float(end - begin));
    }
    return rounded;
  }

  PlateOnStage& m_plate;
  const Hand m_hand;
  const float m_width;
  std::mt19937 m_dice{1};
  std::normal_distribution<float> m_deviation;
};

void Swipes(benchmark::State& state, const Hand& hand) {
  Stage stage;
  PlateOnStage plate(stage.Start());
  plate.Deal(std::string("MAWKISH").substr(0, size_t(state.range(0))));
  Swiper swiper(plate, hand);
  int words = 0, lost = 0, gained = 0;
  for (auto _ : state) {
    const std::vector<int> word = swiper.ChooseWord();
    const std::vector<Vector2> way = swiper.MakeWay(word);
    if (!swiper.HasCrossed(way, word)) continue;

    ++words;
    const std::string meant = plate.Letters(word), spelled = swiper.Swipe(way);
    const auto lacks = [](const std::string& letters) {
      return [&](char letter) { return letters.find(letter) == std::string::npos; };
    };
    lost += std::ranges::any_of(meant, lacks(spelled));
    gained += std::ranges::any_of(spelled, lacks(meant));
  }
  state.counters["lost %"] = 100. * lost / words;
  state.counters["gained %"] = 100. * gained / words;
}
BENCHMARK_CAPTURE(Swipes, calm, CALM)
    ->Name("words swiped by a calm hand (under 1 % lost, under 1 % gained)")
    ->DenseRange(3, 7)
    ->Iterations(1000);
BENCHMARK_CAPTURE(Swipes, hasty, HASTY)
    ->Name("words swiped by a hasty hand (3 %, 2 %)")
    ->DenseRange(3, 7)
    ->Iterations(1000);

}  // namespace
