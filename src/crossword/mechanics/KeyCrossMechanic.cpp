#include "crossword/mechanics/KeyCrossMechanic.h"

#include "content/audio/AudioManager.h"
#include "crossword/mechanics/LockCrossMechanic.h"
#include "engine/core/Describe.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(KeyCrossMechanic)

std::shared_ptr<ICrossMechanicApplicator> KeyCrossMechanic::GetApplicator(
    std::shared_ptr<ICrossMechanic> mechanic, std::shared_ptr<CrossWord> word, ICrossSlot& slot) const {
  return std::make_shared<KeyCrossMechanicApplicator>(std::move(mechanic), std::move(word), slot);
}

Routine KeyCrossMechanic::TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                                        Ref<ILevelScreen> screen) const {
  ICrossSlot* slot = GetSlotOfEffect(applicator.get(), screen.get());
  if (!slot) co_return;
  slot->RemoveMechanic(/*releaseAsset=*/false);
  if (!screen->IsReplaying()) AudioManager::instance().PlayEffect(GetTriggerSoundName());
  if (!applicator->word()) co_return;

  const auto cells = slot->GetSlotsOf(*applicator->word());
  for (const Ref<ICrossSlot>& cell : cells) {
    const auto guard = cell->mechanicApplicator();
    if (!guard) continue;
    co_await guard->OnSpellOver(screen);
    if (cell != cells.back() && !screen->IsReplaying()) co_await Seconds(TRIGGER_WAIT);
  }
}

void KeyCrossMechanicApplicator::ApplyInternal() {
  if (word() && mechanic()) LockWord();
  BaseCrossMechanicApplicator::ApplyInternal();
}

void KeyCrossMechanicApplicator::LockWord() {
  const auto lockMechanic = MechanicManager::instance().GetCrossMechanic(mechanic()->GetLockName());
  for (const Ref<ICrossSlot>& cell : slot()->GetSlotsOf(*word())) {
    cell->ApplyMechanic(lockMechanic, word());
    if (auto* lock = dynamic_cast<LockCrossMechanicApplicator*>(cell->mechanicApplicator().get()))
      lock->keyMechanicApplicator = std::static_pointer_cast<KeyCrossMechanicApplicator>(shared_from_this());
  }
}

Routine KeyCrossMechanicApplicator::AnimateKeyAndLockFidget() {
  if (slot() && word()) co_await slot()->FidgetMechanicsOf(word());
  AnimateFidget();
}
