#pragma once

#include <string>
#include <vector>

#include "engine/scene/Template.h"

class Animator;

/// A crossword of the kit's cells, made from a picture in text: a letter for each cell, '.' where there is
/// none. Capitals are shown from the beginning. Its words are the runs of two or more cells, across and down.
class GalleryGrid : public Component {
 public:
  /// Shows the word's cells, or nudges them when they are shown already. False when the grid has no such
  /// word.
  bool Reveal(const std::string& word);
  void HintFirstLetter();
  void HintAnyLetter();
  std::vector<std::string> MissingWords() const;
  float Progress() const;  ///< the part of the words that is found

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(GalleryGrid, (Component), (), (), (m_rows, m_cellTemplate, m_pitch))

 private:
  struct Word {
    std::string text;
    std::vector<Ref<Animator>> cells;
    bool found = false;
  };

  void AddCell(int column, int row);
  void AddWords(int columnStep, int rowStep);
  char LetterAt(int column, int row) const;
  std::vector<Animator*> BlankCells() const;
  Routine Ripple(Word word);

  std::vector<std::string> m_rows;
  Template<Animator> m_cellTemplate;
  float m_pitch = 0;  ///< from one cell to the next
  std::vector<Word> m_words;
};
