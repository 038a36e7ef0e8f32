/*
 * Shows a single word of a daily level and lays out the list of such words. A cell draws its
 * hinted letters in place of the word as long as it has any. The layout sizes the cells for one or
 * two columns and scrolls to the end.
 */
#include "modes/daily/level/DailyChallengeWordCell.h"

#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/ScrollView.h"

REGISTER_TYPE(DailyChallengeWordCell)
REGISTER_TYPE(DailyChallengeWordCellLayout)

void DailyChallengeWordCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  Refresh();
}

void DailyChallengeWordCell::Refresh() {
  const bool isHinted = data && !data->hintedLetters.empty();
  SetText(wordText, isHinted ? data->hintedLetters : GetId());
  SetColor(wordText, isHinted ? hintColor : defaultColor);
}

void DailyChallengeWordCell::SetHintedLetters(std::string letters) {
  if (data) data->hintedLetters = std::move(letters);
  Refresh();
}

void DailyChallengeWordCell::ShowPoints(int points) {
  if (pointsText) pointsText->SetText(std::to_string(points));
}

void DailyChallengeWordCellLayout::Refresh() {
  auto* grid = dynamic_cast<GridGroup*>(layoutGroup.get());
  if (!panelRectTransform || !grid) return;
  // The row count is a divisor below, so it must be positive.
  if (maxRows <= 0) maxRows = FALLBACK_MAX_ROWS;

  const Vector2 panel = panelRectTransform->placement.Size(), spacing = grid->Spacing();
  const Sides padding = grid->Padding();
  const float width = panel.x - padding.left - padding.right;
  // With 5 rows, the sixth cell brings the second column; a width of 210 with a gap of 10 then
  // gives cells 100 wide.
  const bool isSplit = GetCellCount() > maxRows;
  grid->SetCellSize({isSplit ? (width - spacing.x) / 2 : width,
                     panel.y / float(maxRows) - (padding.top + padding.bottom + spacing.y) / 2});
  grid->SetColumns(isSplit ? 2 : 1);
  if (scrollRect) scrollRect->SetNormalisedPosition({0, 0});  // the newest word is the lowest
}
