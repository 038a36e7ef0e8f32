/*
 * Fills a layout with the items of one shop category. Populate() turns the items that can be
 * active into cell data and awaits the base class's routine with them. The template for a cell
 * depends on the purchase type first and on the rewards after that.
 */
#include "shop/views/ShopItemCellLayout.h"

#include "economy/rewards/RewardHelper.h"
#include "engine/core/Describe.h"
#include "shop/core/ShopManager.h"

REGISTER_TYPE(ShopItemCellLayout)

void ShopItemCellLayout::OnCreate() {
  // The bought item is ignored, so a purchase in another category refreshes these cells as well.
  ShopManager::purchaseCompleteEvent.Add(*this, [this](const ShopManager::Item&) { RefreshCells(); });
}

Routine ShopItemCellLayout::Populate(std::string category, ValueMap context,
                                     ShopItemCell::ShopItemCellDelegate onPurchaseCompleted) {
  m_shopCategory = std::move(category);
  m_context = std::move(context);

  CellDatas cellDatas;
  for (const auto& item : ShopManager::instance().GetShopItemConfigsByCategory(m_shopCategory)) {
    if (!item->CanBeActive()) continue;
    cellDatas.push_back(std::make_shared<ShopItemCell::CellData>(item, m_context));
    cellDatas.back()->purchaseCompleteListener = onPurchaseCompleted;
  }
  co_await PopulateCellsRoutine(std::move(cellDatas));
}

const Template<ShopItemCell>& ShopItemCellLayout::GetCellTemplate(
    const ShopItemCell::CellData& cellData) const {
  const auto& item = cellData.shopItemConfig;
  if (!item) return cellTemplate;
  const auto orDefault = [this](const auto& special) -> const auto& {
    return special ? special : cellTemplate;
  };
  if (item->purchaseType == ShopItemPurchaseType::OfferWall) return orDefault(offerWallCreditCellTemplate);

  const Rewards& rewards = item->GetRewards();
  if (rewards.size() == 2 && RewardHelper::GetItemReward(rewards, "RemoveInterstitialAds"))
    return orDefault(premiumAndRemoveInterstitialAdsCellTemplate);
  if (rewards.empty() || cellTemplates.empty()) return cellTemplate;
  // With three templates, two rewards take index 1, and five take min(5, 3) - 1 = 2, the last; the
  // check for empty lists above keeps the index from wrapping below zero.
  return cellTemplates[std::min(rewards.size(), cellTemplates.size()) - 1];
}

auto ShopItemCellLayout::GetShownCells() const -> Cells {
  Cells cells = GetCells();
  // Only the local copy shrinks; hidden cells stay in the layout.
  std::erase_if(cells, [](const auto& cell) { return !cell || !cell->Owner().IsActiveSelf(); });
  return cells;
}

int ShopItemCellLayout::CountShownCells() const {
  return int(GetShownCells().size());
}
