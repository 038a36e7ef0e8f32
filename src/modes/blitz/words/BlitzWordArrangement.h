#pragma once

#include <vector>

#include "engine/core/Geometry.h"

/// Words in columns that fill from the top, one after another: as many columns as lets them be largest.
class BlitzWordArrangement {
 public:
  static constexpr int MAX_COLUMN_COUNT = 5;

  /// Of a row of slots.
  struct Measures {
    Vector2 slotSize;
    float spacing = 0;
    Vector2 padding;  ///< both sides together

    float GetWordWidth(int letters) const;  ///< 0 for a length that no plate has
    float GetColumnGap() const { return slotSize.x + 2 * spacing; }
    float GetRowHeight() const { return slotSize.y + padding.y; }
  };

  /// The lengths ascend, so that a column is as wide as its last word. There is at least one.
  static BlitzWordArrangement Fit(const std::vector<int>& wordLengths, const Measures& measures,
                                  Vector2 room);

  float scale() const { return m_scale; }  ///< never above 1
  Vector2 size() const { return m_size; }  ///< before the scale, as the positions are
  Vector2 GetPosition(int index) const;    ///< of a word's upper left corner, from that of the first

 private:
  BlitzWordArrangement(const std::vector<int>& wordLengths, const Measures& measures, Vector2 room,
                       int columns);

  int m_rows;
  float m_rowHeight;
  std::vector<float> m_columnOffsets;
  Vector2 m_size;
  float m_scale;
};
