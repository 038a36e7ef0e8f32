/*
 * Puts a payment between the accept button and the usual confirmation. Populate keeps the cost,
 * and a click reaches the base class only after the purchase has gone through.
 */
#include "modes/events/dialogs/EventCheckpointConfirmDialog.h"

#include "economy/costs/ResourceCost.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "modes/common/Extension.h"
#include "modes/events/UserEventManager.h"

REGISTER_TYPE(EventCheckpointConfirmDialog)

void EventCheckpointConfirmDialog::Populate(Options newOptions) {
  // The base takes only its own part of the options, so the cost has to be kept here.
  m_cost = newOptions.cost;
  ConfirmDialog::Populate(std::move(newOptions));
}

void EventCheckpointConfirmDialog::OnAcceptButtonClick() {
  // The closing check comes first, so a second tap on a closing dialog does not pay again.
  if (!IsClosing() && TryPurchase()) ConfirmDialog::OnAcceptButtonClick();
}

bool EventCheckpointConfirmDialog::TryPurchase() {
  if (!m_cost || m_cost->amount <= 0) {
    Log::Warning("Cannot try purchase; amountCostConfig is invalid.", this);
    return false;
  }
  // The alert that it is over may be a second late.
  if (!UserEventManager::instance().HasActivatedEvent()) return false;

  const Extension checkpoint{.type = "PurchaseEventCheckpoint",
                             .summary = m_cost->Summarize(),
                             .origin = ClassName(*this),
                             .content = ClassName(*this)};
  return checkpoint.TryBuy(*m_cost);
}
