#pragma once

#include <functional>
#include <string>

#include "engine/core/Geometry.h"
#include "ui/cells/BaseCell.h"

class Button;

struct PuzzleSlotMechanicSelectCellData : ICellData {
  std::string mechanic;
  int slotIndex = 0;
  bool isSelected = false;  ///< the slot holds it now
  std::function<void(const std::string& mechanicName)> selectedCallback;

  std::string GetId() const override { return ""; }
};

/// A mechanic to choose; one that may not stand in the slot is listed all the same.
class PuzzleSlotMechanicSelectCell : public BaseCell<PuzzleSlotMechanicSelectCellData> {
 public:
  using CellData = PuzzleSlotMechanicSelectCellData;

  Ref<Image> mechanicIcon, colorBackground;
  Ref<Label> mechanicInfo, mechanicName;
  Ref<Button> selectButton;
  Color selectedColor;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  void OnClick();

  BOOST_DESCRIBE_CLASS(PuzzleSlotMechanicSelectCell, (BaseCell),
                       (mechanicIcon, colorBackground, mechanicInfo, mechanicName, selectButton,
                        selectedColor, OnClick),
                       (), ())
};
