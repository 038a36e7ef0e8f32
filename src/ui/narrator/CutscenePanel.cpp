/*
 * Plays a cutscene as a chain: WhiteOut fades in the panel, FadeIn the copied template, Hold waits
 * out the interval and ExitCutscene clears up. Each step is started by the end of the one before,
 * and m_activeTween holds whichever is running. Refusals, skips and the panel's destruction all
 * end in ExitCutscene too.
 */
#include "ui/narrator/CutscenePanel.h"

#include "content/assets/TemplateManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "foundation/scene/SceneObjectUtil.h"

REGISTER_TYPE(CutscenePanel)

static Tween FadeUp(Group& group, float seconds, std::function<void()> then) {
  group.alpha = 0;
  return Tween::Alpha(group, 1, seconds).SetEase(Ease::ExpoIn).OnComplete(std::move(then));
}

void CutscenePanel::ShowCutscene(const std::string& cutsceneName, float cutsceneInterval,
                                 IsSkippableDelegate isSkippableCallback,
                                 OnCompleteDelegate onCompleteCallback) {
  // Stored ahead of the checks, because a refusal also has to reach the caller through
  // m_onCompleteCallback.
  m_cutsceneInterval = cutsceneInterval;
  m_isSkippableCallback = std::move(isSkippableCallback);
  m_onCompleteCallback = std::move(onCompleteCallback);
  if (m_isCutsceneActive) return Refuse("Already playing a cutscene!");
  if (!mainCanvasGroup) return Refuse("No main!");
  if (cutsceneName.empty()) return Refuse("Cutscene name is empty!");
  const auto original = TemplateManager::instance().GetTemplate(cutsceneName);
  if (!original) return Refuse("Unable to load cutscene template for " + cutsceneName + "!");

  m_cutsceneInstance = SceneObject::Copy(*original, &Owner());
  m_cutsceneCanvasGroup = m_cutsceneInstance->GetComponentInChildren<Group>(/*includeInactive=*/true);
  if (!m_cutsceneCanvasGroup) Log::Warning("No CanvasGroup found in " + cutsceneName + " cutscene.", this);
  // Stays inactive until the white has fully covered the game; FadeIn turns it on.
  m_cutsceneInstance->SetActive(false);
  m_isCutsceneActive = true;
  WhiteOut();
}

void CutscenePanel::Refuse(const std::string& warning) {
  Log::Warning(warning, this);
  ExitCutscene();
}

void CutscenePanel::WhiteOut() {
  Owner().SetActive(true);
  m_activeTween = FadeUp(*mainCanvasGroup, WHITE_OUT_DURATION, [this] { FadeIn(); });
}

void CutscenePanel::FadeIn() {
  m_cutsceneInstance->SetActive(true);
  // With no group there is nothing to fade, so the hold starts at once.
  if (!m_cutsceneCanvasGroup) return Hold();
  m_activeTween = FadeUp(*m_cutsceneCanvasGroup, FADE_IN_DURATION, [this] { Hold(); });
}

void CutscenePanel::Hold() {
  m_allowSkip = true;
  m_activeTween = Tween::Delay(Owner(), m_cutsceneInterval, [this] { ExitCutscene(); }).OnGameTime();
}

void CutscenePanel::OnCutsceneClick() {
  // Taps count from Hold on, and the caller is asked at each one. An empty callback means the
  // cutscene can't be skipped.
  if (m_allowSkip && m_isSkippableCallback && m_isSkippableCallback()) ExitCutscene();
}

/// The callback comes last, so that it can ask for the next cutscene.
void CutscenePanel::ExitCutscene() {
  Owner().SetActive(false);
  SceneObjectUtil::DestroyChildren(Owner());
  // A tween left running would go on to the next step with the instance already gone.
  m_activeTween.Cancel();
  m_cutsceneInstance = nullptr;
  m_cutsceneCanvasGroup = nullptr;
  m_isSkippableCallback = nullptr;
  m_allowSkip = m_isCutsceneActive = false;
  // The member is emptied before the call. A callback that starts another cutscene can store its
  // own here, and a later exit doesn't run this one again.
  if (const auto callback = std::exchange(m_onCompleteCallback, nullptr)) callback();
}
