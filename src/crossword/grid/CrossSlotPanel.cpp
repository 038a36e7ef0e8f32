/*
 * Lays a crossword out as cells, scales it to the panel and runs motions over the cells. Populate
 * builds the grid first, because the cells, their positions and the scale all follow from it and
 * from its extent in m_slotsMinMax. OnFrame scales anew when the panel changes size. One routine
 * handle serves the motions that run over the whole crossword, so a new motion or a new level ends
 * the one before.
 */
#include "crossword/grid/CrossSlotPanel.h"

#include <algorithm>

#include "crossword/level/CrossLevelConfig.h"
#include "crossword/mechanics/ICrossMechanicApplicator.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"

REGISTER_TYPE(CrossSlotCellLayout)
REGISTER_TYPE(CrossSlotPanel)

// --- laying out

void CrossSlotPanel::Populate(const CrossLevelConfig& levelConfig) {
  m_cellsAnimationRoutine.Stop();
  ClearCells();
  m_grid = CrossGrid(levelConfig);
  m_slotsMinMax = m_grid.GetSlotsMinMax();
  for (const auto& word : allCrossWords()) AddCellsOf(*word);
  CalculateScaling();
}

void CrossSlotPanel::AddCellsOf(const CrossWord& word) {
  for (CrossCell place : word.GetCells()) {
    // Where words cross, an earlier word has already made the cell, so the square gets no second
    // one.
    if (GetCell(place)) continue;

    auto cellData = std::make_shared<CrossSlotCell::CellData>();
    cellData->place = place;
    cellData->letter = m_grid.GetLetter(place);
    Placement& placement = AddCell(std::move(cellData))->Place();
    placement.SetSize(cellSize);
    placement.SetAnchoredPosition(GetPosition(place));
  }
}

Vector2 CrossSlotPanel::GetPosition(CrossCell place) const {
  // Half steps are wanted here: with columns 2 to 5 the middle is 3.5, and column 2 lies at -1.5 *
  // 118 = -177. The y is subtracted the other way round, since it grows downward in the grid.
  const Vector2 middle =
      Vector2(m_slotsMinMax.minX + m_slotsMinMax.maxX, m_slotsMinMax.minY + m_slotsMinMax.maxY) / 2;
  return Vector2(place.x - middle.x, middle.y - place.y) * (cellSize + spacing);
}

void CrossSlotPanel::CalculateScaling() {
  m_fittedSize = Place().Size();
  const Vector2 counts(std::max(1, m_slotsMinMax.GetWidth()), std::max(1, m_slotsMinMax.GetHeight()));
  // No gap follows the last cell: ten columns take 10 * 118 - 8 = 1172 units, which a panel 1000
  // wide shows at about 0.85. Counts of at least 1 keep the divisor above zero.
  const Vector2 content = counts * (cellSize + spacing) - spacing;
  m_crossScale = std::min({MAXIMUM_PUZZLE_SCALE, std::max(1.f, m_fittedSize.x) / content.x,
                           std::max(1.f, m_fittedSize.y) / content.y});

  layoutGroup->Place().SetScale(m_crossScale);
  markerContainer->placement.SetScale(m_crossScale);
  if (slotCellLayoutBackgroundImage)
    slotCellLayoutBackgroundImage->Place().SetSize(content * m_crossScale + PUZZLE_BACKGROUND_PADDING);
}

/// The window can be given another shape in the middle of a level.
void CrossSlotPanel::OnFrame() {
  if (GetCellCount() > 0 && Place().Size() != m_fittedSize) CalculateScaling();
}

// --- words and cells

CrossSlotCell* CrossSlotPanel::GetCell(CrossCell place) const {
  return m_grid.HasLetter(place) ? GetCell(place.GetId()) : nullptr;
}

auto CrossSlotPanel::GetCells(const CrossWord& word) const -> Cells {
  Cells cells;
  for (CrossCell place : word.GetCells())
    if (CrossSlotCell* cell = GetCell(place)) cells.push_back(cell);
  return cells;
}

// --- motion

void CrossSlotPanel::StartAnimatingCells(const std::string& parameterName) {
  m_cellsAnimationRoutine.Stop();
  m_cellsAnimationRoutine = StartRoutine(AnimateCells(parameterName));
}

/// The cells were added word by word, so that is how the motion runs over them.
Routine CrossSlotPanel::AnimateCells(std::string parameterName) {
  int count = 0;
  // Runs over a copy, since the layout may change while the routine waits for a frame.
  for (const Ref<CrossSlotCell>& cell : Cells(GetCells())) {
    cell->animator->SetTrigger(parameterName);
    if (++count % ANIMATE_CELLS_PER_FRAME == 0) co_await NextFrame();
  }
}

void CrossSlotPanel::SkipAnimations() {
  // Stopped first, or the routine would go on to trigger the cells it had not reached.
  m_cellsAnimationRoutine.Stop();
  for (const Ref<CrossSlotCell>& cell : GetCells()) cell->SkipAnimations();
}

Routine CrossSlotPanel::FidgetMechanics(std::shared_ptr<CrossWord> word) const {
  for (const Ref<CrossSlotCell>& cell : GetCells(*word)) {
    if (!cell->mechanicApplicator()) continue;
    cell->mechanicApplicator()->AnimateFidget();
    co_await Seconds(ANIMATION_FIDGET_DELAY_TIME);
  }
}
