#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ui/cells/BaseCell.h"

class Button;
class LevelSettingButtonCell;

struct LevelSettingButtonCellData : ICellData {
  using LevelSettingButtonCellDelegate = std::function<void(LevelSettingButtonCell&)>;

  std::string buttonName;
  bool inactive = false;  ///< a switch that is off
  LevelSettingButtonCellDelegate clickCallback;

  std::string GetId() const override { return buttonName; }
};

/// One button of the menu in a level.
class LevelSettingButtonCell : public BaseCell<LevelSettingButtonCellData> {
 public:
  using CellData = LevelSettingButtonCellData;

  Ref<Button> button;
  Ref<Image> iconImage;
  Ref<Label> text;  ///< for the screen to write on

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;

  void OnClick();

  BOOST_DESCRIBE_CLASS(LevelSettingButtonCell, (BaseCell), (button, iconImage, text, OnClick), (), ())
};
