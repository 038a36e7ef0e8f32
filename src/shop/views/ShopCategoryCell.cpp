/*
 * Fills each shelf with the items of its category and hides a shelf whose layout has no cell to
 * show. The layout fills its shelves in turn, waiting for each, and a purchase passes from the
 * item's cell through OnPurchaseComplete to the delegate in the shelf's data.
 */
#include "shop/views/ShopCategoryCell.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ShopCategoryCell)
REGISTER_TYPE(ShopCategoryCellLayout)

Routine ShopCategoryCell::PopulateRoutine(std::shared_ptr<CellData> cellData) {
  Populate(cellData);
  SetText(nameText,
          LocalizationManager::instance().GetPrefixedText("ShopCategoryName_", cellData->shopCategory));
  if (!cellLayout) co_return;
  const auto onPurchase = Bound(*this, [this](ShopItemCell& cell) { OnPurchaseComplete(cell); });
  co_await cellLayout->Populate(cellData->shopCategory, cellData->context, onPurchase);
  SetActive(cellLayout->CountShownCells() > 0);  // an empty shelf is not to show until the first refresh
}

void ShopCategoryCell::Refresh() {
  // The count isn't final while cells are being added; PopulateRoutine sets the visibility itself
  // when they are done.
  if (!cellLayout || cellLayout->populating()) return;
  cellLayout->RefreshCells();
  SetActive(cellLayout->CountShownCells() > 0);
}

void ShopCategoryCell::OnPurchaseComplete(ShopItemCell& cell) {
  if (data && data->onPurchaseComplete) data->onPurchaseComplete(cell);
}

Routine ShopCategoryCellLayout::PopulateCellsRoutine(CellDatas cellDatas) {
  const auto busy = MarkPopulating();
  ClearCells();
  for (const auto& cellData : cellDatas)
    if (ShopCategoryCell* cell = AddCell(cellData)) co_await cell->PopulateRoutine(cellData);
  SortCells();
}

const Template<ShopCategoryCell>& ShopCategoryCellLayout::GetCellTemplate(
    const ShopCategoryCell::CellData& cellData) const {
  // Without a template of its own, the carousel uses the common one.
  return cellData.shopCategory == CAROUSEL && carouselCellTemplate ? carouselCellTemplate : cellTemplate;
}
