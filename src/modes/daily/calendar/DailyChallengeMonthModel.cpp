/*
 * Keeps a day's scores in a list where level 1 sits at index 0, and adds them up for the levels
 * won.
 */
#include "modes/daily/calendar/DailyChallengeMonthModel.h"

#include <algorithm>
#include <climits>
#include <numeric>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(DailyChallengeDayModel)
REGISTER_TYPE(DailyChallengeMonthModel)

int DailyChallengeDayModel::GetScore(int level) const {
  if (level < 1) Log::Warning("Cannot get score; level is invalid.");
  return level >= 1 && level <= std::ssize(scores) ? scores[level - 1] : 0;
}

void DailyChallengeDayModel::SetScore(int level, int score) {
  if (level < 1) return Log::Warning("Cannot set score; level is invalid.");
  // The list only grows, and skipped levels get 0: setting level 3 on an empty list leaves two
  // zeros before it.
  if (std::ssize(scores) < level) scores.resize(level);
  scores[level - 1] = score;
}

int DailyChallengeDayModel::GetTotalScore() const {
  // Scores past the progress stay out of the sum: progress 1 with scores 120 and 90 gives 120. The
  // clamp also covers progress beyond the list.
  const int won = std::clamp(progress, 0, int(scores.size()));
  const int64_t total = std::accumulate(scores.begin(), scores.begin() + won, int64_t(0));
  return int(std::clamp<int64_t>(total, 0, INT_MAX));
}
