/*
 * Ties a grid place to a click callback, so that a square can report where it was clicked without
 * knowing the tool. The place also serves as the cell's id, and Show() looks it up in the grid it
 * is given.
 */
#pragma once

#include <functional>
#include <string>

#include "crossword/grid/CrossCell.h"
#include "ui/cells/BaseCellLayout.h"

class CrossGrid;

struct CrossToolCellData : ICellData {
  CrossCell place;
  std::function<void(CrossCell)> clickCallback;

  std::string GetId() const override { return place.GetId(); }
};

/// A square of the crossword tool's grid. Unlike the game's, it is also there where no letter is.
class CrossToolCell : public BaseCell<CrossToolCellData> {
 public:
  using CellData = CrossToolCellData;

  Ref<SceneObject> objectiveFace, challengeFace;
  Ref<Label> letterText;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Show(const CrossGrid& grid);
  // Needs Populate() to have run with a callback set, as calling an empty std::function throws.
  void OnClick() { data->clickCallback(data->place); }

  BOOST_DESCRIBE_CLASS(CrossToolCell, (BaseCell), (objectiveFace, challengeFace, letterText, OnClick), (), ())
};

class CrossToolCellLayout : public BaseCellLayout<CrossToolCell, CrossToolCell::CellData> {
  BOOST_DESCRIBE_CLASS(CrossToolCellLayout, (BaseCellLayout), (), (), ())
};
