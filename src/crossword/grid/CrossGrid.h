#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "crossword/grid/CrossWord.h"

class CrossLevelConfig;

/// The letters and words of a crossword, without widgets. CrossSlotPanel shows one, CrossGridGenerator fills
/// one.
///
///   CrossGrid grid(level);
///   for (CrossCell cell : grid.GetWord("STONE")->GetCells()) Show(cell, grid.GetLetter(cell));
class CrossGrid {
 public:
  /// Columns to the right of the level's area and rows below it, where challenge words find room.
  static constexpr int CELL_PADDING = 6;
  static constexpr char NO_LETTER = 0;

  enum class WordKind { Plain, Challenge };

  /// The box around the words; its edges belong to it.
  struct MinMax {
    int minX = 0, maxX = -1, minY = 0, maxY = -1;

    int GetWidth() const { return maxX - minX + 1; }  ///< in cells; 0 without words
    int GetHeight() const { return maxY - minY + 1; }
    /// The columns that a panel of a phone's proportions has to make room for: the fewer, the larger the
    /// cells.
    float GetSpan() const { return std::max(float(GetWidth()), 1.5f * float(GetHeight())); }
  };

  CrossGrid() = default;
  CrossGrid(int width, int height);  ///< empty; the size of the level's area, without the padding
  /// With the level's words on it; those without a text or a head on the grid are left out.
  explicit CrossGrid(const CrossLevelConfig& level);

  // --- cells
  int GetWidth() const { return m_width; }
  int GetHeight() const { return m_height; }
  int GetColumnCount() const { return m_width + CELL_PADDING; }
  int GetRowCount() const { return m_height + CELL_PADDING; }
  bool Contains(CrossCell cell) const;
  bool IsCellWithinConfigSize(CrossCell cell) const;
  char GetLetter(CrossCell cell) const;  ///< NO_LETTER also beside the grid
  bool HasLetter(CrossCell cell) const { return GetLetter(cell) != NO_LETTER; }
  std::string Read(const CrossWord& word) const;  ///< the letters that stand in its cells
  MinMax GetSlotsMinMax() const;
  float GetDensity() const;  ///< the share of that box which holds letters; 0 without words

  // --- words, in the order in which they were placed
  const CrossWords& GetAllCrossWords() const { return m_allCrossWords; }
  /// Those to find: all of them, challenge words included.
  const CrossWords& GetObjectiveCrossWords() const { return m_allCrossWords; }
  const CrossWords& GetChallengeCrossWords() const { return m_challengeCrossWords; }
  bool IsChallengeWord(const CrossWord& word) const;
  std::shared_ptr<CrossWord> GetFirstWord() const;  ///< none on an empty grid
  std::shared_ptr<CrossWord> GetWord(std::string_view word) const;
  CrossWords GetAllWordsWithCell(CrossCell cell) const;
  CrossWords GetAllWordsWithHead(CrossCell cell) const;

  // --- changing: none of these asks whether the word fits
  /// Writes over whatever is in the way, up to the edge. None for an empty word or a head beside the grid.
  std::shared_ptr<CrossWord> PlaceWord(CrossPointer head, std::string word, WordKind kind = WordKind::Plain);
  void MoveWord(CrossWord& word, CrossCell head);
  /// Takes it off the grid; the letters that it shares with other words stay.
  void ClearWord(const CrossWord& word);

 private:
  void PlaceConfiguredWords(const CrossLevelConfig& level);
  void WriteLetters(const CrossWord& word);
  void EraseOwnLetters(const CrossWord& word);
  int IndexOf(CrossCell cell) const { return cell.y * GetColumnCount() + cell.x; }

  int m_width = 0, m_height = 0;
  std::string m_letters = std::string(CELL_PADDING * CELL_PADDING, NO_LETTER);  ///< row by row
  CrossWords m_allCrossWords, m_challengeCrossWords;
};
