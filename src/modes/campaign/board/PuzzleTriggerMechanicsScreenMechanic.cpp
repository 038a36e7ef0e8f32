/*
 * Lets an item set off what lies in the clicked slot or in each slot of the clicked row. The base
 * finds the board and sets the points delta around the effect, and the subclasses choose the
 * slots, which all go through TriggerSlot.
 */
#include "modes/campaign/board/PuzzleTriggerMechanicsScreenMechanic.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "modes/campaign/board/BasePuzzleLevelScreen.h"
#include "modes/campaign/rows/PuzzleRowCell.h"

REGISTER_TYPE(BasePuzzleTriggerMechanicsScreenMechanic)
REGISTER_TYPE(PuzzleRowTriggerMechanicsScreenMechanic)
REGISTER_TYPE(PuzzleSlotTriggerMechanicsScreenMechanic)

Routine BasePuzzleTriggerMechanicsScreenMechanic::TriggerEffect(
    std::shared_ptr<IScreenMechanicApplicator> applicator) {
  const Ref<BasePuzzleLevelScreen> board =
      dynamic_cast<BasePuzzleLevelScreen*>(GetScreenToActOn(applicator.get()));
  if (!board) co_return;

  // Holds for the whole effect, waits included, and goes back to 0 so that later triggers don't
  // inherit it.
  board->SetPointsObstacleDelta(pointsObstacleDelta);
  co_await TriggerEffectInternal(board);
  board->SetPointsObstacleDelta(0);
}

Routine BasePuzzleTriggerMechanicsScreenMechanic::TriggerSlot(Ref<PuzzleSlotCell> slot,
                                                              Ref<BasePuzzleLevelScreen> puzzleScreen) {
  // Leaves before the sound, so an empty slot in a row stays silent.
  if (!slot || !slot->mechanicApplicator()) co_return;
  AudioManager::instance().PlayEffect("Mechanic_Triggered_" + ClassName(*this));
  co_await slot->mechanicApplicator()->OnItemTrigger(puzzleScreen);
}

Routine PuzzleRowTriggerMechanicsScreenMechanic::TriggerEffectInternal(
    Ref<BasePuzzleLevelScreen> puzzleScreen) {
  if (!puzzleScreen->lastClickedRow) co_return;
  // A copy, so the loop keeps its own list of slots across the waits. They go off one after
  // another, each waiting for the one before.
  const auto slots = puzzleScreen->lastClickedRow->GetCells();
  for (const Ref<PuzzleSlotCell>& slot : slots) co_await TriggerSlot(slot, puzzleScreen);
}

Routine PuzzleSlotTriggerMechanicsScreenMechanic::TriggerEffectInternal(
    Ref<BasePuzzleLevelScreen> puzzleScreen) {
  return TriggerSlot(puzzleScreen->lastClickedSlot, puzzleScreen);
}
