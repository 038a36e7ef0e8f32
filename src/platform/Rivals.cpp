#include "platform/Rivals.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <optional>
#include <random>

namespace Rivals {

namespace {

// No animals: their avatars show one, and seldom the same.
constexpr const char* NAMES[] = {
    "Almond", "Amber",  "Apple",  "Arrow",   "Basil",   "Beacon", "Biscuit", "Breeze", "Button", "Candle",
    "Cedar",  "Cherry", "Cinder", "Clover",  "Cobalt",  "Comet",  "Copper",  "Coral",  "Cosmo",  "Crumb",
    "Dapple", "Ember",  "Fable",  "Fern",    "Ginger",  "Hazel",  "Indigo",  "Ivy",    "Jasper", "Juniper",
    "Kettle", "Linden", "Maple",  "Marble",  "Meadow",  "Nimbus", "Nutmeg",  "Pebble", "Pepper", "Pixel",
    "Pocket", "Quartz", "Ripple", "Saffron", "Thimble", "Tulip",  "Velvet",  "Willow"};

constexpr int FOR_EVER = 0;

/// How people do on one kind of board. Their progress stands in the digits above their score.
struct Kind {
  std::string_view prefix;
  int least, usual, most;       // progress; half of them stay below the usual
  int leastPoints, mostPoints;  // for each step of it, as they are stored
  int daysKept;
  int progressPlace = 10'000'000;
};

constexpr std::string_view DAILY_PREFIX = "Daily_", EVENT_PREFIX = "Event_";

/// The first that fits counts. Periodic boards are kept for as long as a player may come for the reward.
constexpr Kind KINDS[] = {
    {DAILY_PREFIX, 1, 4, 5, 250, 550, 31},
    {"Campaign_", 2, 27, 54, 80, 160, FOR_EVER, 1'000'000},  // stars, and tens of points
    {"Event_AllTime", 6, 28, 60, 8, 40, FOR_EVER},           // levels, and what was collected on the way
    {EVENT_PREFIX, 3, 26, 50, 1, 4, 400},
    {"Blitz_AllTime", 4, 11, 22, 50, 200, FOR_EVER},  // the best level, and the points of all runs
    {"Blitz_", 3, 8, 18, 14, 110, 60},
    {"", 1, 6, 24, 300, 1500, FOR_EVER}};

const Kind& KindOf(const std::string& board) {
  return *std::ranges::find_if(KINDS, [&](const Kind& kind) { return board.starts_with(kind.prefix); });
}

/// What follows the prefix; 0 when that is no number.
int NumberOf(const std::string& board, std::string_view prefix) {
  int number = 0;
  if (board.starts_with(prefix))
    std::from_chars(board.data() + prefix.size(), board.data() + board.size(), number);
  return number;
}

/// How much of its event is over; 1 for other boards. Events are numbered by the week, but for the one
/// without dates, whose number is still to come: it was always there.
double ShareOfEvent(const std::string& board, DateTime now) {
  const int number = NumberOf(board, EVENT_PREFIX);
  if (number < 1) return 1;

  constexpr double EVENT_DAYS = 5;
  const DateTime start = DateTime(2026, 12, 3).AddDays(7 * (number - 1));
  const double days = double(now.ToUnixTime() - start.ToUnixTime()) / (24 * 60 * 60);
  return days < 0 ? 1 : std::min(1.0, days / EVENT_DAYS);
}

/// When a daily board's day of the month last began anywhere on earth; none for other boards.
std::optional<DateTime> StartOfDailyRound(const std::string& board, DateTime now) {
  if (!board.starts_with(DAILY_PREFIX)) return std::nullopt;
  const int dayOfMonth = NumberOf(board, DAILY_PREFIX);

  constexpr double EARLIEST_ZONE = 14.0 / 24;  // days ahead of UTC
  constexpr int LONGEST_GAP = 62;              // days, from one 31st to the next
  const DateTime today = now.AddDays(EARLIEST_ZONE).Date();
  for (int daysAgo = 0; daysAgo <= LONGEST_GAP; ++daysAgo)
    if (const DateTime day = today.AddDays(-daysAgo); day.Day() == dayOfMonth)
      return day.AddDays(-EARLIEST_ZONE);
  return std::nullopt;
}

}  // namespace

const std::vector<Rival>& All() {
  static const std::vector<Rival> rivals = [] {
    std::vector<Rival> made;
    for (const char* name : NAMES)
      made.push_back({fmt::format("BOT{:03}", made.size() + 1), fmt::format("{}Bot", name)});
    return made;
  }();
  return rivals;
}

int ValueOn(const std::string& board, const Rival& rival, DateTime now) {
  const std::string key =
      board + '/' + rival.id + '/' + StartOfDailyRound(board, now).value_or(DateTime()).ToString();
  std::seed_seq seed(key.begin(), key.end());
  std::minstd_rand generator(seed);
  const auto draw = [&](int least, int most) { return least + int(generator() % (most - least + 1)); };

  // Above the usual a draw below a draw, so that few get far.
  const Kind& kind = KindOf(board);
  const int progress =
      draw(0, 1) ? draw(kind.least, kind.usual) : draw(kind.usual, draw(kind.usual + 1, kind.most));
  const int points = draw(progress * kind.leastPoints, progress * kind.mostPoints);
  const double share = ShareOfEvent(board, now);
  const auto soFar = [&](int total) { return std::max(1, int(total * share)); };
  return soFar(progress) * kind.progressPlace + soFar(points);
}

DateTime KeptSince(const std::string& board, DateTime now) {
  const int days = KindOf(board).daysKept;
  return StartOfDailyRound(board, now).value_or(days == FOR_EVER ? DateTime() : now.AddDays(-days));
}

}  // namespace Rivals
