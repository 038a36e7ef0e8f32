#include "crossword/mechanics/LockCrossMechanic.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(LockCrossMechanic)

std::shared_ptr<ICrossMechanicApplicator> LockCrossMechanic::GetApplicator(
    std::shared_ptr<ICrossMechanic> mechanic, std::shared_ptr<CrossWord> word, ICrossSlot& slot) const {
  return std::make_shared<LockCrossMechanicApplicator>(std::move(mechanic), std::move(word), slot);
}

Routine LockCrossMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                                         Ref<ILevelScreen> screen) const {
  ICrossSlot* slot = GetSlotOfEffect(applicator.get(), screen.get());
  if (!slot) co_return;
  slot->RemoveMechanic(/*releaseAsset=*/false);
  co_await NextFrame();
}
