/*
 * Declares the cell for an item just drawn, its data and its sort order. Unlike the cell of a
 * box's contents, it needs no box, since the amount comes with the data.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/gacha/GachaBoxConfig.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

class GachaBoxPhoto;

struct GachaBoxItemRewardCellData : ICellData {
  std::shared_ptr<GachaBoxItemConfig> gachaBoxItemConfig;
  int amount;

  GachaBoxItemRewardCellData(std::shared_ptr<GachaBoxItemConfig> item, int amount)
      : gachaBoxItemConfig(std::move(item)), amount(amount) {}
  std::string GetId() const override { return gachaBoxItemConfig ? gachaBoxItemConfig->name : ""; }
};

/// An item that the player has just drawn, and how often. The rarest is listed first.
class GachaBoxItemRewardCell : public BaseCell<GachaBoxItemRewardCellData> {
 public:
  using CellData = GachaBoxItemRewardCellData;

  Ref<GachaBoxPhoto> photo;
  Ref<Label> receivedText;

  void Populate(std::shared_ptr<CellData> cellData) override;
  // The other's rarity comes first in the subtraction, which makes the order descending: value 3
  // against value 1 gives 1 - 3 = -2, so this cell goes ahead. It therefore depends on the numeric
  // order of the enumerators.
  int CompareTo(const GachaBoxItemRewardCell& other) const {
    return int(other.GetRarity()) - int(GetRarity());
  }

  BOOST_DESCRIBE_CLASS(GachaBoxItemRewardCell, (BaseCell), (photo, receivedText), (), ())

 private:
  GachaBoxItemRarity GetRarity() const;
};

class GachaBoxItemRewardCellLayout
    : public BaseCellLayout<GachaBoxItemRewardCell, GachaBoxItemRewardCellData> {
  BOOST_DESCRIBE_CLASS(GachaBoxItemRewardCellLayout, (BaseCellLayout), (), (), ())
};
