/*
 * Prepares the layers of the interface, hides the screen while an overlay covers it, and keeps the
 * effects layer clear of a banner ad. Cutscenes are passed on to their own panel. Panels are
 * checked before each use here, so a canvas can do without some of them; only a missing screen or
 * dialog panel is logged as an error at creation.
 */
#include "ui/root/CanvasPanel.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/widgets/Control.h"
#include "foundation/scene/ComponentUtil.h"
#include "plate/flights/DooberPanel.h"
#include "services/ads/BannerAdsManager.h"
#include "tools/editor/LevelEditorPanel.h"
#include "ui/dialogs/DialogPanel.h"
#include "ui/narrator/CutscenePanel.h"
#include "ui/root/FullScreenEffectPanel.h"
#include "ui/root/LoadingPanel.h"
#include "ui/root/ScreenPanel.h"
#include "ui/root/TransitionPanel.h"
#include "ui/widgets/PressSound.h"
#include "ui/widgets/ToasterPanel.h"
#include "ui/widgets/TooltipPanel.h"

REGISTER_TYPE(CanvasPanel)

void CanvasPanel::OnCreate() {
  if (!screenPanel) Log::Error("CanvasPanel has an empty screenPanel!", this);
  if (!dialogPanel) Log::Error("CanvasPanel has an empty dialogPanel!", this);
  // What a screen lifts stays below every dialog.
  for (const auto& panel : Owner().Children())
    ComponentUtil::GetOrCreateComponent<Layer>(panel)->confines = true;

  // The event belongs to the Control class and not to one control, so a single subscription serves
  // them all.
  Control::pressedEvent.Add(*this, PressSound::PlayFor);
  BannerAdsManager::bannerAdDisplayEvent.Add(*this, &CanvasPanel::BannerAdDisplayed);
  BannerAdsManager::bannerAdHideEvent.Add(*this, &CanvasPanel::BannerAdHidden);
}

void CanvasPanel::OnStart() {
  if (screenPanel) screenPanel->Owner().SetActive(true);
  if (dialogPanel) dialogPanel->Refresh();  // off, unless a dialog has come in the canvas's first frame
  if (tooltipPanel) tooltipPanel->Owner().SetActive(false);
}

/// A screen that is covered is not drawn, so that its pictures can come in their own time.
void CanvasPanel::OnLateFrame() {
  if (!screenPanel) return;
  // The loading overlay counts as soon as it is active, but the transition only once it has
  // closed: until then parts of the screen can still be seen and must be drawn.
  const bool isCovered =
      (loadingPanel && loadingPanel->IsActive()) || (transitionPanel && transitionPanel->HasClosed());
  // Done through alpha and not by switching the object off, so the screen stays active while it
  // can't be seen. It is set anew each frame, so another alpha given to this group would not last.
  ComponentUtil::GetOrCreateComponent<Group>(screenPanel->Owner())->alpha = isCovered ? 0 : 1;
}

float CanvasPanel::GetWidth() const {
  return Place().Size().x;
}

float CanvasPanel::GetHeight() const {
  return Place().Size().y;
}

void CanvasPanel::ShowCutscene(const std::string& cutsceneName, float cutsceneInterval,
                               std::function<bool()> isSkippableCallback,
                               std::function<void()> onCompleteCallback) {
  if (cutscenePanel)
    return cutscenePanel->ShowCutscene(cutsceneName, cutsceneInterval, std::move(isSkippableCallback),
                                       std::move(onCompleteCallback));
  Log::Warning("Unable to play cutscene, cutscenePanel is empty.", this);
  // The caller may be waiting for the end of the cutscene to go on, so it is told even though
  // nothing was played.
  if (onCompleteCallback) onCompleteCallback();
}

void CanvasPanel::BannerAdDisplayed() {
  if (!fullScreenEffectPanel) return;
  Placement& effects = fullScreenEffectPanel->Place();
  // The setter takes both axes, so the present x is handed back unchanged and only the lower edge
  // moves, to 250.
  effects.SetOffsetMin({effects.OffsetMin().x, FULL_SCREEN_EFFECT_PANEL_BOTTOM_PADDING_HEIGHT_ON_BANNER_AD});
}

void CanvasPanel::BannerAdHidden() {
  if (fullScreenEffectPanel) fullScreenEffectPanel->Place().SetOffsetMin({});
}
