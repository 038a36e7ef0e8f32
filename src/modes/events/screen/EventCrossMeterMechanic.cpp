/*
 * Picks the asset and the trigger sound of a meter cell by adding the activated event's theme to a
 * base name, and takes the mechanic off its slot when it triggers.
 */
#include "modes/events/screen/EventCrossMeterMechanic.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "modes/events/UserEventManager.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(EventCrossMeterMechanic)

SceneObject* EventCrossMeterMechanic::LoadAsset() const {
  const std::string theme = UserEventManager::instance().GetActivatedTemplateTheme();
  // Without an activated theme there is no full asset name to build, so the result is null and the
  // manager is not asked.
  return theme.empty() ? nullptr : MechanicManager::instance().LoadAsset(name + "_" + theme);
}

Routine EventCrossMeterMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                                               Ref<ILevelScreen> screen) const {
  ICrossSlot* slot = GetSlotOfEffect(applicator.get(), screen.get());
  if (!slot) co_return;
  slot->RemoveMechanic(/*releaseAsset=*/false);  // it is seen to fly off
  AudioManager::instance().PlayEffect(GetTriggerSoundName() + "_" +
                                      UserEventManager::instance().GetActivatedTemplateTheme());
}
