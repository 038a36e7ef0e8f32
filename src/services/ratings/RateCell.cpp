/*
 * Lights as many cells as the rating says. A cell hands clicks to its data's callback, and the
 * layout turns a cell's index into a rating.
 */
#include "services/ratings/RateCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"

REGISTER_TYPE(RateCell)
REGISTER_TYPE(RateCellLayout)

void RateCell::SetRated(bool rated) {
  if (iconRatedImage) iconRatedImage->SetColor(Color().WithAlpha(rated ? 1 : 0));
}

void RateCell::OnClick() {
  if (data && data->clickCallback) data->clickCallback(*this);
}

void RateCellLayout::SetRating(int rating) {
  if (preventRating) return;
  m_currentRating = rating;
  for (int i = 0; i < GetCellCount(); ++i)
    if (RateCell* cell = GetCell(i)) cell->SetRated(i < rating);
}

void RateCellLayout::OnCellClick(const RateCell& cell) {
  // Index 3 gives a rating of 4, which lights cells 0 to 3.
  if (cell.data) SetRating(cell.data->index + 1);
}
