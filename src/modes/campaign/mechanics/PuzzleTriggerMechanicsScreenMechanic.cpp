/*
 * Lets an item hit the slots that the player clicked. The item's strength is lent to the board
 * while the targets are triggered, because point gates read it from there, and is taken back
 * afterwards. Derived classes only choose the targets.
 */
#include "modes/campaign/mechanics/PuzzleTriggerMechanicsScreenMechanic.h"

#include "engine/core/Describe.h"
#include "modes/campaign/mechanics/IPuzzleBoard.h"
#include "modes/campaign/mechanics/IPuzzleSlot.h"
#include "modes/campaign/mechanics/IPuzzleSlotMechanic.h"
#include "plate/level/ILevelScreen.h"

REGISTER_TYPE(BasePuzzleTriggerMechanicsScreenMechanic)
REGISTER_TYPE(PuzzleRowTriggerMechanicsScreenMechanic)
REGISTER_TYPE(PuzzleSlotTriggerMechanicsScreenMechanic)

/// Without a wait: the item is spent in the moment in which it takes effect.
Routine BasePuzzleTriggerMechanicsScreenMechanic::TriggerEffect(
    std::shared_ptr<IScreenMechanicApplicator> applicator) {
  ILevelScreen* screen = GetScreenToActOn(applicator.get());
  auto* board = dynamic_cast<IPuzzleBoard*>(screen);
  // A null screen ends here too, as the cast of null gives null.
  if (!board) co_return;

  board->SetPointsObstacleDelta(pointsObstacleDelta);
  for (const Ref<IPuzzleSlot>& slot : GetTargets(*board)) {
    // A copy of the pointer, which keeps the applicator alive if the trigger takes it out of its
    // slot.
    const auto mechanic = slot ? slot->mechanicApplicator() : nullptr;
    if (!mechanic) continue;
    // Comes before the trigger, so the item's sound is in turn ahead of what the hit brings about.
    slot->DidChangeMechanic(GetTriggerSoundName());
    mechanic->OnItemTrigger(*screen);
  }
  // Otherwise the item's strength would still stand on the board after its use.
  board->SetPointsObstacleDelta(0);
}

auto PuzzleRowTriggerMechanicsScreenMechanic::GetTargets(const IPuzzleBoard& board) const -> Slots {
  return board.GetLastClickedRowSlots();
}

auto PuzzleSlotTriggerMechanicsScreenMechanic::GetTargets(const IPuzzleBoard& board) const -> Slots {
  // Without a clicked slot the list has one empty entry, which the loop passes over.
  return {board.GetLastClickedSlot()};
}
