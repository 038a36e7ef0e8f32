/*
 * Takes a key off its cell with a sound once it is spelled over.
 */
#include "crossword/mechanics/KeyCrossMechanic.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(KeyCrossMechanic)

Routine KeyCrossMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                                        Ref<ILevelScreen> screen) const {
  ICrossSlot* slot = GetSlotOfEffect(applicator.get(), screen.get());
  if (!slot) co_return;
  // Its object stays behind to play the disappear animation.
  slot->RemoveMechanic(/*releaseAsset=*/false);
  AudioManager::instance().PlayEffect(GetTriggerSoundName());
}
