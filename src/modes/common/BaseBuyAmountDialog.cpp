/*
 * Builds a cell for each amount on offer and sells the one that is clicked. The click goes to
 * TryPurchase, where the subclass can refuse the amount and an Extension handles payment and
 * report. Only a purchase that went through closes the dialog from here; after a failed one it
 * stays open for another try.
 */
#include "modes/common/BaseBuyAmountDialog.h"

#include "economy/costs/AmountCostConfig.h"
#include "engine/core/Describe.h"
#include "modes/common/Extension.h"

REGISTER_TYPE(BaseBuyAmountDialog)

void BaseBuyAmountDialog::Populate(const std::vector<std::shared_ptr<AmountCostConfig>>& amountCostConfigs,
                                   std::function<void(int amount)> purchaseCallback,
                                   std::function<void()> closeCallback, std::string origin) {
  m_purchaseCallback = std::move(purchaseCallback);
  afterClosing = std::move(closeCallback);
  m_origin = std::move(origin);

  CellDatas offers;
  for (const auto& config : amountCostConfigs) {
    // Null configs are skipped, so there may be fewer cells than configs.
    if (!config) continue;
    auto& offer = *offers.emplace_back(std::make_shared<AmountCostCellData>());
    offer.amountCostConfig = config;
    offer.amountIcon = GetAmountIcon();
    offer.amountTextFormatter = [this](int amount) { return AmountTextFormatter(amount); };
    offer.clickListener = Bound(*this, [this](AmountCostCell& cell) { OnAmountCostCellClick(cell); });
  }
  PopulateCells(offers);
}

void BaseBuyAmountDialog::OnAmountCostCellClick(AmountCostCell& cell) {
  if (!TryPurchase(*cell.amountCostConfig())) return;
  // Cleared before Close, because this callback stands for declining and must not run after a
  // purchase.
  afterClosing = nullptr;
  Close(/*skipTween=*/false);
}

bool BaseBuyAmountDialog::TryPurchase(const AmountCostConfig& offer) {
  if (!offer.cost) Log::Warning(INVALID_OFFER_WARNING, this);
  if (!offer.cost || !CanSell(offer.amount)) return false;

  const Extension extension{GetPurchaseType(), Summarize(offer.amount), m_origin, ClassName(*this)};
  // The lambda can capture by reference, since TryBuy calls it before returning: after the cost is
  // deducted, and before the dialog closes.
  return extension.TryBuy(*offer.cost, [&] {
    if (m_purchaseCallback) m_purchaseCallback(offer.amount);
  });
}
