#pragma once

#include "content/pools/IAssetPoolable.h"
#include "ui/cells/BaseCell.h"

class PlateTile;

struct SpellCellData : ICellData {
  Ref<PlateTile> tile;

  std::string GetId() const override { return ""; }  ///< cells are found by their tile
};

/// One letter of the word being spelled.
class SpellCell : public BaseCell<SpellCellData>, public IAssetPoolable {
 public:
  using CellData = SpellCellData;

  Ref<Label> letterText;

  void Populate(std::shared_ptr<CellData> cellData) override;

  BOOST_DESCRIBE_CLASS(SpellCell, (BaseCell), (letterText), (), ())
};
