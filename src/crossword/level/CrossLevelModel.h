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
  // Any of the lists of words may be none.
  std::shared_ptr<Words> spelledWords;       ///< on the grid, in the order in which they were spelled
  std::shared_ptr<Words> spelledExtraWords;  ///< off the grid
  std::optional<std::string> hintingWord;    ///< which the single-letter hint is revealing
  std::shared_ptr<Words> hintedWords;        ///< still to be found when a hint was used
  std::vector<std::string> hintedCells;      ///< ids of the cells that show a hint letter
  std::vector<char> hintedLetters;           ///< those of `hintingWord`
  int timeSpentInMode = 0;                   ///< seconds
  /// The words that the objective has yet to leave; it is on the first. None for a level played without one.
  std::shared_ptr<Words> remainingObjectives;
  std::optional<std::string> objectiveCell;  ///< its id

  /// Whether it was last played with one. The game's style may have changed since.
  bool HasObjective() const { return remainingObjectives != nullptr; }
  /// Whether it can be resumed: of this version, laid out sanely, made of its plate's words, and not
  /// finished.
  bool IsValid() const;
  /// The first word still to find, which a notification may give away; empty when there is none.
  virtual std::string GetNotificationHintWord() const;

  BOOST_DESCRIBE_CLASS(CrossLevelModel, (BaseLevelModel),
                       (version, playId, playStart, hintsUsed, score, spellStreak, levelConfig, spelledWords,
                        spelledExtraWords, hintingWord, hintedWords, hintedCells, hintedLetters,
                        timeSpentInMode, remainingObjectives, objectiveCell),
                       (), ())

 private:
  bool IsFinished() const;
};
