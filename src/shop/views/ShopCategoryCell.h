#pragma once

#include <memory>
#include <string>

#include "shop/views/ShopItemCellLayout.h"
#include "ui/cells/BaseCellLayoutCell.h"

struct ShopCategoryCellData : ICellData {
  std::string shopCategory;
  ValueMap context;  ///< for the analytics of its items
  ShopItemCell::ShopItemCellDelegate onPurchaseComplete;

  ShopCategoryCellData(std::string shopCategory, ValueMap context,
                       ShopItemCell::ShopItemCellDelegate onPurchaseComplete = {})
      : shopCategory(std::move(shopCategory)),
        context(std::move(context)),
        onPurchaseComplete(std::move(onPurchaseComplete)) {}
  std::string GetId() const override { return shopCategory; }
};

/// A shelf of the shop: a title and its items. It hides itself while none of them is on offer.
class ShopCategoryCell : public BaseCellLayoutCell<ShopCategoryCellData, ShopItemCellLayout, ShopItemCell,
                                                   ShopItemCell::CellData> {
 public:
  using CellData = ShopCategoryCellData;

  Ref<Label> nameText;
  Ref<SceneObject>
      scrollTarget;  ///< what a page that scrolls to it brings to its top, if not the cell itself

  Routine PopulateRoutine(std::shared_ptr<CellData> cellData);
  void Refresh() override;
  void OnPurchaseComplete(ShopItemCell& cell);

  BOOST_DESCRIBE_CLASS(ShopCategoryCell, (BaseCellLayoutCell), (nameText, scrollTarget), (), ())
};

class ShopCategoryCellLayout : public BaseCellLayout<ShopCategoryCell, ShopCategoryCell::CellData> {
 public:
  static constexpr char CAROUSEL[] = "Carousel";  ///< the category at the top of the home screen's page

  Template<ShopCategoryCell> carouselCellTemplate;  ///< for that one, where it is to look unlike the others

  Routine PopulateCellsRoutine(CellDatas cellDatas) override;  ///< fills one category after another

  BOOST_DESCRIBE_CLASS(ShopCategoryCellLayout, (BaseCellLayout), (carouselCellTemplate), (), ())

 protected:
  const Template<ShopCategoryCell>& GetCellTemplate(
      const ShopCategoryCell::CellData& cellData) const override;
};
