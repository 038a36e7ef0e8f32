#pragma once

#include "modes/common/BaseBuyAmountDialog.h"

/// Sells room on a rage event's meter when that is full.
class BuyEventMeterDialog : public BaseBuyAmountDialog {
 public:
  struct Options {
    std::string theme;
    std::function<void(int amount)> purchaseCallback;  ///< the amount is below 0
    std::function<void()> closeCallback;               ///< nothing was bought
    std::vector<std::shared_ptr<AmountCostConfig>> amountCostConfigs;
    std::string origin;
  };

  void Populate(Options options);

  BOOST_DESCRIBE_CLASS(BuyEventMeterDialog, (BaseBuyAmountDialog), (), (), ())

 private:
  std::string AmountTextFormatter(int amount) const override { return "−" + std::to_string(-amount); }
  std::shared_ptr<Sprite> GetAmountIcon() const override { return m_icon; }
  bool CanSell(int amount) const override;
  std::string GetPurchaseType() const override { return "PurchaseEventMeter"; }
  std::string Summarize(int amount) const override;

  std::shared_ptr<Sprite> m_icon;
};
