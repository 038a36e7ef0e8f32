/*
 * Declares the cell for one item of a box and the data it is populated with. The data names both
 * the item and its box, because the draw counts are looked up by item and box name.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/gacha/GachaBoxConfig.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

class GachaBoxPhoto;

struct GachaBoxItemCellData : ICellData {
  std::shared_ptr<GachaBoxConfig> gachaBoxConfig;
  std::shared_ptr<GachaBoxItemConfig> gachaBoxItemConfig;

  // Either pointer may be null: GetId and HasItem both check before use.
  GachaBoxItemCellData(std::shared_ptr<GachaBoxConfig> box, std::shared_ptr<GachaBoxItemConfig> item)
      : gachaBoxConfig(std::move(box)), gachaBoxItemConfig(std::move(item)) {}
  std::string GetId() const override { return gachaBoxItemConfig ? gachaBoxItemConfig->name : ""; }
};

/// An item of a box, or its completion item, with how many of its copies the player has drawn.
class GachaBoxItemCell : public BaseCell<GachaBoxItemCellData> {
 public:
  using CellData = GachaBoxItemCellData;

  Ref<GachaBoxPhoto> photo;
  Ref<Label> descriptionText, countText;
  Ref<Image> checkmarkImage;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;

  BOOST_DESCRIBE_CLASS(GachaBoxItemCell, (BaseCell), (photo, descriptionText, countText, checkmarkImage), (),
                       ())

 private:
  // The private methods below dereference the data unchecked, so callers must pass this test
  // first.
  bool HasItem() const { return data && data->gachaBoxConfig && data->gachaBoxItemConfig; }
  bool IsCompletionItem() const;
  int CountDrawn() const;
  std::string Describe() const;
};

// Adds nothing to its base but a concrete type that REGISTER_TYPE can name.
class GachaBoxItemCellLayout : public BaseCellLayout<GachaBoxItemCell, GachaBoxItemCellData> {
  BOOST_DESCRIBE_CLASS(GachaBoxItemCellLayout, (BaseCellLayout), (), (), ())
};
