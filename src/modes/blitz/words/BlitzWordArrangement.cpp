/*
 * Tries one column, then more, and keeps the layout with the largest scale. Each trial adds up its
 * size at full scale and then finds the factor that fits it into the room. Size and positions stay
 * unscaled, so the caller has to apply the scale itself.
 */
#include "modes/blitz/words/BlitzWordArrangement.h"

#include <algorithm>

static constexpr int SHORTEST_WORD = 3, LONGEST_WORD = 7;

static float ScaleToFit(float needed, float room) {
  // No room gives scale 0 and avoids a division by zero further on.
  if (room <= 0) return 0;
  return needed <= room ? 1 : room / needed;
}

float BlitzWordArrangement::Measures::GetWordWidth(int letters) const {
  if (letters < SHORTEST_WORD || letters > LONGEST_WORD) return 0;
  return padding.x + float(letters) * slotSize.x + float(letters - 1) * spacing;
}

BlitzWordArrangement::BlitzWordArrangement(const std::vector<int>& wordLengths, const Measures& measures,
                                           Vector2 room, int columns)
    : m_rows((int(wordLengths.size()) + columns - 1) / columns), m_rowHeight(measures.GetRowHeight()) {
  for (int column = 0; column < columns; ++column) {
    if (column > 0) m_size.x += measures.GetColumnGap();
    m_columnOffsets.push_back(m_size.x);
    // With 10 words in 3 columns there are 4 rows, and the last words are 3, 7 and 9: the cap
    // covers a column that is not full.
    const int lastWord = std::min(m_rows * (column + 1), int(wordLengths.size())) - 1;
    m_size.x += measures.GetWordWidth(wordLengths[lastWord]);
  }
  m_size.y = m_rowHeight * float(m_rows);
  m_scale = std::min(ScaleToFit(m_size.x, room.x), ScaleToFit(m_size.y, room.y));
}

BlitzWordArrangement BlitzWordArrangement::Fit(const std::vector<int>& wordLengths, const Measures& measures,
                                               Vector2 room) {
  BlitzWordArrangement best(wordLengths, measures, room, 1);
  for (int columns = 2; columns <= MAX_COLUMN_COUNT; ++columns) {
    BlitzWordArrangement wider(wordLengths, measures, room, columns);
    // A tie stops the search too, so equal scales keep the fewer columns.
    if (wider.m_scale <= best.m_scale) break;
    best = std::move(wider);
  }
  return best;
}

Vector2 BlitzWordArrangement::GetPosition(int index) const {
  // With 4 rows, index 5 is column 1, row 1; y falls as rows go down.
  return {m_columnOffsets[index / m_rows], -m_rowHeight * float(index % m_rows)};
}
