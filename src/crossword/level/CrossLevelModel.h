#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "plate/level/BaseLevelModel.h"

class CrossLevelConfig;

/// A crossword level in progress, as the player save keeps it.
class CrossLevelModel : public BaseLevelModel {
 public:
  static constexpr int MODEL_VERSION = 3;

  using Words = std::vector<std::string>;

  int version = 0;
  std::string playId;
  int64_t playStart = 0;  ///< studio time
  int hintsUsed = 0;
  int score = 0;
  int spellStreak = 0;
  std::shared_ptr<CrossLevelConfig> levelConfig;
  // The lists of words are shared with the screen, so that the save always has the latest. Any may be none.
  std::shared_ptr<Words> spelledWords;       ///< on the grid, in the order in which they were spelled
  std::shared_ptr<Words> spelledExtraWords;  ///< off the grid
  std::optional<std::string> hintingWord;    ///< which the single-letter hint is revealing
  std::shared_ptr<Words> hintedWords;        ///< completed by hints
  std::vector<std::string> hintedCells;      ///< ids of the cells that show a hint letter
  std::vector<char> hintedLetters;           ///< those of `hintingWord`
  int timeSpentInMode = 0;                   ///< seconds

  /// Whether it can be resumed: of this version, laid out sanely, made of its plate's words, and not finished.
  bool IsValid() const;
  /// The first word still to find, which a notification may give away; empty when there is none.
  virtual std::string GetNotificationHintWord() const;

  BOOST_DESCRIBE_CLASS(CrossLevelModel, (BaseLevelModel),
                       (version, playId, playStart, hintsUsed, score, spellStreak, levelConfig, spelledWords,
                        spelledExtraWords, hintingWord, hintedWords, hintedCells, hintedLetters,
                        timeSpentInMode),
                       (), ())

 private:
  bool IsFinished() const;
};
