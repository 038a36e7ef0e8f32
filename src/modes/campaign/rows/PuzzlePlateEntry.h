#pragma once

#include <memory>

#include "engine/core/Geometry.h"
#include "engine/core/Ref.h"
#include "plate/plate/BasePlateEntry.h"

class IPuzzleConveyor;
class PuzzleRow;

/// The puzzle's plate: a new one for every word, made to measure for the current row, whose slots add to the
/// word's points.
class PuzzlePlateEntry : public BasePlateEntry {
 public:
  static constexpr int MINIMUM_NUMBER_OF_PLATES_TO_PULL_FROM = 10;
  static constexpr float DIFFICULTY_MAX = 10;    ///< of a plate; words are graded from 0 to 1
  static constexpr float LEVEL_DIFFICULTY = -1;  ///< as a bound: stands for the level's own range

  int bestSpellLength = 0;  ///< the plate has a word of this length, and hints lead to it

  /// For a new level: empties the plate, and makes all of the catalogue available again.
  void Populate(const IPuzzleConveyor* rowPanel);
  void SetPlateDifficultyRange(float min, float max) { m_plateDifficultyRange = {min, max}; }
  Vector2 plateDifficultyRange() const { return m_plateDifficultyRange; }

  /// When the catalogue has no such plate, the old one stays.
  bool TryRerollPlate(int newMaxSpellLength, int newBestSpellLength, int plateSize,
                      float minDiff = LEVEL_DIFFICULTY, float maxDiff = LEVEL_DIFFICULTY);
  /// An unused one, by the difficulty of its easiest word of the required length; it counts as used then.
  static std::shared_ptr<AlphaPlateConfig> GetRandomPlate(int plateSize, int spellLengthRequirement,
                                                          float minDifficulty, float maxDifficulty,
                                                          bool requireAllWordLengths);

  int GetSpelledWordPoints() const override;
  bool HasSpelledWordBonusMultiplier() const;
  bool TryGenerateHint() override;
  bool IsFullyHinted() const { return !m_hintedWord.empty() && m_hintedLetters == m_hintedWord; }

 private:
  const PuzzleRow* GetCurrentRow() const;
  bool NeedsAllWordLengths(int plateSize) const;

  Ref<const IPuzzleConveyor> m_rowPanel;
  Vector2 m_plateDifficultyRange;
};
