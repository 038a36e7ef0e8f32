#pragma once

#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "crossword/grid/CrossGrid.h"

/// Lays words out on a grid: objective words across each other, then challenge words near them but apart.
/// A whole grid takes a fraction of a millisecond, so nothing here needs to be spread over frames.
///
///   CrossGrid grid(14, 14);
///   CrossGridGenerator generator(grid);
///   generator.SetObjectiveWordsList({"STONE", "NOTE", "TEN"});
///   generator.GenerateCrossPuzzle(3);
class CrossGridGenerator {
 public:
  static constexpr int MAX_CHALLENGE_WORD_PLACEMENT_MOVE_ATTEMPTS = 8;
  static constexpr int PREFFERED_MAX_BOTTOM_CHALLENGE_WORDS = 1;
  static constexpr auto DEFAULT_CHALLENGE_WORD_PLACEMENT_PREFERENCE_SIDE = CrossDirection::Right;

  using Words = std::vector<std::string>;
  using Cells = std::span<const CrossCell>;

  explicit CrossGridGenerator(CrossGrid& grid) : m_grid(grid) {}

  /// Whether the word can lie there without touching another. It may cross one at the `skipNormalCheckCells`;
  /// the `ignoreCells` count as empty.
  bool CanFitWordExactly(CrossPointer pointer, std::string_view word, Cells skipNormalCheckCells,
                         Cells ignoreCells, bool allowPlacementOutOfConfigSize) const;
  bool IsDiagonalToLetter(CrossCell cell, Cells ignoreCells) const;

  // --- objective words
  void SetObjectiveWordsList(Words words) { m_objectiveWordsList = std::move(words); }
  /// On an empty grid: the first word in the middle, the others in their order wherever they cross one. A
  /// word that opens places for others can take the count above the desired one.
  void GenerateCrossPuzzle(int desiredObjectives);
  const Words& GetUnplacedList() const { return m_unplacedList; }

  // --- challenge words, once the objective words lie
  void SetChallengeWordsList(Words words) { m_challengeWordsList = std::move(words); }
  const Words& GetChallengeWordsList() const { return m_challengeWordsList; }  ///< not placed so far
  void PlaceChallengeWordsOf(const CrossLevelConfig& level);  ///< as many as find a place; no chance is in it
  void TryPlaceChallengeWords(int maxChallengeWords, bool attemptToPlaceWordsAroundBorder);
  std::shared_ptr<CrossWord> TryPlaceChallengeWordAtBottom(const std::string& word);
  std::shared_ptr<CrossWord> TryPlaceChallengeWordAroundBorder(const std::string& word);
  /// One step, diagonal where it can be; false when none brings it nearer.
  bool TryMoveWordTowardsWord(CrossWord& word, const CrossWord& target);

 private:
  using Placement = std::shared_ptr<CrossWord> (CrossGridGenerator::*)(const std::string& word);

  void PlaceObjectiveWords(int desiredObjectiveWords);
  void TryPlaceUnplacedObjectiveWords();
  void TryPlaceObjectiveWord(const std::string& word);
  std::optional<CrossPointer> FindCrossing(const std::string& word) const;
  void AddCrossings(const CrossWord& word);

  void PlaceChallengeWords(Placement placement, int maxChallengeWords);
  std::shared_ptr<CrossWord> TryPlaceChallengeWordAt(CrossPointer head, const std::string& word);
  bool CanStandApart(CrossPointer head, std::string_view word, Cells ignoreCells) const;

  bool IsTaken(CrossCell cell, Cells ignoreCells) const;
  bool RunsAlongAnotherWord(CrossPointer pointer, std::string_view word) const;
  bool HasLetterAtItsSide(CrossPointer pointer, Cells ignoreCells) const;

  CrossGrid& m_grid;
  Words m_objectiveWordsList, m_challengeWordsList;
  Words m_unplacedList;  ///< objective words that get another try before each new one
  /// Where a word can cross those that lie, and in which direction.
  std::map<char, std::vector<CrossPointer>> m_crossingsByLetter;
  CrossDirection m_currentChallengePlacementPreference = DEFAULT_CHALLENGE_WORD_PLACEMENT_PREFERENCE_SIDE;
};
