/*
 * Shows chosen shop categories in a dialog and keeps their cells fresh while it is open. Populate
 * makes the cell data and hands each category the same purchase listener. That listener notes the
 * success and may close the dialog; OnClosed later reads the note to decide whether to offer a
 * reward video.
 */
#include "shop/views/ShopDialog.h"

#include "content/texts/LocalizationManager.h"
#include "economy/display/ResourceCell.h"
#include "economy/resources/ResourceName.h"
#include "engine/core/Describe.h"
#include "services/ads/RewardVideoManager.h"
#include "shop/core/IAPManager.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(ShopDialog)

namespace {

constexpr const char* CLOSE_VIDEO = "ShopDialogClose";

void OfferVideo() {
  auto& videos = RewardVideoManager::instance();
  if (ViewManager::MayTakeTime() && videos.CanDisplayRewardVideo(CLOSE_VIDEO))
    videos.OfferRewardVideo(CLOSE_VIDEO,
                            LocalizationManager::instance().GetText(
                                "ConfirmMessage_WatchAdForFreePremium",
                                {{"amount", videos.LocalizeRewardVideoRewardAmount(CLOSE_VIDEO)}}));
}

}  // namespace

void ShopDialog::OnCreate() {
  BaseDialog::OnCreate();
  // The first instance keeps its place; a later one only logs a warning.
  if (m_instance)
    Log::Warning("Multiple " + ClassName(*this) + " instances detected.", this);
  else
    m_instance = this;
}

void ShopDialog::Populate(const std::vector<std::string>& shopCategories, const std::string& origin,
                          bool closeOnPurchaseItemComplete) {
  m_closeOnPurchaseItemComplete = closeOnPurchaseItemComplete;
  if (resourceCellLayout) resourceCellLayout->PopulateCells({ResourceName::PREMIUM}, nullptr);
  if (!cellLayout) return;

  // The categories share this context, which tells where the dialog was opened from.
  const ValueMap context{{"origin", origin}, {"dialogName", ClassName(*this)}};
  const auto onPurchase = Bound(*this, [this](ShopItemCell& cell) { OnPurchaseItemComplete(cell); });
  CellDatas cellDatas;
  for (const std::string& category : shopCategories)
    if (!category.empty())
      cellDatas.push_back(std::make_shared<ShopCategoryCell::CellData>(category, context, onPurchase));
  // The lambda holds its own copy of the list, because the routine may run after this call has
  // returned.
  cellLayout->StartPopulation(Owner(),
                              [this, cellDatas] { return cellLayout->PopulateCellsRoutine(cellDatas); });
}

void ShopDialog::OnFrame() {
  if (m_refreshClock.IsDue()) RefreshCells();
}

void ShopDialog::OnUnstacked() {
  RefreshCells();
}

void ShopDialog::OnPurchaseItemComplete(ShopItemCell&) {
  // The flag has to be set before Close, since OnClosed reads it and would otherwise offer a video
  // to a buyer.
  m_purchaseSuccessful = true;
  if (m_closeOnPurchaseItemComplete) Close(/*skipTween=*/true);
}

void ShopDialog::OnClosed() {
  BaseDialog::OnClosed();
  // A purchase that is still pending also holds the video back, as it may yet succeed.
  if (!m_purchaseSuccessful && !IAPManager::instance().HasPendingPurchase()) OfferVideo();
}
