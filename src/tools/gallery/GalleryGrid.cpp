/*
 * Builds a crossword from rows of text and keeps track of the words found. OnCreate makes the
 * cells and then collects the words, which refer to those cells, so a crossing cell belongs to two
 * words. Reveal marks a word as found and animates its cells. Progress counts these marks, while
 * hints go by the animator flags of the cells, so a hint leaves the progress as it was.
 */
#include "tools/gallery/GalleryGrid.h"

#include <fmt/core.h>

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"

REGISTER_TYPE(GalleryGrid)

constexpr char NO_CELL = '.';

// AddWords finds a cell by this name, so the cell must have been given the same one.
static std::string CellName(int column, int row) {
  return fmt::format("Cell{}_{}", column, row);
}

void GalleryGrid::OnCreate() {
  // Every cell must exist before AddWords runs, since it looks them up among the children.
  for (int row = 0; row < std::ssize(m_rows); ++row)
    for (int column = 0; column < std::ssize(m_rows[row]); ++column) AddCell(column, row);
  AddWords(1, 0);
  AddWords(0, 1);
}

char GalleryGrid::LetterAt(int column, int row) const {
  // Positions outside the grid, or past the end of a shorter row, count as empty, so callers may
  // step over the edge.
  const bool isInside =
      row >= 0 && row < std::ssize(m_rows) && column >= 0 && column < std::ssize(m_rows[row]);
  return isInside ? m_rows[row][column] : NO_CELL;
}

void GalleryGrid::AddCell(int column, int row) {
  const char letter = LetterAt(column, row);
  if (letter == NO_CELL) return;
  // The middle is measured in cells, with the first row as the width. For 5 columns and 3 rows it
  // is (2, 1), so the top left cell lands at (-2, 1) times the pitch.
  const Vector2 middle = Vector2{float(m_rows[0].size() - 1), float(m_rows.size() - 1)} / 2;

  Animator& cell = m_cellTemplate.Copy(&Owner());
  cell.Owner().name = CellName(column, row);
  cell.Place().SetAnchoredPosition(Vector2{column - middle.x, middle.y - row} * m_pitch);
  Ref(cell.GetComponentInChildren<Label>(true))->SetText({char(std::toupper(letter))});
  cell.SetBool("Found", std::isupper(letter));
}

void GalleryGrid::AddWords(int columnStep, int rowStep) {
  for (int row = 0; row < std::ssize(m_rows); ++row)
    for (int column = 0; column < std::ssize(m_rows[row]); ++column) {
      // A word starts only where the cell before it is empty: "CAT.DO" gives CAT and DO, but not
      // AT.
      if (LetterAt(column - columnStep, row - rowStep) != NO_CELL) continue;
      // One small letter is enough to clear the mark: "CAT" is found from the start, "CaT" is not.
      Word word{.found = true};
      for (int x = column, y = row; LetterAt(x, y) != NO_CELL; x += columnStep, y += rowStep) {
        word.text += char(std::toupper(LetterAt(x, y)));
        word.cells.push_back(Owner().Find(CellName(x, y))->GetComponent<Animator>());
        if (!std::isupper(LetterAt(x, y))) word.found = false;
      }
      if (word.cells.size() > 1) m_words.push_back(std::move(word));
    }
}

bool GalleryGrid::Reveal(const std::string& text) {
  // The stored texts are in capitals and the comparison is exact, so the text must be in capitals
  // too.
  const auto word =
      std::find_if(m_words.begin(), m_words.end(), [&](const Word& w) { return w.text == text; });
  if (word == m_words.end()) return false;
  // Marked at once, so the progress does not wait for the animation.
  word->found = true;
  StartRoutine(Ripple(*word));
  return true;
}

// The word is taken by value because the routine goes on after Reveal has returned.
Routine GalleryGrid::Ripple(Word word) {
  for (const auto& cell : word.cells) {
    cell->SetBool("Found", true);
    cell->SetTrigger("Nudge");
    co_await Seconds(0.06f);
  }
}

std::vector<Animator*> GalleryGrid::BlankCells() const {
  std::vector<Animator*> cells = Owner().GetComponentsInChildren<Animator>();
  std::erase_if(cells, [](const Animator* cell) {
    return cell->GetBool(Animator::Hash("Found")) || cell->GetBool(Animator::Hash("Hinted"));
  });
  return cells;
}

void GalleryGrid::HintFirstLetter() {
  if (const auto cells = BlankCells(); !cells.empty()) cells.front()->SetBool("Hinted", true);
}

void GalleryGrid::HintAnyLetter() {
  if (const auto cells = BlankCells(); !cells.empty()) Random::Pick(cells)->SetBool("Hinted", true);
}

std::vector<std::string> GalleryGrid::MissingWords() const {
  std::vector<std::string> missing;
  for (const Word& word : m_words)
    if (!word.found) missing.push_back(word.text);
  return missing;
}

float GalleryGrid::Progress() const {
  return 1 - float(MissingWords().size()) / float(m_words.size());
}
