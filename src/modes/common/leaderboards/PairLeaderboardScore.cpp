/*
 * Packs progress and score into one integer that sorts by progress first and by score second, and
 * unpacks it again.
 */
#include "modes/common/leaderboards/PairLeaderboardScore.h"

#include <fmt/format.h>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(PairLeaderboardScore)
REGISTER_TYPE(LevelLeaderboardScore)

static int Capped(int value, int maxValue, const char* name) {
  if (value <= maxValue) return value;
  Log::Warning(fmt::format("{} value exceeded max value; using max value {}.", name, maxValue));
  return maxValue;
}

void PairLeaderboardScore::Encrypt() {
  if (decryptedValues.empty()) return;

  const int progress = Capped(GetDecryptedProgressValue(), m_packing.maxProgress, m_packing.progressName);
  const int score = Capped(GetDecryptedScoreValue() / m_packing.scoreDivisor, m_packing.buffer - 1, "Score");
  // With a buffer of 10,000,000 and a divisor of 1, level 12 and score 3,450 become 120,003,450.
  encryptedValue = progress * m_packing.buffer + score;
}

void PairLeaderboardScore::Decrypt() {
  if (encryptedValue <= 0) return;
  // With a divisor of 10, a score of 3,457 comes back as 3,450.
  SetDecryptedValues(encryptedValue / m_packing.buffer,
                     encryptedValue % m_packing.buffer * m_packing.scoreDivisor);
}
