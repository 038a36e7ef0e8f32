/*
 * Works out an object's rectangle and world matrix from anchors, pivot, size delta, position,
 * scale and rotation. Setters store a value and mark this object and those below it stale; getters
 * that depend on layout settle the layout first, and Settle then computes size and matrix from the
 * parent down. Values that affect layout go through Changed, which also marks the layout stale,
 * while scale, rotation and anchored position leave the layout alone.
 */
#include "engine/scene/Placement.h"

#include "engine/layout/Layout.h"
#include "engine/scene/SceneObject.h"

Vector2 Placement::AnchoredPosition() const {
  // A pending layout may still write this value through PlaceByLayout.
  Layout::Settle();
  return m_anchoredPosition;
}

Vector2 Placement::SizeDelta() const {
  Layout::Settle();
  return m_sizeDelta;
}

void Placement::SetAnchors(Vector2 minimum, Vector2 maximum) {
  if (m_anchorMin == minimum && m_anchorMax == maximum) return;
  m_anchorMin = minimum;
  m_anchorMax = maximum;
  Changed();
}

void Placement::SetPivot(Vector2 pivot) {
  if (m_pivot == pivot) return;
  m_pivot = pivot;
  Changed();
}

void Placement::SetScale(Vector2 scale) {
  if (m_scale == scale) return;
  m_scale = scale;
  MarkStale();
}

void Placement::SetRotation(float degrees) {
  if (m_rotation == degrees) return;
  m_rotation = degrees;
  MarkStale();
}

void Placement::SetAnchoredPosition(Vector2 position) {
  if (m_anchoredPosition == position) return;
  m_anchoredPosition = position;
  MarkStale();
}

void Placement::SetSizeDelta(Vector2 size) {
  if (m_sizeDelta == size) return;
  m_sizeDelta = size;
  Changed();
}

void Placement::SetSize(Vector2 size) {
  // What the anchors alone contribute to the size. In a parent 400 wide with anchors 0 and 1, a
  // delta of -20 gives width 380, so this is 400, and asking for 300 sets the delta to -100.
  const Vector2 stretch = GetRect().Size() - m_sizeDelta;
  SetSizeDelta(size - stretch);
}

void Placement::SetWidth(float width) {
  SetSize({width, Size().y});
}
void Placement::SetHeight(float height) {
  SetSize({Size().x, height});
}

Vector2 Placement::OffsetMin() const {
  return AnchoredPosition() - m_sizeDelta * m_pivot;
}

Vector2 Placement::OffsetMax() const {
  return AnchoredPosition() + m_sizeDelta * (Vector2{1, 1} - m_pivot);
}

void Placement::SetOffsetMin(Vector2 offset) {
  const Vector2 change = offset - OffsetMin();
  // Moves the pivot by the share that keeps the opposite corner in place. With pivot 0.5, width
  // 100 and position 0 the edges are -50 and 50; a new minimum of -30 is a change of 20, which
  // gives position 10 and width 80, so the maximum is still 50.
  const Vector2 position = m_anchoredPosition + change * (Vector2{1, 1} - m_pivot);
  SetSizeDelta(m_sizeDelta - change);
  SetAnchoredPosition(position);
}

void Placement::SetOffsetMax(Vector2 offset) {
  const Vector2 change = offset - OffsetMax();
  const Vector2 position = m_anchoredPosition + change * m_pivot;
  SetSizeDelta(m_sizeDelta + change);
  SetAnchoredPosition(position);
}

void Placement::Stretch(Sides margins) {
  SetAnchors({0, 0}, {1, 1});
  SetOffsetMin({margins.left, margins.bottom});
  // The upper offsets count from the parent's upper right corner, hence the minus signs. Margins
  // of 10 left and 20 right give a size delta of -30, so a parent 400 wide leaves 370.
  SetOffsetMax({-margins.right, -margins.top});
}

Rect Placement::GetRect() const {
  Settle();
  return {-m_pivot.x * m_size.x, -m_pivot.y * m_size.y, m_size.x, m_size.y};
}

// From the parent's pivot to the point that the anchored position counts from.
static Vector2 AnchorPoint(const Rect& parent, Vector2 minimum, Vector2 maximum, Vector2 pivot) {
  // The pivot also picks the point between the two anchors: anchors 0.2 and 0.6 with pivot 0.5
  // give 0.4 of the parent's size. When the anchors are equal the pivot drops out.
  const Vector2 fraction = minimum + (maximum - minimum) * pivot;
  return Vector2{parent.x, parent.y} + parent.Size() * fraction;
}

Vector2 Placement::LocalPosition() const {
  Layout::Settle();
  const SceneObject* parent = m_object.m_parent;
  const Rect outer = parent ? parent->placement.GetRect() : Rect();
  return AnchorPoint(outer, m_anchorMin, m_anchorMax, m_pivot) + m_anchoredPosition;
}

void Placement::SetLocalPosition(Vector2 position) {
  // The anchor point is the same before and after, so the difference in local position can be
  // added to the anchored one.
  SetAnchoredPosition(m_anchoredPosition + position - LocalPosition());
}

Vector2 Placement::Position() const {
  return ToWorld() * Vector2{};
}

void Placement::SetPosition(Vector2 position) {
  const SceneObject* parent = m_object.m_parent;
  // Without a parent, local and world coordinates are the same.
  SetLocalPosition(parent ? parent->placement.ToLocal(position) : position);
}

const Matrix& Placement::ToWorld() const {
  Settle();
  return m_toWorld;
}

Vector2 Placement::ToLocal(Vector2 world) const {
  return ToWorld().Inverse() * world;
}

Placement::Corners Placement::WorldCorners() const {
  const Rect rect = GetRect();
  // GetRect has just settled this object, so the matrix can be read directly.
  return {{m_toWorld * Vector2{rect.XMin(), rect.YMin()}, m_toWorld * Vector2{rect.XMin(), rect.YMax()},
           m_toWorld * Vector2{rect.XMax(), rect.YMax()}, m_toWorld * Vector2{rect.XMax(), rect.YMin()}}};
}

bool Placement::Contains(Vector2 world) const {
  // A scale of 0 on either axis leaves no inverse, so this is tested before ToLocal needs one.
  return ToWorld().Determinant() != 0 && GetRect().Contains(ToLocal(world));
}

void Placement::PlaceByLayout(Axis axis, float fromEdge, float size) {
  const bool horizontal = axis == Axis::Horizontal;
  const float edge = horizontal ? 0 : 1;
  // The vertical distance counts downwards from the upper edge while y points up: 10 from the edge
  // with size 40 and pivot 0.5 puts the pivot at -30.
  const float toPivot = horizontal ? fromEdge + size * m_pivot.x : -fromEdge - size * (1 - m_pivot.y);

  float &anchorMin = Along(m_anchorMin, axis), &anchorMax = Along(m_anchorMax, axis);
  float &position = Along(m_anchoredPosition, axis), &sizeDelta = Along(m_sizeDelta, axis);
  // While the anchors differ, the size delta is not the size, so such a rectangle counts as
  // resized even if the numbers match.
  const bool resized = anchorMin != anchorMax || sizeDelta != size;
  if (!resized && anchorMin == edge && position == toPivot) return;

  anchorMin = anchorMax = edge;
  position = toPivot;
  sizeDelta = size;
  if (resized) m_object.m_layoutStale = true;  // what is below follows in the same settling
  MarkStale();
}

void Placement::FitByLayout(Axis axis, float size) {
  float& sizeDelta = Along(m_sizeDelta, axis);
  // Unlike PlaceByLayout this keeps the anchors, so their share of the size is taken off first.
  const float fitting = size - (Along(Size(), axis) - sizeDelta);
  if (sizeDelta == fitting) return;
  sizeDelta = fitting;
  m_object.m_layoutStale = true;
  MarkStale();
}

void Placement::CopyFrom(const Placement& other) {
  m_anchorMin = other.m_anchorMin;
  m_anchorMax = other.m_anchorMax;
  m_pivot = other.m_pivot;
  m_anchoredPosition = other.m_anchoredPosition;
  m_sizeDelta = other.m_sizeDelta;
  m_scale = other.m_scale;
  m_rotation = other.m_rotation;
  // The cached size and matrix are not copied, since they depend on this object's own parent.
  Changed();
}

void Placement::MarkStale() {
  if (m_stale) return;  // then all below is stale as well
  m_stale = true;
  for (const auto& child : m_object.m_children) child->placement.MarkStale();
}

void Placement::Changed() {
  MarkStale();
  Layout::MarkStale(m_object);
}

void Placement::Settle() const {
  Layout::Settle();
  if (!m_stale) return;
  const SceneObject* parent = m_object.m_parent;
  // Asking the parent for its rectangle settles it first. That is why its matrix can be read
  // directly below, and why a settled object has no stale parent, which MarkStale relies on to
  // stop early.
  const Rect outer = parent ? parent->placement.GetRect() : Rect();
  // With a parent 400 wide, anchors 0.25 and 0.75 and a delta of -20, the width is 200 - 20 = 180.
  m_size = outer.Size() * (m_anchorMax - m_anchorMin) + m_sizeDelta;
  const Vector2 position = AnchorPoint(outer, m_anchorMin, m_anchorMax, m_pivot) + m_anchoredPosition;
  const Matrix toParent = Matrix::Of(position, m_rotation, m_scale);
  m_toWorld = parent ? parent->placement.m_toWorld * toParent : toParent;
  m_stale = false;
}
