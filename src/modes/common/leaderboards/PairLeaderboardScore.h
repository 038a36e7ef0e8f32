#pragma once

#include "save/leaderboards/BaseLeaderboardScore.h"

/// How far a player got and with what score, in one number: the progress stands in the digits above the
/// score.
class PairLeaderboardScore : public BaseLeaderboardScore {
 public:
  /// The largest packed value has to fit 32 bits.
  struct Packing {
    const char* progressName;  ///< for warnings
    int maxProgress;
    int buffer = 10'000'000;  ///< what a step of progress is worth; the stored score stays below it
    int scoreDivisor = 1;     ///< gives up the score's last digits for more room
  };

  void SetDecryptedValues(int progressValue, int scoreValue) {
    decryptedValues = {progressValue, scoreValue};
  }
  void Encrypt() override;  ///< a value that is too large is packed as the largest, with a warning
  void Decrypt() override;

  int GetDecryptedProgressValue() const { return GetDecryptedValue(0); }
  int GetDecryptedScoreValue() const { return GetDecryptedValue(1); }

  BOOST_DESCRIBE_CLASS(PairLeaderboardScore, (BaseLeaderboardScore), (), (), ())

 protected:
  explicit PairLeaderboardScore(Packing packing) : m_packing(packing) {}

 private:
  Packing m_packing;
};

/// For the modes whose progress is a level.
class LevelLeaderboardScore : public PairLeaderboardScore {
 public:
  static constexpr int MAX_LEVEL_VALUE = 199;
  static constexpr int LEVEL_VALUE_BUFFER = 10'000'000;

  LevelLeaderboardScore() : PairLeaderboardScore({"Level", MAX_LEVEL_VALUE, LEVEL_VALUE_BUFFER}) {}

  int GetDecryptedLevelValue() const { return GetDecryptedProgressValue(); }

  BOOST_DESCRIBE_CLASS(LevelLeaderboardScore, (PairLeaderboardScore), (), (), ())
};
