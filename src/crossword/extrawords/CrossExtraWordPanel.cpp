/*
 * Chooses between the jar's two motions, a pulse while rewards can be claimed and otherwise a
 * fidget on request, and follows changes of the extra words progress while it is active.
 */
#include "crossword/extrawords/CrossExtraWordPanel.h"

#include "crossword/level/CrossLevelManager.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"

REGISTER_TYPE(CrossExtraWordPanel)

void CrossExtraWordPanel::OnActivated() {
  BaseCrossExtraWordPanel::OnActivated();
  CrossLevelManager::extraWordsProgressModifiedEvent.Add(*this, &CrossExtraWordPanel::Refresh);
}

void CrossExtraWordPanel::OnDeactivated() {
  BaseCrossExtraWordPanel::OnDeactivated();
  // Takes off the listener that OnActivated added, so that an inactive panel is not refreshed.
  CrossLevelManager::extraWordsProgressModifiedEvent.Remove(*this);
}

void CrossExtraWordPanel::TryAnimateContainer(bool fidget) {
  BaseCrossExtraWordPanel::TryAnimateContainer(fidget);
  if (!IsContainerActive()) return;
  if (CrossLevelManager::instance().CanClaimExtraWordsRewards()) return AnimatePulse();

  // A pulse that was asked for while it was pulsing would come due after the claim.
  if (iconAnimator) iconAnimator->ResetTrigger(ANIMATION_TRIGGER_NAME_PULSE);
  if (fidget) AnimateFidget();
}
