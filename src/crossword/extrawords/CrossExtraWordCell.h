/*
 * Holds a cell's data, the cell that shows it and the layout that ties the two together for a
 * dialog's list.
 */
#pragma once

#include "ui/cells/BaseCellLayout.h"

struct CrossExtraWordCellData : ICellData {
  std::string word;
  int index = 0;

  /* Made from the index and not from the word, so that a word listed twice as the first two
     entries still has two ids, "0" and "1". */
  std::string GetId() const override { return std::to_string(index); }
};

class CrossExtraWordCell : public BaseCell<CrossExtraWordCellData> {
 public:
  using CellData = CrossExtraWordCellData;

  Ref<Label> text;

  void Populate(std::shared_ptr<CellData> cellData) override;

  BOOST_DESCRIBE_CLASS(CrossExtraWordCell, (BaseCell), (text), (), ())
};

class CrossExtraWordCellLayout : public BaseCellLayout<CrossExtraWordCell, CrossExtraWordCell::CellData> {
  BOOST_DESCRIBE_CLASS(CrossExtraWordCellLayout, (BaseCellLayout), (), (), ())
};
