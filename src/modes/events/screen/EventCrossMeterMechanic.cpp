#include "modes/events/screen/EventCrossMeterMechanic.h"

#include "content/audio/AudioManager.h"
#include "economy/Amounts.h"
#include "engine/core/Describe.h"
#include "modes/events/UserEventManager.h"
#include "modes/events/rage/UserEventRageModeHelper.h"
#include "modes/events/screen/IEventMeterTarget.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(EventCrossMeterMechanic)

namespace Rage = UserEventRageModeHelper;

SceneObject* EventCrossMeterMechanic::LoadAsset() const {
  const std::string theme = UserEventManager::instance().GetActivatedTemplateTheme();
  return theme.empty() ? nullptr : MechanicManager::instance().LoadAsset(name + "_" + theme);
}

Routine EventCrossMeterMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                                               Ref<ILevelScreen> screen) const {
  ICrossSlot* slot = GetSlotOfEffect(applicator.get(), screen.get());
  if (!slot) co_return;
  slot->RemoveMechanic(/*releaseAsset=*/screen->IsReplaying());  // else it is seen to fly off

  auto* eventScreen = dynamic_cast<IEventMeterTarget*>(screen.get());
  if (!eventScreen || screen->state() != LevelScreenState::Playing) co_return;
  const Rage::Schedule& schedule = eventScreen->activeEventSchedule();
  const Rage::Run run = Rage::GetRun(schedule);
  if (!run) co_return;

  run->mechanicsCount = Amounts::Sum(run->mechanicsCount, 1);
  AudioManager::instance().PlayEffect(GetTriggerSoundName() + "_" + schedule->GetTemplateTheme());
  eventScreen->OnMechanicTriggerEffect(Rage::GetMeterMechanicAmount(schedule, run->currentLevel));
  co_await NextFrame();
}
