/*
 * Packs the result of a finished level behind the fields of its base class.
 */
#include "save/analytics/PlayEndsAnalyticsEvent.h"

void Quorvane::PlayEndsAnalyticsEvent::PackData() {
  // Comes first because a key that is already there keeps its value. In the fields below, empty
  // text and unset lists become none, while numbers are written even at 0: no hints used is
  // reported as 0, not as none.
  ResourcesChangedAnalyticsEvent::PackData();
  AddFields({
      {"play_id", AsField(playId)},
      {"mode", AsField(mode)},
      {"length", length},
      {"marks_earned", marksEarned},
      {"hints_used", hintsUsed},
      {"words_hinted", AsField(wordsHinted)},
      {"bonus_words_total", bonusWordsCount},
      {"bonus_words_found", bonusWordsFoundCount},
      {"levels_completed", levelsCompleted},
      {"plate_letters", AsField(plateLetters)},
      {"board_words_total", wordsCount},
      {"board_words_found", wordsFoundCount},
      {"moves_left", movesLeft},
      {"moves_purchased", movesPurchased},
      {"score", score},
      {"combo", combo},
      {"acquired_rewards", AsField(acquiredRewards)},
      {"board_words_remaining", AsField(boardWordsRemaining)},
      {"board_mechanic_count", boardMechanicCount},
      {"time_spent_in_mode", timeSpentInMode},
  });
}
