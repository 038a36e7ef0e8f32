/*
 * Packs the first of a score's values into the posted number as it is, and turns that number back
 * into a one-value list.
 */
#include "save/leaderboards/BaseLeaderboardScore.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BaseLeaderboardScore)

void BaseLeaderboardScore::Encrypt() {
  if (!decryptedValues.empty()) encryptedValue = decryptedValues.front();
}

void BaseLeaderboardScore::Decrypt() {
  if (encryptedValue > 0) decryptedValues = {encryptedValue};
}

int BaseLeaderboardScore::GetDecryptedValue(int index) const {
  return index >= 0 && index < std::ssize(decryptedValues) ? decryptedValues[index] : 0;
}
