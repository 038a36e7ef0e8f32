#pragma once

#include <string>

#include "engine/scene/Template.h"

class TooltipWindow;

/// On which side of its target a tooltip stands. On a portrait canvas it is always centred across the panel.
enum class TooltipAlignment { Top, Bottom, Left, Right, Center };
BOOST_DESCRIBE_ENUM(TooltipAlignment, Top, Bottom, Left, Right, Center)

/// The canvas's layer for the one tooltip. On a phone the next touch takes that away.
class TooltipPanel : public Component {
 public:
  static constexpr float PADDING = 25;  ///< to the target, and to the panel's edges

  Template<TooltipWindow> tooltipWindowTemplate;

  void OnFrame() override;

  void ShowTooltip(const Ref<SceneObject>& targetRectTransform, const std::string& toolTip,
                   TooltipAlignment alignment);
  void HideTooltip();

  BOOST_DESCRIBE_CLASS(TooltipPanel, (Component), (tooltipWindowTemplate), (), ())

 private:
  void TryCreateTooltipWindow();
  Routine InternalShowTooltip(Ref<SceneObject> target, std::string toolTip, TooltipAlignment alignment);
  Vector2 PlaceBeside(const SceneObject& target, TooltipAlignment alignment) const;
  Vector2 KeptInside(Vector2 center) const;
  void HideTooltipComplete();

  Ref<TooltipWindow> m_tooltipWindow;
  bool m_isHiding = false;
};
