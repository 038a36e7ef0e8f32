/*
 * Fills an icon and a label from the cell's data and leaves the animation to a separate
 * ScaleTween. Populate lets the base class take the data first, then draws from it; null data
 * clears the icon and the text.
 */
#include "ui/cells/IconAndLabelCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "ui/widgets/ScaleTween.h"

REGISTER_TYPE(IconAndLabelCell)
REGISTER_TYPE(IconAndLabelCellLayout)

void IconAndLabelCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  SetIconSprite(data ? data->iconSprite : nullptr);
  SetLabelText(data ? data->labelText : "");
  // OWN_COLOR leaves the label's colour as it stands.
  if (data && data->labelColor != CellData::OWN_COLOR) SetLabelColor(data->labelColor);
}

void IconAndLabelCell::TweenIcon() {
  if (iconScaleTween) iconScaleTween->StartTween();
}

std::shared_ptr<Sprite> IconAndLabelCell::iconSprite() const {
  return icon ? icon->GetSprite() : nullptr;
}

void IconAndLabelCell::SetIconSprite(std::shared_ptr<Sprite> sprite) {
  if (!icon) return;
  // This test has to come before the move below, after which the pointer may be empty.
  icon->SetEnabled(sprite != nullptr);  // without a sprite it would be a white square
  icon->SetSprite(std::move(sprite));
}

std::string IconAndLabelCell::labelText() const {
  return label ? label->GetText() : "";
}

Color IconAndLabelCell::labelColor() const {
  return label ? label->GetColor() : Color();
}
