/*
 * Keeps a word's cells in step with its head, and derives its centre from the two end cells.
 */
#include "crossword/grid/CrossWord.h"

#include <algorithm>

CrossWord::CrossWord(CrossPointer head, std::string word, int length)
    : word(std::move(word)), m_cells(length) {
  SetHead(head);
}

// Refills the cells from the new head; their number stays as the constructor set it.
void CrossWord::SetHead(CrossPointer head) {
  m_head = head;
  for (CrossCell& cell : m_cells) {
    cell = head.cell;
    head.MoveNext();
  }
}

bool CrossWord::Contains(CrossCell cell) const {
  return std::ranges::find(m_cells, cell) != m_cells.end();
}

Vector2 CrossWord::GetCenter() const {
  const CrossCell first = m_cells.front(), last = m_cells.back();
  return {(first.x + last.x) * 0.5f, (first.y + last.y) * 0.5f};
}

Vector2 CrossWord::GetDisplacementToWord(const CrossWord& other) const {
  return GetCenter() - other.GetCenter();
}
