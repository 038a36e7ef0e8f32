/*
 * Fills in the hooks of the shared buy-amount dialog for an offer that is counted in seconds.
 */
#pragma once

#include "modes/common/BaseBuyAmountDialog.h"

/// More seconds for a run whose clock is empty.
class BuyTimeDialog : public BaseBuyAmountDialog {
  BOOST_DESCRIBE_CLASS(BuyTimeDialog, (BaseBuyAmountDialog), (), (), ())

 private:
  std::string AmountTextFormatter(int amount) const override;
  bool CanSell(int amount) const override;
  std::string GetPurchaseType() const override { return "PurchaseTime"; }
  // An amount of 30 reads "+30 Seconds".
  std::string Summarize(int amount) const override { return "+" + std::to_string(amount) + " Seconds"; }
};
