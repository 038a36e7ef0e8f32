/*
 * Formats the offered amount as a clock and refuses, with a warning, to sell zero seconds or
 * fewer.
 */
#include "modes/blitz/screen/BuyTimeDialog.h"

#include "engine/core/Describe.h"
#include "foundation/time/TimeUtil.h"

REGISTER_TYPE(BuyTimeDialog)

std::string BuyTimeDialog::AmountTextFormatter(int amount) const {
  return TimeUtil::FormatClockRemaining(amount);
}

bool BuyTimeDialog::CanSell(int amount) const {
  if (amount <= 0) Log::Warning(INVALID_OFFER_WARNING, this);
  return amount > 0;
}
