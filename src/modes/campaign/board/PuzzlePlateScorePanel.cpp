/*
 * Adds the multiplier's state to the base panel's refresh by passing it to the plate's animator.
 */
#include "modes/campaign/board/PuzzlePlateScorePanel.h"

#include "content/animation/AnimatorParameterNames.h"
#include "content/animation/QuorvaAnimator.h"
#include "engine/core/Describe.h"
#include "modes/campaign/board/BasePuzzleLevelScreen.h"

REGISTER_TYPE(PuzzlePlateScorePanel)

void PuzzlePlateScorePanel::Refresh() {
  BasePlateScorePanel::Refresh();
  if (!plateAnimator) return;
  // Without a level screen the flag is set to false, not left as it was.
  plateAnimator->SetBool(AnimatorParameterNames::PLATE_SCORE_BONUS_MULTIPLIER,
                         levelScreen() && levelScreen()->plateEntry().HasSpelledWordBonusMultiplier());
}
