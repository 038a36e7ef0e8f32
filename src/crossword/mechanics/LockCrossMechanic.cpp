#include "crossword/mechanics/LockCrossMechanic.h"

#include "crossword/grid/CrossSlotCell.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(LockCrossMechanic)

std::shared_ptr<ICrossMechanicApplicator> LockCrossMechanic::GetApplicator(
    std::shared_ptr<ICrossMechanic> mechanic, std::shared_ptr<CrossWord> word,
    CrossSlotCell& slotCell) const {
  return std::make_shared<LockCrossMechanicApplicator>(std::move(mechanic), std::move(word), slotCell);
}

Routine LockCrossMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                                         Ref<BaseCrossLevelScreen> screen) const {
  CrossSlotCell* slot = GetSlotOfEffect(applicator.get(), screen.get());
  if (!slot) co_return;
  slot->RemoveMechanic(/*releaseAsset=*/false);
  co_await NextFrame();
}
