#pragma once

#include <memory>
#include <string>
#include <vector>

#include "crossword/grid/CrossGrid.h"
#include "crossword/level/CrossLevelConfig.h"
#include "crossword/level/CrossLevelsDifficultyConfig.h"
#include "engine/scene/Routine.h"

/// Makes one level for a bucket from the plates that the player has not had yet. It tries plate after plate
/// until a grid has as many words as the bucket asks for, is small enough to read and has few gaps; after
/// some plates the densest will do. Where none fits, it relaxes the bucket: first with larger plates, then
/// with shorter words.
class CrossLevelGenerator {
 public:
  static constexpr int GENERATION_MAX_ATTEMPTS_PER_INCREMENTABLE_DIFFICULTY_CONFIG = 15;
  static constexpr int GENERATION_MAX_ATTEMPTS_PER_NONINCREMENTALBE_DIFFICULTY_CONFIG = 10;
  static constexpr int GENERATION_DEFAULT_LEVEL_SIZE = 14;
  /// What the words may span, challenge words included: the cells of a larger grid are hard to read on a
  /// phone.
  static constexpr float MAX_SPAN = 11;
  static constexpr float WANTED_DENSITY = 0.55f;

  using Entry = CrossLevelConfigAndAlphaPlateConfigEntry;
  using Words = std::vector<std::string>;

  /// The words of a plate that may be asked for.
  struct WordChoice {
    Words objectives;  ///< in the order in which to lay them out: the two longest, then the hardest
    Words challenges;  ///< easiest first
  };

  bool logsDetails = false;
  bool hasHarderChallengeWords = false;  ///< words above the bucket's limit become challenge words

  explicit CrossLevelGenerator(const CrossLevelDifficultyConfig& bucket);

  Routine GenerateLevel();
  /// Empty when no attempt met the bucket. Its challenge words are chosen, but not on the grid yet.
  const Entry& GetLevel() const { return m_level; }
  /// The near misses.
  const std::vector<Entry>& GetFallbackCandidates() const { return m_fallbackCandidates; }

  std::vector<std::shared_ptr<AlphaPlateConfig>> GetEligiblePlates() const;
  WordChoice ChooseWords(const AlphaPlateConfig& plate) const;

 private:
  bool CanGrowPlate() const;
  bool CanShrinkWords() const;
  int GetAllowedAttempts() const;
  bool TryRelax();
  void MakeAttempt(int number);
  bool Fits(const CrossGrid& grid) const;
  Entry GetLevelFromUnusedPlate() const;
  std::shared_ptr<AlphaPlateConfig> TakePlate() const;
  CrossGrid LayOutDensely(const WordChoice& words) const;
  CrossGrid LayOutObjectives(Words words) const;
  void LayOutChallenges(CrossGrid& grid, const Words& words) const;
  std::shared_ptr<CrossLevelConfig> Describe(const CrossGrid& grid, const WordChoice& words) const;
  void ChooseChallengeWords(WordChoice& words) const;
  void LogDetail(const std::string& line) const;

  CrossLevelDifficultyConfig m_bucket;  ///< a copy, which is relaxed
  int m_plateSize;
  Entry m_level;  ///< the densest so far
  float m_density = 0;
  std::vector<Entry> m_fallbackCandidates;
};
