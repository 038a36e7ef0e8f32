/*
 * Pays out a resource and shows the reward, as two separate things: Pay alone changes the balance,
 * while TriggerEffect plays the doobers and the sound and then clears the slot.
 */
#include "crossword/mechanics/ResourceCrossMechanic.h"

#include "content/audio/AudioManager.h"
#include "crossword/mechanics/ICrossMechanicApplicator.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(ResourceCrossMechanic)

std::string ResourceCrossMechanic::GetNameOf(const std::string& resourceName, int amount) {
  // For "Coin" and 5 this gives "Resource_Coin5", with nothing between name and number.
  return "Resource_" + resourceName + std::to_string(amount);
}

void ResourceCrossMechanic::Pay() const {
  // A mechanic without a resource name pays nothing.
  if (!resourceName.empty()) ResourceManager::instance().ModifyResourceAmount(resourceName, amount);
}

Routine ResourceCrossMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                                             Ref<ILevelScreen> screen) const {
  ICrossSlot* slot = GetSlotOfEffect(applicator.get(), screen.get());
  if (!slot) co_return;
  if (SceneObject* origin = slot->GetDooberOrigin()) DisplayDoobers(*origin);
  AudioManager::instance().PlayEffect(GetTriggerSoundName() + "_" + resourceName, /*loop=*/false,
                                      /*supressWarning=*/true);
  slot->RemoveMechanic(/*releaseAsset=*/true);
}
