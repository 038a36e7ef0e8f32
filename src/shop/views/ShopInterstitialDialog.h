#pragma once

#include <memory>
#include <string>

#include "foundation/time/RefreshClock.h"
#include "shop/views/ShopItemCellLayout.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class ShopInterstitialConfig;

/// An offer, with the cell that buys it. DialogHelper opens it; it closes when the offer ends.
class ShopInterstitialDialog
    : public BaseCellLayoutDialog<ShopItemCellLayout, ShopItemCell, ShopItemCell::CellData> {
 public:
  static constexpr float CLOSE_DELAY = 2;  ///< real seconds until its close button shows

  Ref<Label> interstitialText, timeRemainingText;
  Ref<SceneObject> buyButtonContainer;  ///< is emptied: the cell has the button

  void Populate(std::shared_ptr<ShopInterstitialConfig> offer, std::string origin);
  ShopItemCell* shopItemCell() const { return cellLayout ? cellLayout->GetCell(0) : nullptr; }
  void UpdateTimerText();

  void OnPurchaseItemStart(ShopItemCell& cell);
  static void OnPurchaseItemComplete(ShopItemCell& cell);  ///< by then the dialog is gone
  void OnStart() override;
  void OnFrame() override;
  void OnCloseButtonClick() override;

  BOOST_DESCRIBE_CLASS(ShopInterstitialDialog, (BaseCellLayoutDialog),
                       (interstitialText, timeRemainingText, buyButtonContainer), (), ())

 private:
  void PopulateItem();
  bool MayClose() const;
  void Track(const char* result) const;

  std::shared_ptr<ShopInterstitialConfig> m_interstitialConfig;
  std::string m_origin;
  double m_startTime = 0;
  RefreshClock m_refreshClock;
};
