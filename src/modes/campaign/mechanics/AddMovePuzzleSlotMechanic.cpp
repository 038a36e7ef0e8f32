/*
 * Changes the moves left by a signed amount and counts the balloon as good or bad by that sign; 0
 * counts as bad.
 */
#include "modes/campaign/mechanics/AddMovePuzzleSlotMechanic.h"

#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "plate/level/ILevelScreen.h"

REGISTER_TYPE(AddMovePuzzleSlotMechanic)

PuzzleSlotItemTriggerType AddMovePuzzleSlotMechanic::GetPuzzleSlotItemTriggerType() const {
  // An item sets off a good balloon but only removes a bad one, so that one takes no moves.
  return IsGood() ? PuzzleSlotItemTriggerType::Trigger : PuzzleSlotItemTriggerType::Remove;
}

void AddMovePuzzleSlotMechanic::TakeEffect(IPuzzleSlotMechanicApplicator&, ILevelScreen& screen) const {
  screen.ModifyMovesLeft(moves);
  StatisticManager::instance().IncrementStatistic(IsGood() ? StatisticName::COLLECT_GOOD_BALLOONS
                                                           : StatisticName::COLLECT_BAD_BALLOONS);
}
