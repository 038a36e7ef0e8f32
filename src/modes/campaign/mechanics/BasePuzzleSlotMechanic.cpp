#include "modes/campaign/mechanics/BasePuzzleSlotMechanic.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "modes/campaign/mechanics/BasePuzzleSlotMechanicApplicator.h"
#include "modes/campaign/mechanics/IPuzzleBoard.h"
#include "plate/level/ILevelScreen.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(IPuzzleSlotMechanic)
REGISTER_TYPE(BasePuzzleSlotMechanic)

SceneObject* BasePuzzleSlotMechanic::LoadAsset() const {
  return MechanicManager::instance().LoadAsset(name);
}

std::string BasePuzzleSlotMechanic::GetLevelEditorInfo() const {
  if (armor > 0) return "ar" + std::to_string(armor);
  return counter > 0 ? "ti" + std::to_string(counter) : "";
}

std::shared_ptr<IPuzzleSlotMechanicApplicator> BasePuzzleSlotMechanic::GetApplicator(IPuzzleSlot& slot) {
  return std::make_shared<BasePuzzleSlotMechanicApplicator>(*this, slot);
}

Routine BasePuzzleSlotMechanic::TriggerEffect(std::shared_ptr<IPuzzleSlotMechanicApplicator> applicator,
                                              Ref<ILevelScreen> screen) {
  if (!applicator) co_return Log::Warning(TRIGGER_EFFECT_APPLICATOR_WARNING);
  if (!screen) co_return Log::Warning(TRIGGER_EFFECT_SCREEN_WARNING);
  TakeEffect(*applicator, *screen);
  const auto* board = dynamic_cast<IPuzzleBoard*>(screen.get());
  if (board && board->effectDelay() > 0) co_await Seconds(board->effectDelay());
  LeaveSlot(*applicator);
  co_await Seconds(TRIGGER_WAIT);
}

void BasePuzzleSlotMechanic::LeaveSlot(const IPuzzleSlotMechanicApplicator& applicator) const {
  if (!applicator.slot()) return;
  applicator.slot()->RemoveMechanic(/*releaseAsset=*/false);
  if (HasTriggerSound()) AudioManager::instance().PlayEffect(GetTriggerSoundName());
}
