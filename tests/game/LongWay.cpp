// A new player goes through the whole story into the league, a few levels a day, and tells how it was.
// For the release build:
//
//   echo 'longway 1' | build/release/stage
//
// Other habits: RINGSPELL_LEVELS_A_DAY=4 or 16, RINGSPELL_MODES=0 (the story and its rewards alone), and
// RINGSPELL_COLLECT=1 (the other style of play).

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "crossword/level/ProgressionManager.h"
#include "engine/core/Clock.h"
#include "game/Player.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "services/experiments/Experiments.h"
#include "stage/Script.h"
#include "stage/Setting.h"

namespace {

constexpr int EVENT_LEVELS_A_DAY = 5;
constexpr int LEAGUE_LEVELS = 8;

// Counted at the price of one hint, because the diary keeps the worth of what is in hand.
constexpr int MOST_HINTS_IN_HAND = 21;
constexpr size_t LARGEST_SAVE = 100'000;  // bytes

// The trophies come last, so that what the day's play has completed is collected on the same day.
void LiveADay(Player& player, bool playsModes) {
  player.ScratchCard();
  player.CollectGifts();
  player.EmptyInbox();
  player.PlayStory(Setting("RINGSPELL_LEVELS_A_DAY", 8));
  if (playsModes) {
    player.PlayDailyChallenge();
    player.PlayBlitz();
    player.PlayEvent(EVENT_LEVELS_A_DAY);
    player.PlayTimedRuns();
  }
  player.CollectTrophies();
}

// Returns the words of each aim that was missed; an empty list means that all are met. Without the
// modes, the daily and blitz aims count as met.
std::vector<std::string> FindMissedAims(const Diary& diary, size_t saveSize, bool playsModes) {
  const auto isWithin = [](int value, int least, int most) { return least <= value && value <= most; };
  // Keyed by the board's name up to its first underscore, or by all of it if there is none:
  // "blitz_7" and "blitz_8" would share "blitz". A mode enters with its first place, so its median
  // is never that of an empty list. With no boards at all the aim holds.
  std::map<std::string, std::vector<int>> placesByMode;
  for (const auto& [board, place] : diary.places)
    placesByMode[board.substr(0, board.find('_'))].push_back(place);
  const auto isInTheMiddle = [&](const auto& mode) { return isWithin(Median(mode.second), 13, 37); };

  // More than half of the daily challenges tried must be won: 5 of 10 miss the aim, 6 of 10 meet
  // it, and 0 of 0 misses it.
  const std::pair<bool, const char*> aims[] = {
      {diary.timesStuck == 0, "never stuck"},
      {diary.mostWorth <= MOST_HINTS_IN_HAND * Diary::PriceOf("Hint"),
       "never more than some 20 hints in hand"},
      {isWithin(diary.storyLevels, 270, 330), "about 300 levels"},
      {!playsModes || 2 * diary.dailyDaysWon > diary.dailyDaysTried, "wins most daily challenges"},
      {!playsModes || isWithin(Median(diary.blitzLevels), 5, 10), "blitz level 5 to 10"},
      {std::ranges::all_of(placesByMode, isInTheMiddle), "in the middle of each mode's boards"},
      {saveSize <= LARGEST_SAVE, "a save of at most 100 KB"}};
  std::vector<std::string> missed;
  for (const auto& [isMet, aim] : aims)
    if (!isMet) missed.push_back(aim);
  return missed;
}

void GoTheLongWay(Stage& stage, int seed) {
  const bool playsModes = Setting("RINGSPELL_MODES", 1);
  // The seed also sets the weekday: 0 starts on a Monday, 6 on a Sunday, and 9 on a Wednesday, as
  // 2 does.
  Clock::SetUtcNow(DateTime(2027, 1, 4, 18).AddDays(seed % 7));
  if (Setting("RINGSPELL_COLLECT", 0)) AssignVariant("PlayStyle", "Collect");
  Player player(stage, seed);
  const Diary& diary = player.diary();
  // The league levels are counted only after an arrival, so a day is always finished, and the save
  // is measured with the player back in the game.
  for (player.Arrive(); diary.leagueLevels < LEAGUE_LEVELS; player.Arrive()) {
    fmt::print(stderr, "level {}: {} gems' worth\n", diary.storyLevels + 1, Diary::InHand().Worth());
    LiveADay(player, playsModes);
    player.LeaveForTheDay();
  }

  const size_t saveSize = UserModel::Serialize(*UserManager::instance().GetUser()).size();
  fmt::print("Seed {}: {} stars in {} days, and a save of {} bytes\n{}", seed,
             ProgressionManager::instance().GetTotalMarks(), diary.worthByDay.size(), saveSize,
             diary.Print());

  // The report is printed by now, so a run that fails still shows its figures.
  std::vector<std::string> faults = FindMissedAims(diary, saveSize, playsModes);
  for (const std::string& flaw : player.finger().flawsSeen()) faults.push_back(flaw);
  if (!faults.empty()) throw StageError(fmt::format("missed: {}", fmt::join(faults, "; ")));
}

const ScriptCommand g_longWay(
    "longway 1", "a new player with that seed plays into the league, and prints what came of it",
    [](Stage& stage, Arguments arguments) { GoTheLongWay(stage, int(arguments.LastNumber())); },
    ScriptCommand::Prepares);

}  // namespace
