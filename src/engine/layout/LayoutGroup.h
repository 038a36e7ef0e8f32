#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/SceneObject.h"

/// What an object asks for along one axis.
struct SizeWish {
  float minimum = 0;
  float preferred = 0;
  float flexible = 0;  ///< its share of what is left over
};

/// A component on which rectangles depend. It can come, go and change at any time: what reads a rectangle
/// next sees the new layout.
class LayoutPart : public Component {
 public:
  /// The enabled one of an object.
  template <class T>
  static T* Of(const SceneObject& object);

  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(LayoutPart, (Component), (), (), ())

 protected:
  template <class Value>
  void Change(Value& member, const Value& value) {
    if (member == value) return;
    member = value;
    MarkStale();
  }
  void MarkStale();
};

template <class T>
T* LayoutPart::Of(const SceneObject& object) {
  for (const auto& component : object.Components())
    if (T* part = dynamic_cast<T*>(component.get()); part && part->IsEnabled()) return part;
  return nullptr;
}

/// What an object asks of the group it stands in and of its own fitter. -1 leaves it to what the object has:
/// a group, a text or a picture.
class LayoutElement : public LayoutPart {
 public:
  Vector2 Minimum() const { return m_minimum; }
  Vector2 Preferred() const { return m_preferred; }
  Vector2 Flexible() const { return m_flexible; }
  bool IsIgnored() const { return m_ignored; }

  void SetMinimum(Vector2 size) { Change(m_minimum, size); }
  void SetPreferred(Vector2 size) { Change(m_preferred, size); }
  void SetIgnored(bool ignored) { Change(m_ignored, ignored); }  ///< stands where it likes, and takes no room

  BOOST_DESCRIBE_CLASS(LayoutElement, (LayoutPart), (), (), (m_minimum, m_preferred, m_flexible, m_ignored))

 private:
  Vector2 m_minimum{-1, -1}, m_preferred{-1, -1}, m_flexible{-1, -1};
  bool m_ignored = false;
};

enum class Corner { UpperLeft, UpperRight, LowerLeft, LowerRight };
BOOST_DESCRIBE_ENUM(Corner, UpperLeft, UpperRight, LowerLeft, LowerRight)

/// Places the active children of its object. It anchors them to its upper left corner; their pivots are
/// theirs.
class LayoutGroup : public LayoutPart {
 public:
  const Sides& Padding() const { return m_padding; }
  void SetPadding(const Sides& padding) { Change(m_padding, padding); }
  Vector2 Spacing() const { return m_spacing; }
  void SetSpacing(Vector2 spacing) { Change(m_spacing, spacing); }
  /// Where the children stand when there is room left: fractions of it, (0.5, 1) for the upper middle.
  void SetAlignment(Vector2 alignment) { Change(m_alignment, alignment); }

  /// What the group needs with all children at the size that they would like.
  Vector2 PreferredSize() const;

  // --- for the layout, which measures from the inside and then places from the outside
  void Measure(Axis axis) { (axis == Axis::Horizontal ? m_width : m_height) = WishAlong(axis); }
  const SizeWish& Measured(Axis axis) const { return axis == Axis::Horizontal ? m_width : m_height; }
  virtual void LayOut(Axis axis) const = 0;
  /// Whether it gives its children their size along the axis, and not only their place.
  virtual bool Sizes(Axis axis) const = 0;

  BOOST_DESCRIBE_CLASS(LayoutGroup, (LayoutPart), (), (), (m_padding, m_spacing, m_alignment))

 protected:
  /// What the children need together, padding included.
  virtual SizeWish WishAlong(Axis axis) const = 0;
  std::vector<SceneObject*> Elements() const;  ///< the children that count
  float PaddingAlong(Axis axis) const;
  /// From the left or upper edge to where the children begin, when they don't need all the room.
  float Start(Axis axis, float unused) const;
  /// The part of what is unused that comes before a child, counted from the left or the top.
  float Before(Axis axis, float unused) const;

  Sides m_padding;
  Vector2 m_spacing;
  Vector2 m_alignment{0, 1};

 private:
  SizeWish m_width, m_height;
};

/// One row or one column.
class LinearGroup : public LayoutGroup {
 public:
  void LayOut(Axis axis) const override;
  bool Sizes(Axis axis) const override { return axis == Axis::Horizontal ? m_sizesWidth : m_sizesHeight; }

  BOOST_DESCRIBE_CLASS(LinearGroup, (LayoutGroup), (), (),
                       (m_axis, m_sizesWidth, m_sizesHeight, m_expandsWidth, m_expandsHeight, m_reversed))

 protected:
  SizeWish WishAlong(Axis axis) const override;

  Axis m_axis = Axis::Vertical;
  bool m_sizesWidth = false, m_sizesHeight = false;      ///< gives the children their preferred sizes
  bool m_expandsWidth = false, m_expandsHeight = false;  ///< shares what is left among them
  bool m_reversed = false;

 private:
  SizeWish WishOf(const SceneObject& child, Axis axis) const;
  void PlaceInLine(const std::vector<SceneObject*>& children) const;
  void PlaceAcross(const std::vector<SceneObject*>& children) const;
};
class HorizontalGroup : public LinearGroup {
 public:
  HorizontalGroup() { m_axis = Axis::Horizontal; }
  BOOST_DESCRIBE_CLASS(HorizontalGroup, (LinearGroup), (), (), ())
};
class VerticalGroup : public LinearGroup {
 public:
  BOOST_DESCRIBE_CLASS(VerticalGroup, (LinearGroup), (), (), ())
};

/// Equal cells, filled row by row or column by column.
class GridGroup : public LayoutGroup {
 public:
  Vector2 CellSize() const { return m_cellSize; }
  void SetCellSize(Vector2 size) { Change(m_cellSize, size); }
  int Columns() const;                                          ///< as many as there are now
  void SetColumns(int columns) { Change(m_columns, columns); }  ///< 0: as many as fit

  void LayOut(Axis axis) const override;
  bool Sizes(Axis) const override { return true; }

  BOOST_DESCRIBE_CLASS(GridGroup, (LayoutGroup), (), (),
                       (m_cellSize, m_columns, m_rows, m_startCorner, m_startAxis))

 protected:
  SizeWish WishAlong(Axis axis) const override;

 private:
  int ColumnsFor(int count) const;
  float Extent(Axis axis, int cells) const;

  Vector2 m_cellSize{100, 100};
  int m_columns = 0, m_rows = 0;
  Corner m_startCorner = Corner::UpperLeft;
  Axis m_startAxis = Axis::Horizontal;
};

/// Lays out nothing: the children keep what they are given.
class FreeGroup : public LayoutGroup {
 public:
  void LayOut(Axis) const override {}
  bool Sizes(Axis) const override { return false; }

  BOOST_DESCRIBE_CLASS(FreeGroup, (LayoutGroup), (), (), ())

 protected:
  SizeWish WishAlong(Axis) const override { return {}; }
};

/// Gives its own object the size that its content needs: a text, an image or a group.
class SizeFitter : public LayoutPart {
 public:
  enum class Fit { Free, Minimum, Preferred };

  void SetFit(Fit horizontal, Fit vertical);
  void SetFit(Axis axis, Fit fit) { Change(axis == Axis::Horizontal ? m_horizontal : m_vertical, fit); }
  void LayOut(Axis axis) const;  ///< for the layout

  BOOST_DESCRIBE_CLASS(SizeFitter, (LayoutPart), (), (), (m_horizontal, m_vertical))

 private:
  Fit m_horizontal = Fit::Free, m_vertical = Fit::Free;
};
BOOST_DESCRIBE_ENUM(SizeFitter::Fit, Free, Minimum, Preferred)
