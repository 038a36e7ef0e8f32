#include "platform/Rivals.h"

#include <fmt/core.h>

#include <random>

namespace Rivals {

namespace {

constexpr const char* ANIMALS[] = {
    "Alpaca", "Badger", "Beaver", "Bison",  "Camel",  "Crane",  "Dingo", "Dolphin", "Falcon", "Ferret",
    "Finch",  "Gecko",  "Heron",  "Ibis",   "Jackal", "Koala",  "Lemur", "Llama",   "Lynx",   "Magpie",
    "Marmot", "Moose",  "Newt",   "Ocelot", "Otter",  "Owl",    "Panda", "Pelican", "Puffin", "Quail",
    "Rabbit", "Raven",  "Robin",  "Salmon", "Seal",   "Sloth",  "Stork", "Tapir",   "Tiger",  "Toucan",
    "Turtle", "Vole",   "Walrus", "Weasel", "Whale",  "Wombat", "Yak",   "Zebra"};

constexpr int LEVEL_PLACE = 10'000'000;  // the level stands in the digits above the score
constexpr int HIGHEST_LEVEL = 24;
constexpr int LEAST_POINTS = 300, MOST_POINTS = 1500;  // for each level played

}  // namespace

const std::vector<Rival>& All() {
  static const std::vector<Rival> rivals = [] {
    std::vector<Rival> made;
    for (const char* animal : ANIMALS)
      made.push_back({fmt::format("BOT{:03}", made.size() + 1), fmt::format("{}Bot", animal)});
    return made;
  }();
  return rivals;
}

int ValueOn(const std::string& board, const Rival& rival) {
  const std::string key = board + '/' + rival.id;
  std::seed_seq seed(key.begin(), key.end());
  std::minstd_rand generator(seed);
  const auto draw = [&](int least, int most) { return least + int(generator() % (most - least + 1)); };

  // A draw below a draw: many stay low and few get far, so that a beginner overtakes somebody at once.
  const int level = draw(1, draw(1, HIGHEST_LEVEL));
  const int score = draw(level * LEAST_POINTS / 10, level * MOST_POINTS / 10) * 10;
  return level * LEVEL_PLACE + score;
}

}  // namespace Rivals
