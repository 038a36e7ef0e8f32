#include "engine/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Input.h"

REGISTER_TYPE(ScrollBar)
REGISTER_TYPE(ScrollView)

namespace {

constexpr Axis AXES[] = {Axis::Horizontal, Axis::Vertical};
constexpr float ROUNDING = 0.01f;      // by which content may exceed the view and still fit
constexpr float WHEEL_STEP = 100;      // canvas pixels a notch
constexpr float GIVE = 0.5f;           // of the view's length, how far an end gives way at most
constexpr float SPRING = 12;           // per second: how soon it is back
constexpr float SLOWEST = 1;           // pixels a second, below which the content rests
constexpr float FAST = 200;            // above it, a tap only holds the content
constexpr float SHORTEST_KNOB = 0.1f;  // of the bar
constexpr float FLICK_TIME = 0.15f;    // seconds: what the finger did before has no part in a flick

}  // namespace

// --- the bar

void ScrollBar::SetValue(float value, float shownFraction) {
  m_value = value;
  m_shownFraction = std::clamp(shownFraction, SHORTEST_KNOB, 1.f);
  if (!m_knob) return;
  const float start = std::clamp(value, 0.f, 1.f) * (1 - m_shownFraction);
  Placement& knob = m_knob->placement;
  Vector2 low = knob.AnchorMin(), high = knob.AnchorMax();
  Along(low, m_axis) = start;
  Along(high, m_axis) = start + m_shownFraction;
  knob.SetAnchors(low, high);
}

void ScrollBar::OnDrag(const PointerEvent& event) {
  if (!IsInteractable() || !m_knob || m_shownFraction == 1) return;
  const Placement& bar = m_knob->Parent()->placement;
  const Vector2 moved = bar.ToLocal(event.position) - bar.ToLocal(event.position - event.delta);
  const float way = Along(bar.Size(), m_axis) * (1 - m_shownFraction);
  if (way <= 0) return;
  SetValue(std::clamp(m_value + Along(moved, m_axis) / way, 0.f, 1.f), m_shownFraction);
  onChange(m_value);
}

// --- where the content is

/// How the content lies in the view along one axis, in the view's own units.
struct ScrollView::Track {
  float view = 0;     ///< its length
  float hidden = 0;   ///< what the content has more
  float at = 0;       ///< from the view's left or lower edge to the content's
  float resting = 0;  ///< the same for content that fits, as its pivot says

  bool Fits() const { return hidden <= ROUNDING; }
  /// The nearest place where nothing beyond an end is seen.
  float Within(float place) const { return Fits() ? resting : std::clamp(place, -hidden, 0.f); }
};

ScrollView::Track ScrollView::TrackAlong(Axis axis) const {
  if (!m_content) return {};
  const Placement& content = m_content->placement;
  const float scale = Along(content.Scale(), axis), pivot = Along(content.Pivot(), axis);
  const float length = Along(content.Size(), axis) * scale;
  const Rect view = Viewport().placement.GetRect();

  Track track;
  track.view = Along(view.Size(), axis);
  track.hidden = length - track.view;
  track.at = Along(content.LocalPosition(), axis) - length * pivot - Along({view.x, view.y}, axis);
  track.resting = -track.hidden * pivot;
  return track;
}

SceneObject& ScrollView::Viewport() const {
  SceneObject* parent = m_content ? m_content->Parent() : nullptr;
  return parent ? *parent : Owner();
}

Vector2 ScrollView::NormalisedPosition() const {
  const Track x = TrackAlong(Axis::Horizontal), y = TrackAlong(Axis::Vertical);
  return {x.Fits() ? 0 : -x.at / x.hidden, y.Fits() ? 1 : -y.at / y.hidden};
}

void ScrollView::SetNormalisedPosition(Vector2 position) {
  for (const Axis axis : AXES) SetNormalisedPosition(axis, Along(position, axis));
}

void ScrollView::SetNormalisedPosition(Axis axis, float position) {
  Along(m_velocity, axis) = 0;
  if (!m_dragging) m_strides.clear();
  const Track track = TrackAlong(axis);
  if (!track.Fits())
    Move(axis, -position * track.hidden - track.at);
  else if (IsMovable(axis))
    Move(axis, track.resting - track.at);
}

void ScrollView::ScrollTo(const SceneObject& child) {
  Stop();
  const Placement& view = Viewport().placement;
  const Vector2 center = view.ToLocal(child.placement.ToWorld(child.placement.GetRect().Center()));
  const Vector2 way = view.GetRect().Center() - center;
  for (const Axis axis : AXES)
    if (CanScroll(axis)) MoveWithinEnds(axis, Along(way, axis));
}

void ScrollView::Move(Axis axis, float distance) {
  if (distance == 0 || !std::isfinite(distance) || !m_content) return;
  Vector2 position = m_content->placement.AnchoredPosition();
  Along(position, axis) += distance;
  m_content->placement.SetAnchoredPosition(position);
}

void ScrollView::MoveWithinEnds(Axis axis, float distance) {
  const Track track = TrackAlong(axis);
  Move(axis, track.Within(track.at + distance) - track.at);
}

bool ScrollView::CanScroll(Axis axis) const {
  return IsMovable(axis) && !TrackAlong(axis).Fits();
}

// --- what the player does

/// Null when neither this view nor one around it can.
ScrollView* ScrollView::NearestThatScrolls(Axis axis) {
  for (ScrollView* view = this; view; view = view->GetComponentInAncestors<ScrollView>())
    if (view->IsEnabled() && view->CanScroll(axis)) return view;
  return nullptr;
}

static Axis MainDirection(Vector2 way) {
  return std::abs(way.x) > std::abs(way.y) ? Axis::Horizontal : Axis::Vertical;
}

void ScrollView::OnDragBegin(const PointerEvent& event) {
  if (m_dragging) {
    m_nextPointer = event.pointer;
    return;
  }
  ScrollView* taker = NearestThatScrolls(MainDirection(event.position - event.pressPosition));
  m_outer = taker == this ? nullptr : taker;
  if (m_outer) return PassOn(&Component::OnDragBegin, event);

  m_dragging = true;
  m_pointer = event.pointer;
  m_velocity = m_dragged = {};
  m_strides = {Stride{}};  // as long as there are any, the finger decides
  onDragBegin();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (m_outer) return PassOn(&Component::OnDrag, event);
  if (!m_dragging || event.pointer != m_pointer) return;
  const Placement& view = Viewport().placement;
  const Vector2 way = view.ToLocal(event.position) - view.ToLocal(event.position - event.delta);
  for (const Axis axis : AXES)
    if (CanScroll(axis)) DragAlong(axis, Along(way, axis));
}

void ScrollView::OnDragEnd(const PointerEvent& event) {
  if (m_outer) return PassOn(&Component::OnDragEnd, event);
  if (event.pointer == m_nextPointer) m_nextPointer.reset();
  if (!m_dragging || event.pointer != m_pointer) return;
  if (const auto next = std::exchange(m_nextPointer, {})) {
    m_pointer = *next;
    return;
  }
  m_dragging = false;
  onDragEnd();
}

/// To all that listens on the object of the outer view, which knows whose finger it follows.
void ScrollView::PassOn(void (Component::*hook)(const PointerEvent&), const PointerEvent& event) {
  const auto components = m_outer->Owner().Components();
  for (const auto& component : components)
    if (component->IsEnabled() && component->Hooks() & HookDrag)
      Guarded([&] { (component.get()->*hook)(event); }, component.get());
}

/// Beyond an end the content follows the finger ever more slowly.
void ScrollView::DragAlong(Axis axis, float distance) {
  const Track track = TrackAlong(axis);
  const float limit = track.view * GIVE;
  const float end = track.Within(track.at), beyond = track.at - end;
  const float finger = end + beyond * limit / std::max(limit - std::abs(beyond), 1.f) + distance;

  const float newEnd = track.Within(finger), newBeyond = finger - newEnd;
  const float given = m_elastic ? newBeyond * limit / (limit + std::abs(newBeyond)) : 0;
  const float moved = newEnd + given - track.at;
  Move(axis, moved);
  Along(m_dragged, axis) += moved;
}

/// A wheel that turns in one direction moves the content in the other when there is nothing else to move.
void ScrollView::OnWheel(const PointerEvent& event) {
  const Axis turned = MainDirection(event.wheel);
  const float toStart = (turned == Axis::Vertical ? event.wheel.y : -event.wheel.x) * WHEEL_STEP;
  for (const Axis axis : {turned, Across(turned)})
    if (ScrollView* view = NearestThatScrolls(axis))
      return view->MoveWithinEnds(axis, (axis == Axis::Vertical ? -toStart : toStart) * view->sensitivity);
}

void ScrollView::Stop() {
  m_velocity = {};
  m_strides.clear();
  m_nextPointer.reset();
  if (!std::exchange(m_dragging, false)) return;
  onDragEnd();
}

void ScrollView::OnDeactivated() {
  Stop();
}

// --- what goes on by itself

void ScrollView::OnCreate() {
  if (!m_bar) return;
  m_bar->onChange.Add(*this, [this](float value) { SetNormalisedPosition(m_bar->GetAxis(), value); });
}

static bool IsDraggedBy(int id) {
  const auto pointers = Input::Pointers();
  return std::any_of(pointers.begin(), pointers.end(),
                     [&](const auto& p) { return p.pointer == id && p.isDragging; });
}

void ScrollView::OnLateFrame() {
  HoldWhenTouched();
  if (m_dragging && !IsDraggedBy(m_pointer)) Stop();  // it was switched off when the finger left
  const float seconds = Clock::UnscaledDelta();
  if (!m_strides.empty())
    MeasureVelocity(seconds);
  else
    for (const Axis axis : AXES) Glide(axis, seconds);
  TellPosition();
}

/// Whatever lies under the finger: that hears the press, not the view.
void ScrollView::HoldWhenTouched() {
  if (m_velocity == Vector2()) return;
  for (const PointerEvent& pointer : Input::Pointers()) {
    if (!pointer.wentDown || !pointer.hovered || !pointer.hovered->IsChildOf(Viewport())) continue;
    if (m_velocity.Length() > FAST) Input::CancelPress(pointer.pointer);
    m_velocity = {};
    return;
  }
}

/// By the clock, and not by frames: a slow phone has only one or two for a flick, and what the finger did in
/// the frame in which it was lifted may be all of it.
void ScrollView::MeasureVelocity(float seconds) {
  if (seconds <= 0) return;
  m_strides.push_front({std::exchange(m_dragged, {}), seconds});
  Vector2 way;
  float timeLeft = FLICK_TIME;
  size_t count = 0;
  for (; count < m_strides.size() && timeLeft > 0; ++count) {
    const Stride& stride = m_strides[count];
    way += stride.way * std::min(timeLeft / stride.seconds, 1.f);
    timeLeft -= stride.seconds;
  }
  m_strides.resize(m_dragging ? count : 0);
  m_velocity = way / FLICK_TIME;
}

/// One step of a critically damped spring, exact for any length of time. Gives how far it is stretched then.
static float SpringBack(float stretched, float& velocity, float seconds) {
  const float pull = velocity + SPRING * stretched, left = std::exp(-SPRING * seconds);
  const float now = (stretched + pull * seconds) * left;
  velocity = (velocity - SPRING * pull * seconds) * left;
  if (std::abs(now) > 0.5f || std::abs(velocity) > SPRING) return now;
  return velocity = 0;
}

void ScrollView::Glide(Axis axis, float seconds) {
  float& velocity = Along(m_velocity, axis);
  if (!IsMovable(axis)) velocity = 0;
  if (!IsMovable(axis)) return;

  const Track track = TrackAlong(axis);
  const bool gives = m_elastic && !track.Fits();
  const float end = track.Within(track.at), beyond = track.at - end;
  const bool isBeyond = std::abs(beyond) > ROUNDING;
  if (velocity == 0 && !isBeyond) return;
  if (gives && isBeyond) return Move(axis, SpringBack(beyond, velocity, seconds) - beyond);

  velocity *= std::pow(m_deceleration, seconds);
  if (std::abs(velocity) < SLOWEST) velocity = 0;
  const float wanted = track.at + velocity * seconds;
  const float place = gives ? wanted : track.Within(wanted);
  if (place != wanted) velocity = 0;
  Move(axis, place - track.at);
}

void ScrollView::TellPosition() {
  const Vector2 position = NormalisedPosition();
  if (m_bar) {
    const Track track = TrackAlong(m_bar->GetAxis());
    m_bar->SetValue(Along(position, m_bar->GetAxis()),
                    track.Fits() ? 1 : track.view / (track.view + track.hidden));
  }
  if (std::exchange(m_toldPosition, position).value_or(position) != position) onScroll(position);
}
