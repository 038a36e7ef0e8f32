/*
 * Declares a day's tab, the data that it shows and the layout that holds such tabs. The day's
 * index ties them together: it is the id, selects the look and goes back to the owner on a tap.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

struct DailyScratcherCellData : ICellData {
  int index = 0;  ///< of the day, from 0
  // Gets the index of the tapped day. It may be empty; the tap is then only tracked.
  std::function<void(int index)> onSelectedCallBack;

  std::string GetId() const override { return std::to_string(index); }
};

/// The tab of one day's card.
class DailyScratcherCell : public BaseCell<DailyScratcherCellData> {
 public:
  using CellData = DailyScratcherCellData;

  Ref<Image> background, icon;
  Ref<Label> label;
  Ref<SceneObject> shownRing;  ///< around the day whose card is on the table
  Color pastScratcherDayBackground, presentScratcherDayBackground, futureScratcherDayBackground;

  // Static, so that a day's foil can be had without a tab for that day.
  static std::shared_ptr<Sprite> LoadFoil(int dayIndex);

  void Populate(std::shared_ptr<CellData> cellData) override;
  void SetShown(bool isShown);
  void OnClick();

  BOOST_DESCRIBE_CLASS(DailyScratcherCell, (BaseCell),
                       (background, icon, label, shownRing, pastScratcherDayBackground,
                        presentScratcherDayBackground, futureScratcherDayBackground, OnClick),
                       (), ())
};

class DailyScratcherCellLayout : public BaseCellLayout<DailyScratcherCell, DailyScratcherCellData> {
  BOOST_DESCRIBE_CLASS(DailyScratcherCellLayout, (BaseCellLayout), (), (), ())
};
