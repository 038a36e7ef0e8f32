/*
 * Decides whether a word hits a slot by comparing the word's length with the slot's index, which
 * counts from 0.
 */
#include "modes/campaign/mechanics/PuzzleSlotEvaluationUtil.h"

#include "engine/core/Log.h"

bool PuzzleSlotEvaluationUtil::Evaluate(int wordLength, int slotIndex,
                                        PuzzleSlotEvaluationType evaluationType) {
  using enum PuzzleSlotEvaluationType;
  switch (evaluationType) {
    case Exactly:
      // A word of 4 letters covers indexes 0 to 3 and ends on 3.
      return slotIndex == wordLength - 1;
    case JustAfter:
      // For 4 letters this is index 4, the first one left free.
      return slotIndex == wordLength;
    case Within:
      return slotIndex < wordLength;
    case Without:
      return slotIndex >= wordLength;
    case Any:
      return wordLength > 0;
    case None:
      Log::Warning("Cannot evaluate; evaulation type is None.");
      return false;
  }
  // Reached only with a value outside the enum, since each case above returns.
  Log::Warning("Unsupported evaulation type " + std::to_string(int(evaluationType)));
  return false;
}
