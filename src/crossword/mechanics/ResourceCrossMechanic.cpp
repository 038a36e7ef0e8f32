#include "crossword/mechanics/ResourceCrossMechanic.h"

#include "content/audio/AudioManager.h"
#include "crossword/mechanics/ICrossMechanicApplicator.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ResourceCrossMechanic)

std::string ResourceCrossMechanic::GetNameOf(const std::string& resourceName, int amount) {
  return "Resource_" + resourceName + std::to_string(amount);
}

Routine ResourceCrossMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                                             Ref<ILevelScreen> screen) const {
  ICrossSlot* slot = GetSlotOfEffect(applicator.get(), screen.get());
  if (!slot || resourceName.empty()) co_return;

  if (!screen->IsReplaying()) {
    ResourceManager::instance().ModifyResourceAmount(resourceName, amount, /*isBought=*/false,
                                                     slot->GetDooberOrigin());
    AudioManager::instance().PlayEffect(GetTriggerSoundName() + "_" + resourceName, /*loop=*/false,
                                        /*supressWarning=*/true);
  }
  slot->RemoveMechanic(/*releaseAsset=*/true);
  co_await NextFrame();
}
