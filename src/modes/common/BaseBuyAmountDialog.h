#pragma once

#include "economy/display/AmountCostCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

/// Offers to save a run that is about to end, each an amount for a cost. Exactly one of its callbacks runs:
/// every way of closing it without a purchase declines. Templates derive from "BuyAmountDialog".
class BaseBuyAmountDialog
    : public BaseCellLayoutDialog<AmountCostCellLayout, AmountCostCell, AmountCostCellData> {
 public:
  void Populate(const std::vector<std::shared_ptr<AmountCostConfig>>& amountCostConfigs,
                std::function<void(int amount)> purchaseCallback, std::function<void()> closeCallback,
                std::string origin);

  BOOST_DESCRIBE_CLASS(BaseBuyAmountDialog, (BaseCellLayoutDialog), (), (), ())

 protected:
  static constexpr const char* INVALID_OFFER_WARNING = "Cannot try purchase; amountCostConfig is invalid.";

  virtual std::string AmountTextFormatter(int amount) const = 0;
  virtual std::shared_ptr<Sprite> GetAmountIcon() const { return nullptr; }  ///< none for the cell's own
  virtual bool CanSell(int amount) const = 0;                                ///< warns when it can't
  // For the economy row.
  virtual std::string GetPurchaseType() const = 0;
  virtual std::string Summarize(int amount) const = 0;

 private:
  void OnAmountCostCellClick(AmountCostCell& cell);
  bool TryPurchase(const AmountCostConfig& offer);

  std::function<void(int)> m_purchaseCallback;
  std::string m_origin;
};
