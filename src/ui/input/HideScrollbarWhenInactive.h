#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

class ScrollBar;

/// Shows the scroll bar on its object only while it moves, and a little longer. The object needs a Group.
class HideScrollbarWhenInactive : public Component {
 public:
  static constexpr float TWEEN_TIME = 0.5f, HIDE_SCROLLBAR_DELAY = 0.75f;  ///< real seconds
  static constexpr float EPSILON = 0.01f;  ///< what counts as a move, from one frame to the next

  void OnStart() override;
  void OnFrame() override;

  void ShowScrollbar();
  void HideScrollbar();

  BOOST_DESCRIBE_CLASS(HideScrollbarWhenInactive, (Component), (), (), ())

 private:
  void SetCanvasGroupAlpha(float alpha);

  Ref<ScrollBar> m_scrollbar;
  Ref<Group> m_canvasGroup;
  float m_prevValue = 0, m_hideTimer = 0;
  bool m_hiding = true;
  Tween m_fade;
};
