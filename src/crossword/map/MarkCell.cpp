/*
 * Shows a mark as earned or not by switching its icon; a cell without data counts as not earned.
 */
#include "crossword/map/MarkCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"

REGISTER_TYPE(MarkCell)
REGISTER_TYPE(MarkCellLayout)

void MarkCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  IsEarned(data && data->earned);
}

void MarkCell::IsEarned(bool value) {
  m_earned = value;
  SetActive(earnedIcon, value);
}
