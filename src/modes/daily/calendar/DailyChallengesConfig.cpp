/*
 * Works out the score that wins a level from the words on its plate, and looks up a level's
 * settings by its number.
 */
#include "modes/daily/calendar/DailyChallengesConfig.h"

#include <algorithm>
#include <numeric>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaWordManager.h"

REGISTER_TYPE(DailyChallengeLevelConfig)
REGISTER_TYPE(DailyChallengesConfig)

int DailyChallengeLevelConfig::CalculateRequiredScore(const AlphaPlateConfig* plateConfig) const {
  if (!plateConfig || plateConfig->words.empty()) {
    Log::Warning(plateConfig ? "Unable to calculate required score, plateConfig does not have valid words."
                             : "Unable to calculate required score, plateConfig is null.");
    return 0;
  }

  std::vector<int> points;
  for (const std::string& word : plateConfig->GetWordsWithMinLength(minWordLength))
    points.push_back(AlphaWordManager::instance().GetWordPoints(word));
  std::ranges::sort(points, std::greater());
  // With more moves than words, all the words count; a negative number of moves counts none.
  points.resize(std::clamp(moves, 0, int(points.size())));

  const float best = std::accumulate(points.begin(), points.end(), 0.f);
  // Words worth 50, 40 and 30 with 2 moves and a percentage of 0.75 give 90 * 0.75 = 67.5; the
  // cast then cuts 6.75 to 6, which leaves 60.
  return int(best * pointsPercentage / 10) * 10;
}

std::shared_ptr<DailyChallengeLevelConfig> DailyChallengesConfig::GetLevelConfig(int level) const {
  if (level >= 1 && level <= std::ssize(levels)) return levels[level - 1];
  Log::Warning(levels.empty() ? "Cannot get level config; levels is null."
                              : "Cannot get level config; level is out of range.");
  return nullptr;
}
