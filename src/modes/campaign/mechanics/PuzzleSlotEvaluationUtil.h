#pragma once

#include "engine/core/Type.h"

/// Which words hit a slot.
enum class PuzzleSlotEvaluationType {
  None,
  Exactly,    ///< their last letter lands on it
  JustAfter,  ///< they end in the slot before it
  Within,     ///< they cover it
  Without,    ///< they stop short of it
  Any,
};
BOOST_DESCRIBE_ENUM(PuzzleSlotEvaluationType, None, Exactly, JustAfter, Within, Without, Any)

namespace PuzzleSlotEvaluationUtil {

bool Evaluate(int wordLength, int slotIndex, PuzzleSlotEvaluationType evaluationType);

}  // namespace PuzzleSlotEvaluationUtil
