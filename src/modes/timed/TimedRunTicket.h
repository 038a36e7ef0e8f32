#pragma once

#include <memory>

class ICost;

/// What a timed run costs. It is at stake only from the moment in which the clock starts: until then the save
/// remembers what was paid, and whoever is back on the home screen without having played has it again.
namespace TimedRunTicket {

std::shared_ptr<ICost> TryPay();  ///< for the run that is about to load; null when the player can't
void Spend();                     ///< the clock runs
void GiveBack();                  ///< nothing once it is spent, or given back

}  // namespace TimedRunTicket
