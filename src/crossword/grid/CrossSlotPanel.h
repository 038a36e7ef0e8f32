#pragma once

#include "crossword/grid/CrossGrid.h"
#include "crossword/grid/CrossSlotCell.h"
#include "ui/cells/BaseAssetPoolCellLayout.h"

class CrossSlotCellLayout : public BaseAssetPoolCellLayout<CrossSlotCell, CrossSlotCell::CellData> {
  BOOST_DESCRIBE_CLASS(CrossSlotCellLayout, (BaseAssetPoolCellLayout), (), (), ())
};

/// Shows a CrossGrid: a cell for each of its letters, as large as the panel's rectangle allows. What its
/// cells show is the screen's to say.
class CrossSlotPanel : public CrossSlotCellLayout {
 public:
  static constexpr float MAXIMUM_PUZZLE_SCALE = 1.5f;
  static constexpr Vector2 PUZZLE_BACKGROUND_PADDING{280, 100};
  static constexpr int ANIMATE_CELLS_PER_FRAME = 3;
  static constexpr float ANIMATION_FIDGET_DELAY_TIME = 0.04f;  ///< seconds from one cell to the next

  Vector2 cellSize{110, 110}, spacing{8, 8};  ///< at scale 1
  Ref<Image> slotCellLayoutBackgroundImage;
  Ref<SceneObject> markerContainer;  ///< above the cells, and scaled with them

  /// Lays out the level's words. The cells are invisible until AnimateAppear, or SkipAnimations.
  void Populate(const CrossLevelConfig& levelConfig);
  void CalculateScaling();
  float crossScale() const { return m_crossScale; }

  // --- words and cells
  const CrossGrid& grid() const { return m_grid; }
  const CrossWords& allCrossWords() const { return m_grid.GetAllCrossWords(); }
  using CrossSlotCellLayout::GetCell;
  using CrossSlotCellLayout::GetCells;
  CrossSlotCell* GetCell(CrossCell place) const;  ///< null where there is no letter
  Cells GetCells(const CrossWord& word) const;    ///< from its head on
  Vector2 GetPosition(CrossCell place) const;     ///< among the cells, or in the container of the markers

  // --- motion
  void AnimateAppear() { StartAnimatingCells("Appear"); }
  void AnimateDisappear() { StartAnimatingCells("Disappear"); }
  void AnimateCheer() { StartAnimatingCells("Cheer"); }
  void SkipAnimations();
  Routine FidgetMechanics(std::shared_ptr<CrossWord> word) const;

  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(CrossSlotPanel, (CrossSlotCellLayout),
                       (cellSize, spacing, slotCellLayoutBackgroundImage, markerContainer), (), ())

 private:
  void AddCellsOf(const CrossWord& word);
  void StartAnimatingCells(const std::string& parameterName);
  Routine AnimateCells(std::string parameterName);

  CrossGrid m_grid;
  CrossGrid::MinMax m_slotsMinMax;
  float m_crossScale = 1;
  Vector2 m_fittedSize;  // of the panel, when the scale was worked out
  RoutineHandle m_cellsAnimationRoutine;
};
