/*
 * Declares the cell for a calendar day, the data it is filled from and the layout for such cells.
 * The data holds no reward: the cell looks that up by the day.
 */
#pragma once

#include <memory>
#include <string>

#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

class ButtonShimmer;
class IReward;

struct DailyRewardCellData : ICellData {
  int day = 0;
  bool selected = false;

  explicit DailyRewardCellData(int day) : day(day) {}
  // The dialog finds a cell by this text, so it must stay the plain day number, counted from 0.
  std::string GetId() const override { return std::to_string(day); }
};

/// A day of the calendar.
class DailyRewardCell : public BaseCell<DailyRewardCellData> {
 public:
  using CellData = DailyRewardCellData;

  static constexpr int SHIMMER_INTERVAL = 3;  ///< seconds

  Ref<Image> iconImage;
  Ref<Label> dayText, amountText;
  Ref<SceneObject> selectedPanel, claimedPanel;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  void IsSelected(bool value);  ///< makes it so

  BOOST_DESCRIBE_CLASS(DailyRewardCell, (BaseCell),
                       (iconImage, dayText, amountText, selectedPanel, claimedPanel), (), ())

 private:
  int m_day = 0;
  // Null for a day that the calendar doesn't have; Refresh then leaves the claimed mark alone.
  std::shared_ptr<IReward> m_reward;
  // Empty until the cell is first selected.
  Ref<ButtonShimmer> m_shimmer;
};

class DailyRewardCellLayout : public BaseCellLayout<DailyRewardCell, DailyRewardCellData> {
  BOOST_DESCRIBE_CLASS(DailyRewardCellLayout, (BaseCellLayout), (), (), ())
};
