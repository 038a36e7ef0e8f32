#pragma once

#include <memory>
#include <vector>

#include "engine/motion/Tween.h"
#include "modes/campaign/rows/PuzzleRowCell.h"

class PlateTilePanel;
class PuzzleLevelConfig;

/// The stack of rows above the plate. The lowest is the current one.
class PuzzleRowPanel : public Component, public IPuzzleConveyor {
 public:
  using Rows = std::vector<Ref<PuzzleRowCell>>;

  static constexpr float ROW_HEIGHT = 140;
  // The seconds of a drop: the slots vanish, the rows fall, and they rest.
  static constexpr float HIDE_TIME = 0.4f, FALL_TIME = 0.3f, REST_TIME = 0.1f;

  int totalRows = 6;
  int activeRows = 4;  ///< from the current one up
  Ref<PuzzleRowCellLayout> rowCellLayout;
  Ref<SceneObject> rowLayoutRectTransform;  ///< falls

  void Populate(std::shared_ptr<PuzzleLevelConfig> levelConfig, Ref<PlateTilePanel> tilePanel);
  Rows GetRows(bool ascendingOrder) const;
  Rows GetActiveRows() const;  ///< the current one first

  // --- the current row; without one, nothing and 0
  PuzzleRowCell* currentRow() const final { return m_currentRow.get(); }
  PuzzleRowCell::Cells GetCurrentRowSlots() const;
  int GetCurrentRowIndex() const { return m_currentRow ? m_currentRow->index() : 0; }
  int GetCurrentRowLength() const { return m_currentRow ? m_currentRow->GetCellCount() : 0; }
  int GetCurrentRowMaxSpellLength() const { return m_currentRow ? m_currentRow->GetMaxSpellLength() : 0; }
  int GetCurrentRowBestSpellLength() const { return m_currentRow ? m_currentRow->GetBestSpellLength() : 0; }
  /// Shows the word being spelled, what it would hit, and the hinted letters.
  void RefreshCurrentRow();

  /// What has happened in the rows, from the current one's first slot on.
  Routine ShowMechanicChanges();
  Routine DropCurrentRow();
  bool isDroppingRow() const { return m_isDroppingRow; }

  BOOST_DESCRIBE_CLASS(PuzzleRowPanel, (Component),
                       (totalRows, activeRows, rowCellLayout, rowLayoutRectTransform), (), ())

 private:
  std::shared_ptr<PuzzleRowCellData> GenerateCellData();
  void UpdateRows();
  void RefreshLetter(PuzzleSlotCell& slot) const;
  void RecycleCurrentRow();
  void UpdateRowLayoutPosition(float tweenValue);

  std::shared_ptr<PuzzleLevelConfig> m_levelConfig;
  Ref<PlateTilePanel> m_tilePanel;
  Ref<PuzzleRowCell> m_currentRow;
  int m_nextRowIndex = 0;
  bool m_isDroppingRow = false;
  Tween m_fall;
};
