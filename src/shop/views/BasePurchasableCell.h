/*
 * Shows the price held in cost and lets the buy button be pressed only while that cost can be met.
 * PopulateCost stores the price and refreshes icon and text but not the button, so
 * RefreshBuyButton has to be run separately when the price or the player's means change.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/costs/ICost.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "ui/cells/BaseCell.h"

/// A cell with a price and a button that buys.
template <class T>
class BasePurchasableCell : public BaseCell<T> {
 public:
  Ref<Button> buyButton;
  Ref<Image> costIcon;
  Ref<Label> costText;
  std::shared_ptr<ICost> cost;

  void PopulateCost(std::shared_ptr<ICost> newCost) {
    cost = std::move(newCost);
    if (!cost) return;
    if (costIcon) {
      // The base class depends on T, so its members are found only through this->.
      this->SetSprite(costIcon, cost->GetIcon());
      this->SetActive(costIcon, true);
    }
    RefreshCostText();
  }
  bool CheckCost() const { return cost && cost->Check(1); }
  std::string LocalizeCostAmount() const { return cost ? cost->LocalizeAmount(1) : ""; }

  virtual void RefreshBuyButton() { this->SetInteractable(buyButton, CheckCost()); }
  virtual void RefreshCostText() { this->SetText(costText, LocalizeCostAmount()); }
  virtual void OnBuyButtonClick() {}

  BOOST_DESCRIBE_CLASS(BasePurchasableCell, (BaseCell<T>), (buyButton, costIcon, costText, OnBuyButtonClick),
                       (), ())
};
