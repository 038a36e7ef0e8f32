/*
 * Covers and uncovers the screen in one motion at a time. The public show and hide routines refuse
 * to start over a running motion. Otherwise they start Cover or Uncover as a routine of the panel,
 * keep its handle in m_motion and wait for it. Both run through Fade, which moves the picture's
 * alpha while the element plays its clip. The element is copied in on demand, can stay between
 * showing and hiding, and goes when SwitchOff ends the uncovering.
 */
#include "ui/root/TransitionPanel.h"

#include "content/assets/TemplateManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "ui/root/TransitionPanelElement.h"

REGISTER_TYPE(TransitionPanel)

/// So far the same all along the progression.
static Template<TransitionPanelElement> GetTransitionPanelElementTemplateForProgression() {
  return TemplateManager::instance().GetTemplateByKey("TransitionPanelElement_Default");
}

void TransitionPanel::OnCreate() {
  if (fadeImage) fadeImage->SetAlpha(0);
}

Routine TransitionPanel::ShowTransition(bool showTransitionElements) {
  if (IsTransitioning()) {
    Log::Warning("Cannot show transition; already transitioning", this);
    co_return;
  }
  Owner().SetActive(true);
  m_motion = StartRoutine(Cover(showTransitionElements));
  co_await m_motion;
}

Routine TransitionPanel::HideTransition(bool showTransitionElements) {
  if (IsTransitioning()) {
    Log::Warning("Cannot hide transition; already transitioning", this);
    co_return;
  }
  // With no overlay up there is nothing to uncover, so this ends at once and without a warning.
  if (!IsActive()) co_return;
  m_motion = StartRoutine(Uncover(showTransitionElements));
  co_await m_motion;
}

void TransitionPanel::Prepare() const {
  if (fadeImage) Image::PrepareAll(fadeImage->Owner());
  if (const auto element = GetTransitionPanelElementTemplateForProgression())
    Image::PrepareAll(*element.Object());
}

void TransitionPanel::SwitchOff() {
  // Cancelled first, since a tween still running would write over the alpha set next.
  m_fade.Cancel();
  if (fadeImage) fadeImage->SetAlpha(0);
  RemoveElement();
  Owner().SetActive(false);
}

Routine TransitionPanel::Cover(bool showTransitionElements) {
  if (!canvasGroup) {
    Log::Warning("Cannot show transition; canvas group is null.", this);
    co_return;
  }
  // Undoes the 0 that Uncover leaves on the group when it had to make the element itself.
  canvasGroup->alpha = 1;
  canvasGroup->catchesTaps = true;
  if (showTransitionElements) PopulateTransitionElements();
  co_await Fade(1, fadeInTime, showTransitionElements ? AnimateTransitionElements(true) : Routine());
}

Routine TransitionPanel::Uncover(bool showTransitionElements) {
  if (canvasGroup) {
    canvasGroup->catchesTaps = !showTransitionElements;  // a level is played from its first sight on
    if (showTransitionElements && !m_element) {
      PopulateTransitionElements();
      canvasGroup->alpha = 0;  // nobody has seen the element come: it leaves unseen, with the overlay
    }
    // Asks for m_element, not for the flag: an element that came with the covering also plays its
    // way out when the caller passed false.
    co_await Fade(0, fadeOutTime, m_element ? AnimateTransitionElements(false) : Routine());
  } else {
    Log::Warning("Cannot hide transition; canvas group is null.", this);
  }
  SwitchOff();
}

// The end is fixed before the wait for the other routine, so the two times overlap instead of
// adding up. With a fade of 0.66 s, a clip of 0.4 s leaves about 0.26 s to wait, while one of 1 s
// leaves none. The time is also kept when there is no picture to fade.
Routine TransitionPanel::Fade(float alpha, float seconds, Routine alongside) {
  const double end = Clock::GameTime() + seconds;
  m_fade.Cancel();
  if (fadeImage) m_fade = Tween::Alpha(*fadeImage, alpha, seconds).SetEase(Ease::SineInOut).OnGameTime();
  co_await std::move(alongside);
  co_await Until([end] { return Clock::GameTime() >= end; });
}

// Needs canvasGroup, which both callers have tested. Without a template an element that is already
// there stays; otherwise it is removed first, so that two never stand on the overlay.
void TransitionPanel::PopulateTransitionElements() {
  const Template<TransitionPanelElement> original = GetTransitionPanelElementTemplateForProgression();
  if (!original) return;
  RemoveElement();
  m_element = original.Copy(&canvasGroup->Owner());
}

Routine TransitionPanel::AnimateTransitionElements(bool appear) {
  if (!m_element) co_return;
  const float seconds = appear ? m_element->GetAppearLength() : m_element->GetDisappearLength();
  appear ? m_element->Appear() : m_element->Disappear();
  co_await NextFrame();  // in which its animator takes the trigger
  co_await Seconds(seconds);
}

// Clears the member before it destroys the element, so a second call finds nothing to do.
void TransitionPanel::RemoveElement() {
  if (const auto element = std::exchange(m_element, nullptr)) element->Owner().Destroy();
}
