#pragma once

#include "ui/cells/CellLayoutOwner.h"

/// A cell with a list of its own: a shop category with its items, a word with its letter slots.
template <class TData, class TCellLayout, class TInnerCell, class TInnerData>
class BaseCellLayoutCell : public CellLayoutOwner<BaseCell<TData>, TCellLayout, TInnerCell, TInnerData> {
  using Base = CellLayoutOwner<BaseCell<TData>, TCellLayout, TInnerCell, TInnerData>;
  BOOST_DESCRIBE_CLASS(BaseCellLayoutCell, (Base), (), (), ())
};
