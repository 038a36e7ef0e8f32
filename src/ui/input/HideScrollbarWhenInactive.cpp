/*
 * Compares the bar's value with that of the frame before, shows the bar on a move and fades it
 * once the timer runs out. The bar starts hidden, with the timer stopped until the first move.
 */
#include "ui/input/HideScrollbarWhenInactive.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/widgets/ScrollView.h"

REGISTER_TYPE(HideScrollbarWhenInactive)

void HideScrollbarWhenInactive::OnStart() {
  m_scrollbar = GetComponent<ScrollBar>();
  m_canvasGroup = GetComponent<Group>();
  if (!m_scrollbar) Log::Error(Owner().name + " does not have a Scrollbar.", this);
  if (!m_canvasGroup) Log::Error(Owner().name + " does not have a CanvasGroup.", this);
  // Without this, a list that starts at 0.5 would look as if it had just moved.
  if (m_scrollbar) m_prevValue = m_scrollbar->GetValue();
  SetCanvasGroupAlpha(0);
}

void HideScrollbarWhenInactive::OnFrame() {
  if (!m_scrollbar) return;
  const float value = m_scrollbar->GetValue();
  const float moved = std::abs(value - std::exchange(m_prevValue, value));
  if (moved > EPSILON && moved < 1) ShowScrollbar();  // a jump from end to end is a list being filled

  if (m_hiding) return;
  m_hideTimer += Clock::UnscaledDelta();
  if (m_hideTimer >= HIDE_SCROLLBAR_DELAY) HideScrollbar();
}

void HideScrollbarWhenInactive::ShowScrollbar() {
  // A fade still running would go on overwriting the full alpha set next.
  m_fade.Cancel();
  SetCanvasGroupAlpha(1);
  m_hideTimer = 0;
  m_hiding = false;
}

void HideScrollbarWhenInactive::HideScrollbar() {
  m_fade.Cancel();
  m_fade = Tween::Value(Owner(), 1, 0, TWEEN_TIME, [this](float alpha) { SetCanvasGroupAlpha(alpha); });
  // Stops the timer, so the fade is started once and not again in every frame.
  m_hiding = true;
}

void HideScrollbarWhenInactive::SetCanvasGroupAlpha(float alpha) {
  if (m_canvasGroup) m_canvasGroup->alpha = alpha;
}
