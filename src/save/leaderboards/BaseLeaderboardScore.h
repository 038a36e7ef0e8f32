#pragma once

#include <vector>

#include "engine/core/Type.h"

/// A board holds one number for each player, but modes rank by several. A score packs them side by side in
/// decimal, the most important first, and back; there is no secret in it. This base packs a single value;
/// each mode registers a kind of its own, which LeaderboardManager::CreateLeaderboardScore finds by name.
class BaseLeaderboardScore {
 public:
  std::vector<int> decryptedValues;
  int encryptedValue = 0;  ///< as it is posted

  virtual ~BaseLeaderboardScore() = default;

  virtual void Encrypt();                  ///< changes nothing without values
  virtual void Decrypt();                  ///< changes nothing unless the packed value is above 0
  int GetDecryptedValue(int index) const;  ///< 0 when there is none

  BOOST_DESCRIBE_CLASS(BaseLeaderboardScore, (), (decryptedValues, encryptedValue), (), ())
};
