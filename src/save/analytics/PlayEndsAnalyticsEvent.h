/*
 * Holds the result of one level until it is tracked. The caller fills the fields directly, and
 * PackData then copies them into the row.
 */
#pragma once

#include "save/analytics/ResourcesChangedAnalyticsEvent.h"

namespace Quorvane {

/// A level is over.
class PlayEndsAnalyticsEvent : public ResourcesChangedAnalyticsEvent {
 public:
  std::string playId;
  std::string mode;
  int64_t length = 0;
  int marksEarned = 0;
  int hintsUsed = 0;
  // Unset is reported as none, while a list that is set but empty stays a list.
  std::optional<ValueList> wordsHinted;
  int bonusWordsCount = 0;
  int bonusWordsFoundCount = 0;
  int levelsCompleted = 0;
  std::string plateLetters;
  int wordsCount = 0;
  int wordsFoundCount = 0;
  int movesLeft = 0;
  int movesPurchased = 0;
  int score = 0;
  std::optional<ValueList> acquiredRewards;
  std::optional<ValueList> boardWordsRemaining;
  int boardMechanicCount = 0;
  int timeSpentInMode = 0;
  int combo = 0;

  PlayEndsAnalyticsEvent() : ResourcesChangedAnalyticsEvent("play_ends") {}
  void PackData() override;
};

}  // namespace Quorvane
