/*
 * Runs a remark that belongs to one level on one screen. OnStart remembers both, and GetScreen
 * compares them with what is active now, so that every later step can tell whether the lesson
 * still applies. PreInitialize puts up the remark, fades the stars out and starts the reading
 * time; OnDestroyed fades the stars in again. CheckIsFinished ends the lesson on the first new
 * word after that time.
 */
#include "crossword/core/CrossRemarkTutorial.h"

#include "content/assets/TemplateManager.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ToasterWindow.h"

REGISTER_TYPE(CrossRemarkTutorial)

void CrossRemarkTutorial::OnStart() {
  // Any other kind of screen leaves m_screen null, and GetScreen then returns null as well.
  m_screen = dynamic_cast<BaseCrossLevelScreen*>(ViewManager::instance().activeScreen());
  if (m_screen) m_level = m_screen->levelConfig();
  RemarkTutorial::OnStart();
}

void CrossRemarkTutorial::OnFrame() {
  // A lesson whose level is gone is destroyed here unless it is finished; a finished one goes on
  // to the base.
  if (!GetScreen() && !CheckIsFinished()) return Destroy();
  RemarkTutorial::OnFrame();
}

void CrossRemarkTutorial::OnDestroyed() {
  RemarkTutorial::OnDestroyed();
  FadeStars(1);
}

void CrossRemarkTutorial::FadeStars(float alpha) const {
  const auto* panel = m_screen ? m_screen->progressPanel() : nullptr;
  if (auto* group = panel ? panel->Owner().GetComponent<Group>() : nullptr)
    Tween::Alpha(*group, alpha, NarratorRemark::FADE_TIME);
}

BaseCrossLevelScreen* CrossRemarkTutorial::GetScreen() const {
  // The level is compared too, because the same screen can go on to another level, where this
  // remark would be out of place.
  const bool isPlayed = m_screen && m_screen.get() == ViewManager::instance().activeScreen() &&
                        m_screen->levelConfig() == m_level && m_screen->state() == LevelScreenState::Playing;
  return isPlayed ? m_screen.get() : nullptr;
}

int CrossRemarkTutorial::CountWords() const {
  return m_screen ? int(m_screen->play().foundWords().size() + m_screen->play().extraWords().size()) : 0;
}

/// Nothing is said under a transition, beside a dialog, into another remark, or behind a toast that the
/// player has brought along.
bool CrossRemarkTutorial::CheckCanInitialize() {
  const auto& views = ViewManager::instance();
  const BaseCrossLevelScreen* screen = GetScreen();
  const auto* toast = World::Find<ToasterWindow>();
  return screen && !screen->isTransitioningLevel() && !views.loadingScreen() && !views.activeDialog() &&
         !World::Find<NarratorRemark>() && !(toast && toast->IsInSight());
}

// Uses m_screen unchecked, so it must not run before CheckCanInitialize has found a screen.
// Without the template m_readAt stays infinite, and new words do not end the lesson.
void CrossRemarkTutorial::PreInitialize() {
  const auto original = TemplateManager::instance().GetTemplate("NarratorRemark");
  if (!original) return;
  Say(*SceneObject::Copy(*original, &m_screen->Owner()).GetComponent<NarratorRemark>());
  FadeStars(0);
  m_readAt = Clock::GameTime() + READING_TIME;
}

bool CrossRemarkTutorial::CheckIsFinished() {
  if (RemarkTutorial::CheckIsFinished()) return true;
  if (Clock::GameTime() >= m_readAt) return CountWords() > m_wordsWhenRead;
  // Kept up to date until the reading time is over. If 2 words were found by then, the third ends
  // the lesson; words found while reading do not.
  m_wordsWhenRead = CountWords();
  return false;
}
