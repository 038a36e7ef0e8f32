/*
 * Supplies the defaults of a screen mechanic: a stateless applicator, an effect that only lets one
 * frame pass, and the check that effects use to find their screen.
 */
#include "plate/mechanics/BaseScreenMechanic.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "plate/mechanics/BaseItemScreenMechanic.h"
#include "plate/mechanics/BaseScreenMechanicApplicator.h"

REGISTER_TYPE(IScreenMechanic)
REGISTER_TYPE(BaseScreenMechanic)
REGISTER_TYPE(BaseItemScreenMechanic)

std::shared_ptr<IScreenMechanicApplicator> BaseScreenMechanic::GetApplicator(
    std::shared_ptr<IScreenMechanic> mechanic, Ref<ILevelScreen> screen) {
  return std::make_shared<BaseScreenMechanicApplicator>(std::move(mechanic), std::move(screen));
}

Routine BaseScreenMechanic::TriggerEffect(std::shared_ptr<IScreenMechanicApplicator>) {
  co_await NextFrame();
}

ILevelScreen* BaseScreenMechanic::GetScreenToActOn(const IScreenMechanicApplicator* applicator) {
  if (!applicator) {
    Log::Warning(TRIGGER_EFFECT_APPLICATOR_WARNING);
    return nullptr;
  }
  // Both failures come back as null, so a caller tests just the result. The two warnings tell them
  // apart.
  if (!applicator->screen()) Log::Warning(TRIGGER_EFFECT_SCREEN_WARNING);
  return applicator->screen();
}
