/*
 * Supplies the defaults for mechanics: looks found by name, a standard applicator, and an effect
 * that merely lets a frame pass. Derived mechanics override TriggerEffect and ask GetSlotOfEffect
 * for their cell.
 */
#include "crossword/mechanics/BaseCrossMechanic.h"

#include "crossword/mechanics/BaseCrossMechanicApplicator.h"
#include "engine/core/Describe.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(BaseCrossMechanic)

SceneObject* BaseCrossMechanic::LoadAsset() const {
  return MechanicManager::instance().LoadAsset(name);
}

std::shared_ptr<ICrossMechanicApplicator> BaseCrossMechanic::GetApplicator(
    std::shared_ptr<ICrossMechanic> mechanic, std::shared_ptr<CrossWord> word, ICrossSlot& slot) const {
  return std::make_shared<BaseCrossMechanicApplicator>(std::move(mechanic), std::move(word), slot);
}

Routine BaseCrossMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator>, Ref<ILevelScreen>) const {
  co_await NextFrame();
}

ICrossSlot* BaseCrossMechanic::GetSlotOfEffect(const ICrossMechanicApplicator* applicator,
                                               const ILevelScreen* screen) {
  // With both missing, the warning names the applicator. The slot itself is passed on untested, so
  // callers still check for null.
  if (applicator && screen) return applicator->slot();
  Log::Warning(applicator ? TRIGGER_EFFECT_SCREEN_WARNING : TRIGGER_EFFECT_APPLICATOR_WARNING);
  return nullptr;
}
