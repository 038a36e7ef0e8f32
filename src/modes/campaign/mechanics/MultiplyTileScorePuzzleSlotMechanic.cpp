/*
 * Works out the bonus for the tile over the slot.
 */
#include "modes/campaign/mechanics/MultiplyTileScorePuzzleSlotMechanic.h"

#include "engine/core/Describe.h"
#include "modes/campaign/mechanics/IPuzzleSlot.h"

REGISTER_TYPE(MultiplyTileScorePuzzleSlotMechanic)

int MultiplyTileScorePuzzleSlotMechanic::CalculateScoreDelta(
    const IPuzzleSlotMechanicApplicator& applicator) const {
  // Only the extra is returned: 4 points times 3 give 8 here, not 12.
  return applicator.slot().GetSpellTilePoints() * (multiplier - 1);
}
