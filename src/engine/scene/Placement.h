#pragma once

#include "engine/core/Geometry.h"

class SceneObject;

/// Where an object's rectangle lies in its parent's. y points up.
///
/// The anchors are fractions of the parent's rectangle. When both are equal, `size` is the rectangle's size
/// and `position` leads from the anchor to its pivot; when they differ, it stretches with the parent and
/// `size` is what it has more. Setting values never lays out; reading a rectangle or a place lays out what is
/// stale.
class Placement {
 public:
  explicit Placement(SceneObject& object) : m_object(object) {}
  Placement(const Placement&) = delete;

  Vector2 AnchorMin() const { return m_anchorMin; }
  Vector2 AnchorMax() const { return m_anchorMax; }
  bool IsStretched() const { return m_anchorMin != m_anchorMax; }  ///< its size follows the parent's
  Vector2 Pivot() const { return m_pivot; }
  Vector2 Scale() const { return m_scale; }
  float Rotation() const { return m_rotation; }  ///< degrees, counter-clockwise
  Vector2 AnchoredPosition() const;              ///< from the anchors' reference point to the pivot
  Vector2 SizeDelta() const;

  void SetAnchors(Vector2 minimum, Vector2 maximum);
  void SetPivot(Vector2 pivot);
  void SetScale(Vector2 scale);
  void SetScale(float scale) { SetScale({scale, scale}); }
  void SetRotation(float degrees);
  void SetAnchoredPosition(Vector2 position);
  void SetSizeDelta(Vector2 size);
  /// Changes the size deltas so that the rectangle gets this size in the parent as it is now.
  void SetSize(Vector2 size);
  void SetWidth(float width);
  void SetHeight(float height);

  /// From the anchored corners of the parent to those of the rectangle.
  Vector2 OffsetMin() const;
  Vector2 OffsetMax() const;
  void SetOffsetMin(Vector2 offset);
  void SetOffsetMax(Vector2 offset);
  /// Fills the parent but for these margins.
  void Stretch(Sides margins = {});

  /// In the object's own space, which begins at the pivot: x is -pivot.x * width.
  Rect GetRect() const;
  Vector2 Size() const { return GetRect().Size(); }

  Vector2 LocalPosition() const;  ///< from the parent's pivot to this one
  void SetLocalPosition(Vector2 position);
  Vector2 Position() const;  ///< of the pivot in the world, which is the screen in pixels
  void SetPosition(Vector2 position);

  const Matrix& ToWorld() const;  ///< from the object's own space
  Vector2 ToWorld(Vector2 local) const { return ToWorld() * local; }
  Vector2 ToLocal(Vector2 world) const;
  /// The rectangle's corners in the world: lower left, upper left, upper right, lower right.
  struct Corners {
    Vector2 corner[4];
  };
  Corners WorldCorners() const;
  bool Contains(Vector2 world) const;

  // --- for layouts and the scene
  /// Puts the rectangle so far from the parent's left or upper edge, to which it is anchored from then on.
  void PlaceByLayout(Axis axis, float fromEdge, float size);
  void FitByLayout(Axis axis, float size);
  void CopyFrom(const Placement& other);
  void MarkStale();  ///< its place in the world has to be worked out again, and that of all below

 private:
  void Settle() const;  // lays out what is stale, then works out size and matrix
  void Changed();       // a value that layouts care about was set

  SceneObject& m_object;
  Vector2 m_anchorMin{0.5f, 0.5f}, m_anchorMax{0.5f, 0.5f}, m_pivot{0.5f, 0.5f};
  Vector2 m_anchoredPosition, m_sizeDelta{100, 100}, m_scale{1, 1};
  float m_rotation = 0;
  mutable bool m_stale = true;
  mutable Vector2 m_size;
  mutable Matrix m_toWorld;
  friend class SceneObject;
};
