/*
 * Packs the state of a level at its start.
 */
#include "save/analytics/PlayStartsAnalyticsEvent.h"

// The base version is empty, so it is not called. Unset numbers go out as 0, unset text as none.
void Quorvane::PlayStartsAnalyticsEvent::PackData() {
  AddFields({
      {"play_id", AsField(playId)},
      {"mode", AsField(mode)},
      {"level_difficulty", levelDifficulty},
      {"plate_letters", AsField(plateLetters)},
      {"levels_completed", levelsCompleted},
      {"bonus_words_total", bonusWordsCount},
      {"challenge_words_total", challengeWordsCount},
      {"board_words_total", wordsCount},
      {"moves_available", movesAvailable},
      {"required_score", requiredScore},
      {"board_mechanic_count", boardMechanicCount},
  });
}
