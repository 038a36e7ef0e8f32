/*
 * Shows or hides the extra words button according to its tutorial, and animates it when a word is
 * counted. Populate gives it the level screen that a press later opens the words on. While active
 * it also listens for finished tutorials, so that it can appear in the middle of a level.
 */
#include "crossword/extrawords/BaseCrossExtraWordPanel.h"

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "plate/level/ILevelScreen.h"
#include "save/analytics/AnalyticsHelper.h"
#include "ui/tutorials/TutorialManager.h"

REGISTER_TYPE(BaseCrossExtraWordPanel)

void BaseCrossExtraWordPanel::OnActivated() {
  TutorialManager::tutorialFinishedEvent.Add(*this, &BaseCrossExtraWordPanel::OnTutorialFinished);
}

// Undoes OnActivated, so that an inactive panel is not called and a new activation does not add it
// twice.
void BaseCrossExtraWordPanel::OnDeactivated() {
  TutorialManager::tutorialFinishedEvent.Remove(*this);
}

void BaseCrossExtraWordPanel::Populate(ILevelScreen& screen) {
  m_levelScreen = screen;
  TryAnimateContainer(/*fidget=*/false);
}

void BaseCrossExtraWordPanel::Refresh() {
  AnimateFidget();
  TryAnimateContainer(/*fidget=*/true);
}

// The event tells of other tutorials as well, so the name is compared first.
void BaseCrossExtraWordPanel::OnTutorialFinished(const std::string& finishedTutorialName) {
  if (finishedTutorialName == tutorialName()) Refresh();
}

// Takes no notice of fidget here; subclasses can override this and make use of it.
void BaseCrossExtraWordPanel::TryAnimateContainer(bool) {
  SetContainerActive(TutorialManager::instance().IsTutorialFinished(tutorialName()));
}

void BaseCrossExtraWordPanel::SetContainerActive(bool value) {
  if (iconRectTransform) iconRectTransform->SetActive(value);
}

// False without an icon, too. It asks for the icon's own state, not that of its parents.
bool BaseCrossExtraWordPanel::IsContainerActive() const {
  return iconRectTransform && iconRectTransform->IsActiveSelf();
}

void BaseCrossExtraWordPanel::AnimateFidget() {
  // Without an animator the sound is left out as well.
  if (!iconAnimator) return;
  SetTrigger(ANIMATION_TRIGGER_NAME_FIDGET);
  // It may be asked for twice in a frame, and is heard once.
  AudioManager::instance().PlayEffect("Plate_ValidSpell", /*loop=*/false, /*supressWarning=*/true);
}

void BaseCrossExtraWordPanel::SetTrigger(const char* name) const {
  if (iconAnimator) iconAnimator->SetTrigger(name);
}

void BaseCrossExtraWordPanel::OnIconPress() {
  // A press before Populate has no screen to open the words on, and is not tracked.
  if (!m_levelScreen) return;
  m_levelScreen->ShowExtraWords();
  Quorvane::AnalyticsHelper::TrackNavActionEvent(ClassName(*m_levelScreen), ClassName(*this), "IconButton",
                                                 "clicked");
}
