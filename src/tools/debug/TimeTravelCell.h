#pragma once

#include <functional>
#include <string>

#include "ui/cells/BaseCellLayout.h"

struct TimeTravelCellData : ICellData {
  int duration = 0;  ///< seconds; below 0 into the past
  std::function<void()> clickListener;

  std::string GetId() const override { return std::to_string(duration); }
};

/// A button that moves the game's clock by one step.
class TimeTravelCell : public BaseCell<TimeTravelCellData> {
 public:
  using CellData = TimeTravelCellData;

  Ref<Label> labelText;

  static std::string FormatDuration(int64_t seconds);  ///< with every unit that it has

  void Populate(std::shared_ptr<CellData> cellData) override;
  void OnClick();

  BOOST_DESCRIBE_CLASS(TimeTravelCell, (BaseCell), (labelText, OnClick), (), ())
};

class TimeTravelCellLayout : public BaseCellLayout<TimeTravelCell, TimeTravelCell::CellData> {
 public:
  Template<TimeTravelCell> pastCellTemplate;

  BOOST_DESCRIBE_CLASS(TimeTravelCellLayout, (BaseCellLayout), (pastCellTemplate), (), ())

 protected:
  const Template<TimeTravelCell>& GetCellTemplate(const TimeTravelCellData& cellData) const override {
    return cellData.duration < 0 ? pastCellTemplate : cellTemplate;
  }
};
