#include <benchmark/benchmark.h>

#include <algorithm>
#include <numbers>
#include <numeric>
#include <random>

#include "plate/plate/PlateOnStage.h"

// How many words a hand loses to the plate: what the constants of the SwipeTracker and the size of a tile's
// core (PlateTilePanel.cpp) are chosen by.

namespace {

constexpr double FRAME = 1.0 / 60;

using Word = std::vector<int>;     // its tiles
using Way = std::vector<Vector2>;  // where the finger is seen, at equal times

class Dice {
 public:
  /// Three letters at least, no tile twice.
  Word ChooseWord(int letterCount) {
    Word word(letterCount);
    std::iota(word.begin(), word.end(), 0);
    std::shuffle(word.begin(), word.end(), m_dice);
    word.resize(Choose(3, letterCount));
    return word;
  }
  int Choose(int least, int most) { return least + int(m_dice() % (most - least + 1)); }
  float Deviation() { return m_deviation(m_dice); }
  Vector2 Miss(float typically) { return Vector2{Deviation(), Deviation()} * typically; }

 private:
  std::mt19937 m_dice{1};
  std::normal_distribution<float> m_deviation;
};

// --- hands on glass

struct Phone {
  Vector2 screen;  ///< in pixels
  float width;     ///< in millimetres

  float Millimetre() const { return screen.x / width; }
};
constexpr Phone LARGE{{1080, 2340}, 65};
constexpr Phone SMALL_AND_OLD{{540, 960}, 54};

/// It goes from letter to letter in strokes, each of which begins before the last one has ended: that cuts
/// the corners.
struct Hand {
  float aim;          ///< millimetres by which it misses a letter's middle, typically, on each axis
  float pace;         ///< how long its strokes take, compared with a brisk hand's
  float overlap;      ///< the part of a stroke's time that is left when the next one begins
  float tremble = 0;  ///< millimetres to and fro
  float wander = 0;   ///< millimetres by which it misses the plate's middle while it waits there, once a word
};
constexpr Hand CAREFUL{.aim = 1.0f, .pace = 1.5f, .overlap = 0.15f};    // 0.29 s a letter
constexpr Hand BRISK{.aim = 1.3f, .pace = 1.0f, .overlap = 0.3f};       // 0.16 s
constexpr Hand VERY_FAST{.aim = 1.6f, .pace = 0.75f, .overlap = 0.4f};  // 0.10 s
constexpr Hand TREMBLING{.aim = 1.0f, .pace = 1.8f, .overlap = 0.1f, .tremble = 1.5f};
constexpr Hand WAITING{.aim = 1.2f, .pace = 1.3f, .overlap = 0.2f, .wander = 2};
constexpr Hand SEARCHING{.aim = 1.2f, .pace = 1.3f, .overlap = 0.2f, .wander = 3};

constexpr float BULGE = 0.05f;  // of a stroke to the side, typically, by its length
constexpr float TREMBLES = 6;   // a second
constexpr float ACROSS = 0.4f;  // of a tremble
constexpr float ROLL = 0.7f;    // millimetres on each axis, by which a finger that is lifted rolls
constexpr float ROLL_TIME = 0.02f;
constexpr float NOISE = 0.1f;  // of the glass, in millimetres
constexpr int SIGHTINGS_A_FRAME = 2;

struct Stroke {
  Vector2 way, bulge;
  float begin, duration;

  /// How far it has brought the finger. It speeds up and slows down smoothly.
  Vector2 At(float time) const {
    const float t = std::clamp((time - begin) / duration, 0.f, 1.f);
    const float done = t * t * t * (10 - 15 * t + 6 * t * t);
    return way * done + bulge * 4 * done * (1 - done);
  }
};

std::vector<Stroke> PlanStrokes(const Hand& hand, const Way& aims, float tileWidth, Dice& dice) {
  std::vector<Stroke> strokes;
  float begin = 0;
  for (size_t i = 1; i < aims.size(); ++i) {
    const Vector2 way = aims[i] - aims[i - 1];
    const float duration = hand.pace * (0.09f + 0.085f * std::log2(way.Length() / tileWidth + 1));
    strokes.push_back({way, Vector2{-way.y, way.x} * dice.Deviation() * BULGE, begin, duration});
    begin += duration * (1 - hand.overlap);
  }
  return strokes;
}

/// Somewhere in the word the finger waits in the middle, while its owner looks for the next letter.
void Wait(Way& aims, Vector2 middle, float wander, Dice& dice) {
  Way places{middle};
  for (int more = dice.Choose(2, 6); more > 0; --more) places.push_back(middle + dice.Miss(wander));
  aims.insert(aims.begin() + dice.Choose(1, int(aims.size()) - 1), places.begin(), places.end());
}

Way MakeWay(const Hand& hand, const Way& letters, Vector2 middle, float tileWidth, float millimetre,
            Dice& dice) {
  Way aims;
  for (const Vector2 letter : letters) aims.push_back(letter + dice.Miss(hand.aim * millimetre));
  if (hand.wander > 0) Wait(aims, middle, hand.wander * millimetre, dice);
  const std::vector<Stroke> strokes = PlanStrokes(hand, aims, tileWidth, dice);
  const Vector2 roll = dice.Miss(ROLL * millimetre);
  const float end = strokes.back().begin + strokes.back().duration;

  Way way;
  for (float time = 0; time < end; time += float(FRAME) / SIGHTINGS_A_FRAME) {
    Vector2 finger = aims.front() + roll * std::max(1 - (end - time) / ROLL_TIME, 0.f);
    for (const Stroke& stroke : strokes) finger += stroke.At(time);
    const float swing = 2 * std::numbers::pi_v<float> * TREMBLES * time;
    finger += Vector2{std::sin(swing), std::cos(swing) * ACROSS} * (hand.tremble / 2 * millimetre);
    way.push_back(finger + dice.Miss(NOISE * millimetre));
  }
  return way;
}

// --- drawn ways

/// A way of lines that are bent and rounded off. Its measures are widths of a tile.
struct DrawnWay {
  float aim;    ///< by which it misses a letter's middle, typically
  float round;  ///< the way on which it takes a corner
  float bulge;  ///< of its way from letter to letter, by the length of that
  float speed;  ///< in a second
};
constexpr DrawnWay CALM{.aim = 0.12f, .round = 0.5f, .bulge = 0.04f, .speed = 10};
constexpr DrawnWay HASTY{.aim = 0.15f, .round = 0.9f, .bulge = 0.05f, .speed = 16};

constexpr float STEP = 0.02f;  // of the way, in widths

Way RoundOff(const Way& way, int reach) {
  const int last = int(way.size()) - 1;
  Way rounded;
  for (int i = 0; i <= last; ++i) {
    const int beside = std::min({reach, i, last - i});
    const auto begin = way.begin() + i - beside, end = way.begin() + i + beside + 1;
    rounded.push_back(std::accumulate(begin, end, Vector2{}) / float(end - begin));
  }
  return rounded;
}

Way Draw(const DrawnWay& measures, const Way& letters, float tileWidth, Dice& dice) {
  Way places;
  for (const Vector2 letter : letters) places.push_back(letter + dice.Miss(tileWidth) * measures.aim);

  Way way;
  for (size_t i = 1; i < places.size(); ++i) {
    const Vector2 from = places[i - 1], leg = places[i] - from;
    const Vector2 bulge = Vector2{-leg.y, leg.x} * dice.Deviation() * measures.bulge;
    const int steps = std::max(1, int(leg.Length() / (STEP * tileWidth)));
    for (int step = 0; step < steps; ++step) {
      const float along = float(step) / float(steps);
      way.push_back(from + leg * along + bulge * 4 * along * (1 - along));
    }
  }
  way.push_back(places.back());
  return RoundOff(way, int(measures.round / STEP / 2));
}

/// Else it is the hand that has failed.
bool HasCrossed(const Way& way, const Way& letters, float tileWidth) {
  return std::ranges::all_of(letters, [&](Vector2 letter) {
    return std::ranges::any_of(way,
                               [&](Vector2 point) { return (point - letter).Length() <= tileWidth / 2; });
  });
}

Way TakeEvery(float stride, const Way& way) {
  Way seen;
  for (float at = 0; at < float(way.size()); at += stride) seen.push_back(way[size_t(at)]);
  seen.push_back(way.back());
  return seen;
}

// --- the plate

class Plate {
 public:
  Plate(Stage& stage, int letterCount) : m_plate(stage.Start()) {
    m_plate.Deal(std::string("MAWKISH").substr(0, size_t(letterCount)));
  }

  float TileWidth() const {
    const Placement& tile = m_plate.Tile(0).Place();
    return (tile.ToWorld({tile.Size().x, 0}) - tile.ToWorld({0, 0})).Length();
  }
  Vector2 Middle() const { return m_plate.panel.Place().Position(); }
  Way Letters(const Word& word) const {
    Way letters;
    for (const int tile : word) letters.push_back(m_plate.Point(tile));
    return letters;
  }

  void Swipe(const Word& word, const Way& way, int sightingsAFrame) {
    const std::string meant = m_plate.Letters(word), spelled = Spell(way, sightingsAFrame);
    const auto lacks = [](const std::string& letters) {
      return [&](char letter) { return letters.find(letter) == std::string::npos; };
    };
    ++m_words;
    m_right += spelled == meant;
    m_lost += std::ranges::any_of(meant, lacks(spelled));
    m_gained += std::ranges::any_of(spelled, lacks(meant));
  }

  void Report(benchmark::State& state) const {
    state.counters["right %"] = 100. * m_right / m_words;
    state.counters["lost %"] = 100. * m_lost / m_words;
    state.counters["gained %"] = 100. * m_gained / m_words;
  }

 private:
  /// The letters that were selected when the finger was lifted.
  std::string Spell(const Way& way, int sightingsAFrame) {
    Step([&] { Input::PointerDown(0, way.front()); });
    for (auto seen = way.begin() + 1; seen < way.end() - 1;)
      Step([&] {
        for (int i = 0; i < sightingsAFrame && seen < way.end() - 1; ++i) Input::PointerMove(0, *seen++);
      });
    std::string spelled;
    Step([&] {
      Input::PointerUp(0, way.back());
      spelled = m_plate.Selected();
    });
    return spelled;
  }
  static void Step(const std::function<void()>& input) {
    World::Step(FRAME, [&] {
      Input::BeginFrame();
      input();
    });
  }

  PlateOnStage m_plate;
  int m_words = 0, m_right = 0, m_lost = 0, m_gained = 0;
};

void Swipes(benchmark::State& state, const Hand& hand, const Phone& phone) {
  Stage stage({.screenSize = phone.screen});
  Plate plate(stage, int(state.range(0)));
  Dice dice;
  for (auto _ : state) {
    const Word word = dice.ChooseWord(int(state.range(0)));
    const Way way =
        MakeWay(hand, plate.Letters(word), plate.Middle(), plate.TileWidth(), phone.Millimetre(), dice);
    plate.Swipe(word, way, SIGHTINGS_A_FRAME);
  }
  plate.Report(state);
}

void DrawnSwipes(benchmark::State& state, const DrawnWay& measures) {
  Stage stage;
  Plate plate(stage, int(state.range(0)));
  Dice dice;
  for (auto _ : state) {
    const Word word = dice.ChooseWord(int(state.range(0)));
    const Way letters = plate.Letters(word), way = Draw(measures, letters, plate.TileWidth(), dice);
    if (HasCrossed(way, letters, plate.TileWidth()))
      plate.Swipe(word, TakeEvery(measures.speed * float(FRAME) / STEP, way), 1);
  }
  plate.Report(state);
}

#define SWIPES(hand, phone, name) \
  BENCHMARK_CAPTURE(Swipes, hand##phone, hand, phone)->Name(name)->DenseRange(4, 7)->Iterations(1000)

SWIPES(CAREFUL, LARGE, "words swiped by a careful hand on a large phone");
SWIPES(BRISK, LARGE, "by a brisk hand on a large phone");
SWIPES(VERY_FAST, LARGE, "by a very fast hand on a large phone");
SWIPES(TREMBLING, LARGE, "by a trembling hand on a large phone");
SWIPES(WAITING, LARGE, "by a hand that waits in the middle on a large phone");
SWIPES(SEARCHING, LARGE, "by a hand that searches there on a large phone");
SWIPES(CAREFUL, SMALL_AND_OLD, "by a careful hand on a small old phone");
SWIPES(BRISK, SMALL_AND_OLD, "by a brisk hand on a small old phone");
SWIPES(VERY_FAST, SMALL_AND_OLD, "by a very fast hand on a small old phone");
SWIPES(TREMBLING, SMALL_AND_OLD, "by a trembling hand on a small old phone");
SWIPES(WAITING, SMALL_AND_OLD, "by a hand that waits in the middle on a small old phone");
SWIPES(SEARCHING, SMALL_AND_OLD, "by a hand that searches there on a small old phone");

BENCHMARK_CAPTURE(DrawnSwipes, calm, CALM)
    ->Name("words swiped by a calm hand (under 1 % lost, under 1 % gained)")
    ->DenseRange(3, 7)
    ->Iterations(1000);
BENCHMARK_CAPTURE(DrawnSwipes, hasty, HASTY)
    ->Name("words swiped by a hasty hand (3 %, 2 %)")
    ->DenseRange(3, 7)
    ->Iterations(1000);

}  // namespace
