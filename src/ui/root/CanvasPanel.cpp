#include "ui/root/CanvasPanel.h"

#include "engine/core/Describe.h"
#include "foundation/hooks/AdHooks.h"
#include "ui/dialogs/DialogPanel.h"
#include "ui/root/LoadingPanel.h"
#include "ui/root/ScreenPanel.h"

REGISTER_TYPE(CanvasPanel)

void CanvasPanel::OnCreate() {
  if (!screenPanel) Log::Error("CanvasPanel has an empty screenPanel!", this);
  if (!dialogPanel) Log::Error("CanvasPanel has an empty dialogPanel!", this);
  FeatureHooks::bannerAdDisplayedEvent.Add(*this, &CanvasPanel::BannerAdDisplayed);
  FeatureHooks::bannerAdHiddenEvent.Add(*this, &CanvasPanel::BannerAdHidden);
}

void CanvasPanel::OnStart() {
  if (screenPanel) screenPanel->Owner().SetActive(true);
  if (dialogPanel) dialogPanel->Refresh();  // off, unless a dialog has come in the canvas's first frame
  if (tooltipPanel) tooltipPanel->SetActive(false);
}

void CanvasPanel::OnDestroyed() {
  FeatureHooks::bannerAdDisplayedEvent.Remove(*this);
  FeatureHooks::bannerAdHiddenEvent.Remove(*this);
}

float CanvasPanel::GetWidth() const {
  return Place().Size().x;
}

float CanvasPanel::GetHeight() const {
  return Place().Size().y;
}

void CanvasPanel::BannerAdDisplayed() {
  if (!fullScreenEffectPanel) return;
  Placement& effects = fullScreenEffectPanel->placement;
  effects.SetOffsetMin({effects.OffsetMin().x, FULL_SCREEN_EFFECT_PANEL_BOTTOM_PADDING_HEIGHT_ON_BANNER_AD});
}

void CanvasPanel::BannerAdHidden() {
  if (fullScreenEffectPanel) fullScreenEffectPanel->placement.SetOffsetMin({});
}
