#pragma once

#include <memory>
#include <string>
#include <vector>

#include "crossword/grid/CrossPointer.h"
#include "engine/core/Geometry.h"

class CrossWordConfig;

/// A word that lies on a grid. It refers to nothing in the grid, so a routine may keep it beyond its level.
class CrossWord {
 public:
  const std::string word;
  std::shared_ptr<CrossWordConfig> config;  ///< its entry in the level; none for one that is being generated

  /// `length` is less than the word's where the edge of the grid cuts it off.
  CrossWord(CrossPointer head, std::string word, int length);

  const CrossPointer& GetHead() const { return m_head; }
  const std::vector<CrossCell>& GetCells() const { return m_cells; }  ///< from the head on; never empty
  bool Contains(CrossCell cell) const;

  Vector2 GetCenter() const;
  Vector2 GetDisplacementToWord(const CrossWord& other) const;  ///< from the other's centre to this one's

 private:
  friend class CrossGrid;
  void SetHead(CrossPointer head);

  CrossPointer m_head;
  std::vector<CrossCell> m_cells;
};

using CrossWords = std::vector<std::shared_ptr<CrossWord>>;
