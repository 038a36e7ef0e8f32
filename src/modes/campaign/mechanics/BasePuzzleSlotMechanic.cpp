/*
 * Supplies the parts that the slot mechanics share: asset, editor label, applicator and the order
 * in which an effect runs.
 */
#include "modes/campaign/mechanics/BasePuzzleSlotMechanic.h"

#include "engine/core/Describe.h"
#include "modes/campaign/mechanics/BasePuzzleSlotMechanicApplicator.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(IPuzzleSlotMechanic)
REGISTER_TYPE(BasePuzzleSlotMechanic)

SceneObject* BasePuzzleSlotMechanic::LoadAsset() const {
  return MechanicManager::instance().LoadAsset(name);
}

std::string BasePuzzleSlotMechanic::GetLevelEditorInfo() const {
  // Armor hides the counter: armor 2 with counter 5 gives "ar2", and only without armor "ti5".
  if (armor > 0) return "ar" + std::to_string(armor);
  return counter > 0 ? "ti" + std::to_string(counter) : "";
}

std::shared_ptr<IPuzzleSlotMechanicApplicator> BasePuzzleSlotMechanic::GetApplicator(IPuzzleSlot& slot) {
  return std::make_shared<BasePuzzleSlotMechanicApplicator>(*this, slot);
}

void BasePuzzleSlotMechanic::TriggerEffect(IPuzzleSlotMechanicApplicator& applicator, ILevelScreen& screen) {
  // The effect comes first because it may read the slot, as AddGoalPuzzleSlotMechanic does for the
  // tile spelled over it.
  TakeEffect(applicator, screen);
  applicator.slot().RemoveMechanic(HasTriggerSound() ? GetTriggerSoundName() : "");
}
