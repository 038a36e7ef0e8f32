#pragma once

#include "engine/Widgets.h"

/// Tells and sets the vertical (or horizontal) position of a scroll view.
class ScrollBar : public Control {
 public:
  WidgetEvent<float> onChange;
  float GetValue() const { return m_value; }  ///< as the view's normalised position
  void SetValue(float value, float shownFraction);
  void OnDrag(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(ScrollBar, (Control), (onChange), (), (m_knob, m_axis))

 private:
  Ref<SceneObject> m_knob;
  bool m_axis = true;                       ///< vertical
  float m_value = 1;
};

/// Content larger than its view, moved by dragging, by the wheel or by code. A drag beyond the threshold cancels the
/// click of what was pressed.
class ScrollView : public Component {
 public:
  WidgetEvent<Vector2> onScroll;            ///< the normalised position has changed
  WidgetEvent<> onDragBegin, onDragEnd;
  bool horizontal = false, vertical = true;
  float sensitivity = 1;                    ///< of the wheel

  SceneObject* Content() const { return m_content.get(); }
  SceneObject& Viewport() const;            ///< its own object when none is named
  Vector2 Velocity() const { return m_velocity; }
  void SetVelocity(Vector2 velocity) { m_velocity = velocity; }
  /// 0 (left, bottom) to 1 (right, top), for each axis also where it can't be dragged. When the content is not larger
  /// than the view it is 0 horizontally and 1 vertically.
  Vector2 NormalisedPosition() const;
  void SetNormalisedPosition(Vector2 position);
  void ScrollTo(const SceneObject& child);  ///< until it is in view, in the middle where there is room
  void Stop();
  bool IsDragging() const { return m_dragging; }

  void OnPress(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnWheel(const PointerEvent& event) override;
  void OnLateFrame() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(ScrollView, (Component), (onScroll, onDragBegin, onDragEnd, horizontal, vertical, sensitivity), (),
                       (m_content, m_viewport, m_elastic, m_deceleration, m_bar))

 private:
  Ref<SceneObject> m_content, m_viewport;
  bool m_elastic = true;                    ///< gives way beyond the ends and springs back
  float m_deceleration = 0.135f;            ///< of the velocity, what is left after a second
  Ref<ScrollBar> m_bar;
  Vector2 m_velocity, m_dragStart, m_contentStart, m_lastPosition;
  bool m_dragging = false;
};
