#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "crossword/grid/CrossGrid.h"
#include "plate/plate/AlphaPlateConfig.h"

class CrossToolWords;

/// A crossword level in the making: laid out from a plate's longest and easiest words, then changed by hand.
///
///   CrossPuzzleDraft draft(*CrossPuzzleDraft::DrawPlate(plates, words), words, 3);
///   draft.Click({4, 2}, CrossGrid::WordKind::Plain);
///   entries.push_back(draft.ToJson());
class CrossPuzzleDraft {
 public:
  static constexpr int SIZE = 10;  ///< cells, each way
  static constexpr int WORD_COUNT = 8;
  static constexpr float LONGEST_WORD_DIFFICULTY_LIMIT = 0.8f;  ///< too hard from here on

  /// Any whose longest word is not too hard; none when there is no such plate.
  static std::shared_ptr<AlphaPlateConfig> DrawPlate(const AlphaPlates& plates, const CrossToolWords& words);

  /// Words that are too short to be spelled in the game stay out of it.
  CrossPuzzleDraft(const AlphaPlateConfig& plate, const CrossToolWords& words, int minimumSpellLength);

  const std::string& lettersAsWord() const { return m_lettersAsWord; }
  float puzzleDifficulty() const { return m_puzzleDifficulty; }  ///< as it was generated
  const CrossGrid& grid() const { return m_grid; }

  /// Takes away the words that run through the cell; where there are none, begins a new one of that kind.
  void Click(CrossCell cell, CrossGrid::WordKind kind);
  void TryPlaceRandomWord(CrossCell cell, CrossGrid::WordKind kind);
  void RemoveCrossWords(const CrossWords& clickedOnWords);

  /// Letters that stand side by side and are no word: taking away a word that joined others can leave some.
  /// No level may have them.
  std::vector<std::string> GetStrayLetters() const;
  /// Its line in a level file. As in every level, the objective words include the challenge words.
  std::string ToJson() const;

 private:
  struct Candidate {
    CrossPointer head;
    std::string word;
  };

  std::vector<std::string> ChooseWords(const std::string& longestWord, const CrossToolWords& words);
  std::vector<Candidate> FindCandidates(CrossCell cell);
  std::optional<CrossCell> FindCrossing(CrossPointer head) const;

  std::string m_lettersAsWord;
  std::vector<std::string> m_otherWords;  // than the longest; the easiest first
  float m_puzzleDifficulty = 0;
  CrossGrid m_grid{SIZE, SIZE};
};
