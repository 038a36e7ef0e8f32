/*
 * Shows one tooltip at a time in a window that is copied from a template on first use and then
 * reused. ShowTooltip starts a routine that fills the window while it is transparent, waits for
 * the end of the frame, places it beside the target within the panel and fades it in. HideTooltip
 * fades it out and then deactivates the panel's object, which the next ShowTooltip activates
 * again.
 */
#include "ui/widgets/TooltipPanel.h"

#include "engine/core/Describe.h"
#include "engine/widgets/Input.h"
#include "foundation/device/PlatformUtil.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/TooltipWindow.h"

REGISTER_TYPE(TooltipPanel)

void TooltipPanel::OnFrame() {
  // The check of m_isHiding keeps further touches from starting the fade-out again from full
  // opacity.
  if (Quorvane::PlatformUtil::isMobile() && !m_isHiding && Input::WentDown()) HideTooltip();
}

void TooltipPanel::ShowTooltip(const Ref<SceneObject>& targetRectTransform, const std::string& toolTip,
                               TooltipAlignment alignment) {
  // Drops an earlier request that is still waiting for the end of its frame, so that only the
  // latest one is shown.
  StopRoutines();
  TryCreateTooltipWindow();
  if (!m_tooltipWindow) return Log::Warning("Tooltip window is null.", this);
  if (!targetRectTransform) return Log::Warning("Target RectTransform is null.", this);

  Owner().SetActive(true);
  StartRoutine(InternalShowTooltip(targetRectTransform, toolTip, alignment));
}

void TooltipPanel::TryCreateTooltipWindow() {
  if (m_tooltipWindow) return;
  if (!tooltipWindowTemplate) return Log::Warning("TooltipPanel tooltip window template is null!", this);
  m_tooltipWindow = tooltipWindowTemplate.Copy(&Owner());
}

// Target and text are taken by value because the routine outlives the call, and with it the
// references that ShowTooltip was given.
Routine TooltipPanel::InternalShowTooltip(Ref<SceneObject> target, std::string toolTip,
                                          TooltipAlignment alignment) {
  // Also cancels a fade-out of the previous tooltip, which would otherwise go on changing the
  // alpha of the new one.
  m_tooltipWindow->Reset();
  m_tooltipWindow->SetTooltipText(std::move(toolTip));
  co_await EndOfFrame();  // past OnFrame, where the touch that has asked for it would take it away
  // The target may have been destroyed during the wait.
  if (!target) co_return;

  m_tooltipWindow->Place().SetLocalPosition(KeptInside(PlaceBeside(*target, alignment)));
  m_tooltipWindow->Show();
  m_isHiding = false;
}

Vector2 TooltipPanel::PlaceBeside(const SceneObject& target, TooltipAlignment alignment) const {
  const Placement& place = target.placement;
  // The distance between the two centres that leaves PADDING between the edges. For a target 100
  // wide and a tooltip 200 wide, that is 50 + 100 + 25 = 175 to the side.
  const Vector2 away = (place.Size() + m_tooltipWindow->Place().Size()) / 2 + Vector2{PADDING, PADDING};
  Vector2 center = Place().ToLocal(place.ToWorld(place.GetRect().Center()));
  switch (alignment) {
    case TooltipAlignment::Top:
      center.y += away.y;
      break;
    case TooltipAlignment::Bottom:
      center.y -= away.y;
      break;
    case TooltipAlignment::Left:
      center.x -= away.x;
      break;
    case TooltipAlignment::Right:
      center.x += away.x;
      break;
    case TooltipAlignment::Center:
      break;
  }
  // Comes after the switch because it overrides the x that Left or Right has set.
  if (ViewManager::instance().canvasType() == CanvasType::Portrait) center.x = Place().GetRect().Center().x;
  return center;
}

Vector2 TooltipPanel::KeptInside(Vector2 center) const {
  // In a panel from -500 to 500, a tooltip with a half width of 100 at 450 would reach 550, so it
  // moves to 500 - 100 - 25 = 375. One at 390 reaches 490 and stays, as the padding is applied
  // only to those that stick out. One that sticks out on both sides is aligned to the low edge.
  const auto kept = [](float middle, float half, float low, float high) {
    if (middle - half < low) return low + half + PADDING;
    if (middle + half > high) return high - half - PADDING;
    return middle;
  };
  const Rect panel = Place().GetRect();
  const Vector2 half = m_tooltipWindow->Place().Size() / 2;
  return {kept(center.x, half.x, panel.XMin(), panel.XMax()),
          kept(center.y, half.y, panel.YMin(), panel.YMax())};
}

void TooltipPanel::HideTooltip() {
  if (!m_tooltipWindow) return;
  m_tooltipWindow->Hide(Bound(*this, [this] { HideTooltipComplete(); }));
  // Stays set until the next tooltip is shown.
  m_isHiding = true;
}

void TooltipPanel::HideTooltipComplete() {
  Owner().SetActive(false);
}
