/*
 * Describes a list cell with an icon and a text, the data that fills it and the layout that holds
 * such cells. Populate carries the sprite, text and colour of the data over to the widgets.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "ui/cells/BaseCellLayout.h"

class ScaleTween;

struct IconAndLabelCellData : ICellData {
  // A marker, not a colour to draw: Populate compares with it, so exactly 0, 0, 0, 0 cannot be set
  // through the data.
  static constexpr Color OWN_COLOR{0, 0, 0, 0};

  std::shared_ptr<Sprite> iconSprite;
  std::string labelText;
  Color labelColor = OWN_COLOR;  ///< any other replaces the label's

  // No id, so equal rows may stand in one list, and a lookup by id finds none of them.
  std::string GetId() const override { return {}; }
};

/// An icon and a text in a list: what something costs, what it gives.
class IconAndLabelCell : public BaseCell<IconAndLabelCellData> {
 public:
  using CellData = IconAndLabelCellData;

  Ref<Image> icon;
  Ref<Label> label;
  Ref<ScaleTween> iconScaleTween;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void TweenIcon();

  std::shared_ptr<Sprite> iconSprite() const;
  void SetIconSprite(std::shared_ptr<Sprite> sprite);
  std::string labelText() const;
  void SetLabelText(std::string text) { SetText(label, std::move(text)); }
  Color labelColor() const;
  void SetLabelColor(const Color& color) { SetColor(label, color); }

  BOOST_DESCRIBE_CLASS(IconAndLabelCell, (BaseCell), (icon, label, iconScaleTween), (), ())
};

class IconAndLabelCellLayout : public BaseCellLayout<IconAndLabelCell, IconAndLabelCell::CellData> {
  BOOST_DESCRIBE_CLASS(IconAndLabelCellLayout, (BaseCellLayout), (), (), ())
};
