/*
 * Turns pointer events into requests for a tooltip. On mobile a press notes its start time, and
 * OnFrame fires the event once the press has lasted long enough; on the web hovering fires it at
 * once and leaving hides the tooltip.
 */
#include "ui/widgets/TooltipTrigger.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/device/PlatformUtil.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(TooltipTrigger)

void TooltipTrigger::OnFrame() {
  if (!m_timePressStarted || Clock::GameTime() - *m_timePressStarted <= LONG_PRESS_DURATION) return;
  // Clearing the start time makes a press fire only once, however long it is held.
  m_timePressStarted.reset();
  TriggerTooltip();
}

void TooltipTrigger::OnPress(const PointerEvent& event) {
  if (Quorvane::PlatformUtil::isMobile()) m_timePressStarted = Clock::GameTime();
}

void TooltipTrigger::OnRelease(const PointerEvent& event) {
  m_timePressStarted.reset();
}

void TooltipTrigger::OnHoverEnter(const PointerEvent& event) {
  if (Quorvane::PlatformUtil::isWeb()) TriggerTooltip();
}

void TooltipTrigger::OnHoverExit(const PointerEvent& event) {
  // A finger that slides off the object gives up its long press.
  m_timePressStarted.reset();
  if (Quorvane::PlatformUtil::isWeb()) HideTooltip();
}

void TooltipTrigger::HideTooltip() {
  ViewManager::instance().HideTooltip();
}
