#pragma once

#include <memory>
#include <string>

#include "foundation/managers/BaseBehaviour.h"
#include "foundation/util/ICellData.h"

/// Shows one item of a BaseCellLayout. Cells with a method `int CompareTo(const Cell&) const` are kept
/// sorted.
template <class TCellData>
class BaseCell : public BaseBehaviour {
 public:
  std::shared_ptr<TCellData> data;

  /// An override calls this first, then fills its widgets.
  virtual void Populate(std::shared_ptr<TCellData> cellData) { data = std::move(cellData); }
  /// Draws `data` again.
  virtual void Refresh() {}

  std::string GetId() const { return data ? data->GetId() : ""; }

  BOOST_DESCRIBE_CLASS(BaseCell, (BaseBehaviour), (), (), ())
};
