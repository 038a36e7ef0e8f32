/*
 * Fades a tooltip's text in and out through the alpha of its group. One tween serves both
 * directions, so a new fade or a Reset ends the one before it.
 */
#include "ui/widgets/TooltipWindow.h"

#include "engine/core/Describe.h"
#include "engine/text/Label.h"

REGISTER_TYPE(TooltipWindow)

void TooltipWindow::Reset() {
  m_fade.Cancel();
  SetCanvasGroupAlpha(0);
  SetTooltipText("");
}

void TooltipWindow::SetTooltipText(std::string text) {
  if (tooltipText) tooltipText->SetText(std::move(text));
}

void TooltipWindow::Show() {
  Fade(0, 1, tweenInTime);
}

void TooltipWindow::Hide(std::function<void()> callback) {
  // The callback is attached to the tween that fades out and runs when it completes.
  Fade(1, 0, tweenOutTime).OnComplete(std::move(callback));
}

Tween& TooltipWindow::Fade(float from, float to, float seconds) {
  m_fade.Cancel();
  return m_fade =
             Tween::Value(Owner(), from, to, seconds, [this](float alpha) { SetCanvasGroupAlpha(alpha); });
}

void TooltipWindow::SetCanvasGroupAlpha(float alpha) {
  if (canvasGroup) canvasGroup->alpha = alpha;
}
