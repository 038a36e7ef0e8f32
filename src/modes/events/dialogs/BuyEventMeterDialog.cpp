/*
 * Sets up the purchase dialog for a rage event's meter, with the theme's icon, and refuses sales
 * that make no sense or come too late. Amounts are negative here, because a purchase lowers the
 * meter.
 */
#include "modes/events/dialogs/BuyEventMeterDialog.h"

#include <fmt/format.h>

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "modes/events/UserEventManager.h"

REGISTER_TYPE(BuyEventMeterDialog)

void BuyEventMeterDialog::Populate(Options options) {
  // Stored before the base populates, as GetAmountIcon just returns this field.
  m_icon = SpriteManager::instance().LoadPrefixedSprite("EventIcon_", options.theme);
  BaseBuyAmountDialog::Populate(options.amountCostConfigs, std::move(options.purchaseCallback),
                                std::move(options.closeCallback), std::move(options.origin));
}

bool BuyEventMeterDialog::CanSell(int amount) const {
  // An amount of -5 passes, while 0 or 5 is refused with a warning.
  if (amount >= 0) Log::Warning(fmt::format("Cannot try purchase; {} is an invalid amount", amount), this);
  // The alert that the event is over may be a second late.
  return amount < 0 && UserEventManager::instance().HasActivatedEvent();
}

std::string BuyEventMeterDialog::Summarize(int amount) const {
  return fmt::format("+{} meter reduction", amount);
}
