#pragma once

#include <deque>
#include <optional>

#include "engine/widgets/Control.h"

/// Tells and sets the vertical (or horizontal) position of a scroll view.
class ScrollBar : public Control {
 public:
  WidgetEvent<float> onChange;  ///< the player has moved it

  float GetValue() const { return m_value; }  ///< as the view's normalised position
  void SetValue(float value, float shownFraction);
  Axis GetAxis() const { return m_axis; }
  void OnDrag(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(ScrollBar, (Control), (onChange), (), (m_knob, m_axis))

 private:
  Ref<SceneObject> m_knob;  ///< its length shows how much of the content is in view
  Axis m_axis = Axis::Vertical;
  float m_value = 1, m_shownFraction = 1;
};

/// Content larger than the object in which it lies, moved by dragging, by the wheel or by code. A drag goes
/// to the nearest view that can scroll in its main direction.
class ScrollView : public Component {
 public:
  WidgetEvent<Vector2> onScroll;  ///< the normalised position has changed
  WidgetEvent<> onDragBegin, onDragEnd;
  bool horizontal = false, vertical = true;  ///< where the player can move it
  float sensitivity = 1;                     ///< of the wheel

  SceneObject* Content() const { return m_content.get(); }
  SceneObject& Viewport() const;  ///< the content's parent
  /// 0 (left, bottom) to 1 (right, top), and beyond while an end gives way; for each axis also where it can't
  /// be dragged. When the content is not larger than the view it is 0 horizontally and 1 vertically.
  Vector2 NormalisedPosition() const;
  void SetNormalisedPosition(Vector2 position);           ///< ends a glide, but no drag
  void SetNormalisedPosition(Axis axis, float position);  ///< leaves the other axis as it is
  void ScrollTo(const SceneObject& child);                ///< into the middle of the view where there is room
  Vector2 Velocity() const { return m_velocity; }         ///< of the content, in a second of real time
  void SetVelocity(Vector2 velocity) { m_velocity = velocity; }
  void Stop();  ///< also ends a drag
  bool IsDragging() const { return m_dragging; }

  void OnCreate() override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnWheel(const PointerEvent& event) override;
  void OnLateFrame() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(ScrollView, (Component),
                       (onScroll, onDragBegin, onDragEnd, horizontal, vertical, sensitivity), (),
                       (m_content, m_elastic, m_deceleration, m_bar))

 private:
  struct Track;
  struct Stride {
    Vector2 way;
    float seconds;
  };
  Track TrackAlong(Axis axis) const;
  bool IsMovable(Axis axis) const { return axis == Axis::Horizontal ? horizontal : vertical; }
  bool CanScroll(Axis axis) const;
  ScrollView* NearestThatScrolls(Axis axis);
  void PassOn(void (Component::*hook)(const PointerEvent&), const PointerEvent& event);
  void Move(Axis axis, float distance);
  void MoveWithinEnds(Axis axis, float distance);
  void DragAlong(Axis axis, float distance);
  void MeasureVelocity(float seconds);
  void Glide(Axis axis, float seconds);
  void HoldWhenTouched();
  void TellPosition();

  Ref<SceneObject> m_content;
  bool m_elastic = true;          ///< gives way beyond the ends and springs back
  float m_deceleration = 0.135f;  ///< of the velocity, what is left after a second
  Ref<ScrollBar> m_bar;

  Vector2 m_velocity;
  int m_pointer = 0;  // which drags it
  bool m_dragging = false;
  std::optional<int> m_nextPointer;  // which drags it, too, and takes over
  Vector2 m_dragged;                 // since the last frame
  std::deque<Stride> m_strides;      // a frame of the drag each, the last one first
  Ref<ScrollView> m_outer;           // which a drag across this one moves
  std::optional<Vector2> m_toldPosition;
};
