/*
 * Plays the element's way in and out and keeps its loading text moving in between. Appear and
 * Disappear set the animator's trigger and return at once; the caller waits by the two lengths,
 * which are 0 without a clip. Appear also starts the routine that counts the dots, and Disappear
 * stops it.
 */
#include "ui/root/TransitionPanelElement.h"

#include "content/animation/AnimatorParameterNames.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/motion/AnimationClip.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"

REGISTER_TYPE(TransitionPanelElement)

float TransitionPanelElement::GetAppearLength() const {
  return animationAppear ? animationAppear->length : 0;
}

float TransitionPanelElement::GetDisappearLength() const {
  return animationDisappear ? animationDisappear->length : 0;
}

void TransitionPanelElement::Appear() {
  if (animator) animator->SetTrigger(AnimatorParameterNames::APPEAR);
  // A second Appear must not leave two routines writing to the same label.
  m_loadingRoutine.Stop();
  if (loadingText) m_loadingRoutine = StartRoutine(AnimateLoadingText());
}

void TransitionPanelElement::Disappear() {
  if (animator) animator->SetTrigger(AnimatorParameterNames::DISAPPEAR);
  m_loadingRoutine.Stop();
}

Routine TransitionPanelElement::AnimateLoadingText() {
  const std::string text = LocalizationManager::instance().GetText("TransitionPanel_LoadingText");
  const double end = Clock::GameTime() + MAXIUMUM_LOAD_ANIMATION_TIME;
  // The dots run 1, 2, 3, 1: 1 % 3 + 1 is 2, 2 % 3 + 1 is 3, and 3 % 3 + 1 is 1 again. The text is
  // looked up once, before the loop.
  for (int dots = 1; Clock::GameTime() < end; dots = dots % MAXIMUM_LOADING_DOTS + 1) {
    loadingText->SetText(text + std::string(dots, '.'));
    co_await Seconds(LOADING_DOT_DELAY_TIME);
  }
}
