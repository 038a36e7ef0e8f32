#include "modes/campaign/mechanics/PuzzleTriggerMechanicsScreenMechanic.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "modes/campaign/mechanics/IPuzzleBoard.h"
#include "modes/campaign/mechanics/IPuzzleSlot.h"
#include "modes/campaign/mechanics/IPuzzleSlotMechanic.h"
#include "plate/level/ILevelScreen.h"

REGISTER_TYPE(BasePuzzleTriggerMechanicsScreenMechanic)
REGISTER_TYPE(PuzzleRowTriggerMechanicsScreenMechanic)
REGISTER_TYPE(PuzzleSlotTriggerMechanicsScreenMechanic)

Routine BasePuzzleTriggerMechanicsScreenMechanic::TriggerEffect(
    std::shared_ptr<IScreenMechanicApplicator> applicator) {
  ILevelScreen* screen = GetScreenToActOn(applicator.get());
  const Ref<IPuzzleBoard> board = dynamic_cast<IPuzzleBoard*>(screen);
  if (!board) co_return;

  board->SetPointsObstacleDelta(pointsObstacleDelta);
  co_await TriggerEffectInternal(board, screen);
  board->SetPointsObstacleDelta(0);
}

Routine BasePuzzleTriggerMechanicsScreenMechanic::TriggerSlot(Ref<IPuzzleSlot> slot,
                                                              Ref<ILevelScreen> screen) {
  if (!slot || !slot->mechanicApplicator()) co_return;
  AudioManager::instance().PlayEffect(GetTriggerSoundName());
  co_await slot->mechanicApplicator()->OnItemTrigger(screen);
}

Routine PuzzleRowTriggerMechanicsScreenMechanic::TriggerEffectInternal(Ref<IPuzzleBoard> board,
                                                                       Ref<ILevelScreen> screen) {
  const auto slots = board->GetLastClickedRowSlots();
  for (const Ref<IPuzzleSlot>& slot : slots) co_await TriggerSlot(slot, screen);
}

Routine PuzzleSlotTriggerMechanicsScreenMechanic::TriggerEffectInternal(Ref<IPuzzleBoard> board,
                                                                        Ref<ILevelScreen> screen) {
  return TriggerSlot(board->GetLastClickedSlot(), screen);
}
