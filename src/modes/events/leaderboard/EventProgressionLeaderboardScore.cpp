/*
 * Packs a level and the time of reaching it into one integer, with the level in the higher digits,
 * so that a higher level outweighs any time and an earlier post gives the larger number at equal
 * levels.
 */
#include "modes/events/leaderboard/EventProgressionLeaderboardScore.h"

#include <algorithm>
#include <climits>

#include "engine/core/Describe.h"
#include "modes/events/UserEventScheduleConfig.h"

REGISTER_TYPE(EventProgressionLeaderboardScore)

void EventProgressionLeaderboardScore::Encrypt() {
  if (decryptedValues.empty() || !scheduleConfig) return;
  const int64_t timeLeft =
      std::clamp<int64_t>(scheduleConfig->GetTimeLeftToStart() + TIME_BUFFER, 0, PRIMARY_SCORE_BUFF - 1);
  // Level 3, posted 1,000 seconds after the start, gives 3 * 10,000,000 + 2,591,000 = 32,591,000,
  // and Decrypt turns that back into 3 and 1,000. The sum is formed in 64 bits and capped at
  // INT_MAX, which takes effect from level 215 on.
  encryptedValue =
      int(std::min<int64_t>(int64_t(GetDecryptedValue(0)) * PRIMARY_SCORE_BUFF + timeLeft, INT_MAX));
}

void EventProgressionLeaderboardScore::Decrypt() {
  if (encryptedValue > 0)
    decryptedValues = {encryptedValue / PRIMARY_SCORE_BUFF,
                       TIME_BUFFER - encryptedValue % PRIMARY_SCORE_BUFF};
}
