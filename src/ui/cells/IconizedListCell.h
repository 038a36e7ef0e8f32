#pragma once

#include <memory>
#include <string>

#include "ui/cells/BaseCellLayout.h"

struct IconizedListItemConfig;

struct IconizedListCellData : ICellData {
  std::shared_ptr<Sprite> icon;
  std::string name, description;

  IconizedListCellData() = default;
  explicit IconizedListCellData(const IconizedListItemConfig& config);

  std::string GetId() const override { return {}; }
};

/// A row of icon, name and, if there is one, a description: what a shop item holds, say.
class IconizedListCell : public BaseCell<IconizedListCellData> {
 public:
  using CellData = IconizedListCellData;

  Ref<Image> iconImage;
  Ref<Label> nameText, descriptionText;

  void Populate(std::shared_ptr<CellData> cellData) override;

  BOOST_DESCRIBE_CLASS(IconizedListCell, (BaseCell), (iconImage, nameText, descriptionText), (), ())
};

class IconizedListCellLayout : public BaseCellLayout<IconizedListCell, IconizedListCell::CellData> {
  BOOST_DESCRIBE_CLASS(IconizedListCellLayout, (BaseCellLayout), (), (), ())
};
