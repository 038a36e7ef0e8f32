/*
 * Carries a tutorial from its first frame to its end. OnStart launches the virtual Initialize,
 * whose overrides call WaitForItsTurn before they show something, and OnFinished tracks the end
 * and hands the object to TutorialManager. A tutorial whose screen has changed during the delay
 * destroys itself instead.
 */
#include "ui/tutorials/BaseTutorial.h"

#include "engine/core/Describe.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/FunnelTrackingHelper.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/tutorials/TutorialsConfig.h"

REGISTER_TYPE(BaseTutorial)

void BaseTutorial::OnStart() {
  if (!m_config) return;
  StartRoutine(Initialize());
  if (m_config->funnelStepStart) FunnelTrackingHelper::TryTrackFunnelStep(m_config->funnelStepStart);
}

void BaseTutorial::OnFinished(bool track) {
  if (track && m_config) {
    Quorvane::AnalyticsHelper::TrackTutorialEvent(m_config->name, "finished", 1, /*isFinal=*/true);
    if (m_config->funnelStepFinish) FunnelTrackingHelper::TryTrackFunnelStep(m_config->funnelStepFinish);
  }
  TutorialManager::instance().FinishTutorial(*this);
}

Routine BaseTutorial::Initialize() {
  co_await NextFrame();
}

Routine BaseTutorial::WaitForItsTurn() {
  co_await WaitForDelay();
  // Set before the dialog wait, so the base IsInescapable already holds while that dialog is still
  // missing.
  m_initialized = true;
  co_await WaitForDisplayedDialog();
}

/// A player who moves on meanwhile would be told about a screen that is gone: it waits for the next visit.
Routine BaseTutorial::WaitForDelay() {
  if (m_config->delay <= 0) co_return;
  const Ref<BaseScreen> screen = ViewManager::instance().activeScreen();
  co_await Seconds(m_config->delay);
  co_await Until([this] { return IsScreenFree(); });
  if (screen == ViewManager::instance().activeScreen()) co_return;

  Destroy();
  // Never returns to WaitForItsTurn, which would otherwise mark a dying tutorial as initialised.
  co_await Forever();
}

/// Of a transition, and of what has come meanwhile: a gift, or the day's card.
bool BaseTutorial::IsScreenFree() const {
  const auto& views = ViewManager::instance();
  // A tutorial about a dialog must not be held back by an open one, as that may be its own.
  const bool isAboutDialog = !m_config->waitForDialog.empty();
  return !views.loadingScreen() && (isAboutDialog || !views.activeDialog());
}

Routine BaseTutorial::WaitForDisplayedDialog() {
  if (m_config->waitForDialog.empty() || !ViewManager::exists()) co_return;
  const auto& views = ViewManager::instance();
  // The name test comes first, so activeDialog() is dereferenced only when that dialog is on top.
  while (!views.IsActiveDialog(m_config->waitForDialog) || views.activeDialog()->IsClosing())
    co_await Seconds(0.1f);
}
