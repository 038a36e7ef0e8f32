/*
 * Describes a row of marks, each with an index that also serves as its id. The earned state starts
 * out in the data and is then kept by the cell.
 */
#pragma once

#include <memory>
#include <string>

#include "ui/cells/BaseCellLayout.h"

struct MarkCellData : ICellData {
  int index = 0;
  bool earned = false;

  MarkCellData(int index, bool earned) : index(index), earned(earned) {}
  std::string GetId() const override { return std::to_string(index); }
};

/// One star in a row of them.
class MarkCell : public BaseCell<MarkCellData> {
 public:
  using CellData = MarkCellData;

  Ref<Image> earnedIcon;

  void Populate(std::shared_ptr<CellData> cellData) override;
  int index() const { return data ? data->index : 0; }
  bool earned() const { return m_earned; }
  void IsEarned(bool value);

  BOOST_DESCRIBE_CLASS(MarkCell, (BaseCell), (earnedIcon), (), ())

 private:
  // Kept apart from data->earned: IsEarned(bool) changes this and the icon, but leaves the data as
  // it was populated.
  bool m_earned = false;
};

class MarkCellLayout : public BaseCellLayout<MarkCell, MarkCell::CellData> {
  BOOST_DESCRIBE_CLASS(MarkCellLayout, (BaseCellLayout), (), (), ())
};
