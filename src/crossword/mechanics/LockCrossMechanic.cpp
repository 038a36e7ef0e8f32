/*
 * Takes the lock off the slot that the trigger concerns, keeping its asset; where no slot is
 * found, nothing happens.
 */
#include "crossword/mechanics/LockCrossMechanic.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(LockCrossMechanic)

Routine LockCrossMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                                         Ref<ILevelScreen> screen) const {
  if (ICrossSlot* slot = GetSlotOfEffect(applicator.get(), screen.get()))
    slot->RemoveMechanic(/*releaseAsset=*/false);
  co_return;
}
