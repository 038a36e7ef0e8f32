#pragma once

#include <functional>
#include <string>

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

class Label;

/// A tooltip's text, fading in and out. The TooltipPanel places it.
class TooltipWindow : public Component {
 public:
  Ref<Group> canvasGroup;
  Ref<Label> tooltipText;
  float tweenInTime = 0.2f, tweenOutTime = 0.3f;  ///< real seconds

  void OnCreate() override { Reset(); }

  void Reset();  ///< empty and transparent
  void SetTooltipText(std::string text);
  void Show();
  void Hide(std::function<void()> callback);

  BOOST_DESCRIBE_CLASS(TooltipWindow, (Component), (canvasGroup, tooltipText, tweenInTime, tweenOutTime), (),
                       ())

 private:
  Tween& Fade(float from, float to, float seconds);
  void SetCanvasGroupAlpha(float alpha);

  Tween m_fade;
};
