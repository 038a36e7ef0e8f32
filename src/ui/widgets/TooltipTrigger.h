#pragma once

#include <optional>

#include "engine/widgets/WidgetEvent.h"

/// Asks for a tooltip: on a phone once in each long press, on the web while the mouse is over its object.
class TooltipTrigger : public Component {
 public:
  static constexpr float LONG_PRESS_DURATION = 0.75f;  ///< seconds of game time

  WidgetEvent<> onTooltiptriggered;

  void OnFrame() override;
  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  void OnHoverEnter(const PointerEvent& event) override;
  void OnHoverExit(const PointerEvent& event) override;

  void TriggerTooltip() { onTooltiptriggered(); }
  void HideTooltip();

  BOOST_DESCRIBE_CLASS(TooltipTrigger, (Component), (onTooltiptriggered, TriggerTooltip, HideTooltip), (), ())

 private:
  std::optional<double> m_timePressStarted;  // of a press that is held and has not asked yet
};
