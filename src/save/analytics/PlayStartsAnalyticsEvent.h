#pragma once

#include "save/analytics/AnalyticsEvent.h"

namespace Quorvane {

/// A level begins.
class PlayStartsAnalyticsEvent : public AnalyticsEvent {
 public:
  std::string playId;  ///< new for each level; the row of its end has the same
  std::string mode;    ///< the class of the level's screen
  float levelDifficulty = 0;
  std::string plateLetters;
  int levelsCompleted = 0;
  int bonusWordsCount = 0;
  int challengeWordsCount = 0;
  int wordsCount = 0;
  int movesAvailable = 0;
  int requiredScore = 0;
  int boardMechanicCount = 0;

  PlayStartsAnalyticsEvent() : AnalyticsEvent("play_starts") {}
  void PackData() override;
};

}  // namespace Quorvane
