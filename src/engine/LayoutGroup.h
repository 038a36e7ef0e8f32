#pragma once

#include "engine/Component.h"
#include "engine/Geometry.h"

/// What an object asks of the group it stands in; -1 leaves it to the object itself.
class LayoutElement : public Component {
 public:
  Vector2 minimum{-1, -1};
  Vector2 preferred{-1, -1};
  Vector2 flexible{-1, -1};      ///< its share of what is left over
  bool ignored = false;

  BOOST_DESCRIBE_CLASS(LayoutElement, (Component), (minimum, preferred, flexible, ignored), (), ())
};

enum class Corner { UpperLeft, UpperRight, LowerLeft, LowerRight };
enum class Axis { Horizontal, Vertical };
BOOST_DESCRIBE_ENUM(Corner, UpperLeft, UpperRight, LowerLeft, LowerRight)
BOOST_DESCRIBE_ENUM(Axis, Horizontal, Vertical)

/// Places the active children of its object. The values can be changed at any time: what reads a rectangle next
/// sees the new layout.
class LayoutGroup : public Component {
 public:
  const Sides& Padding() const { return m_padding; }
  void SetPadding(const Sides& padding);
  Vector2 Spacing() const { return m_spacing; }
  void SetSpacing(Vector2 spacing);
  /// Where the children stand when there is room left: fractions of it, (0.5, 1) for the upper middle.
  void SetAlignment(Vector2 alignment);

  /// What the group needs, with all children at their smallest and at the size they would like.
  virtual Vector2 MinimumSize() const = 0;
  virtual Vector2 PreferredSize() const = 0;
  virtual void LayOut() = 0;     ///< called by Layout::Settle

  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(LayoutGroup, (Component), (), (), (m_padding, m_spacing, m_alignment))

 protected:
  Sides m_padding;
  Vector2 m_spacing;
  Vector2 m_alignment{0, 1};
};

/// One row or one column.
class LinearGroup : public LayoutGroup {
 public:
  Vector2 MinimumSize() const override;
  Vector2 PreferredSize() const override;
  void LayOut() override;

  BOOST_DESCRIBE_CLASS(LinearGroup, (LayoutGroup), (), (), (m_axis, m_sizesWidth, m_sizesHeight, m_expandsWidth, m_expandsHeight, m_reversed))

 protected:
  Axis m_axis = Axis::Vertical;
  bool m_sizesWidth = false, m_sizesHeight = false;    ///< gives the children their preferred sizes
  bool m_expandsWidth = false, m_expandsHeight = false;  ///< shares what is left among them
  bool m_reversed = false;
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
  void SetCellSize(Vector2 size);
  int Columns() const;                     ///< as many as there are now
  void SetColumns(int columns);            ///< 0: as many as fit
  void SetRows(int rows);
  Vector2 MinimumSize() const override;
  Vector2 PreferredSize() const override;
  void LayOut() override;

  BOOST_DESCRIBE_CLASS(GridGroup, (LayoutGroup), (), (), (m_cellSize, m_columns, m_rows, m_startCorner, m_startAxis))

 private:
  Vector2 m_cellSize{100, 100};
  int m_columns = 0, m_rows = 0;
  Corner m_startCorner = Corner::UpperLeft;
  Axis m_startAxis = Axis::Horizontal;
};

/// Lays out nothing: the children keep what they are given.
class FreeGroup : public LayoutGroup {
 public:
  Vector2 MinimumSize() const override { return {}; }
  Vector2 PreferredSize() const override { return {}; }
  void LayOut() override {}

  BOOST_DESCRIBE_CLASS(FreeGroup, (LayoutGroup), (), (), ())
};

/// Gives its own object the size that its content needs: a text, an image or a group.
class SizeFitter : public Component {
 public:
  enum class Fit { Free, Minimum, Preferred };

  void SetFit(Fit horizontal, Fit vertical);
  void OnActivated() override;

  BOOST_DESCRIBE_CLASS(SizeFitter, (Component), (), (), (m_horizontal, m_vertical))

 private:
  Fit m_horizontal = Fit::Free, m_vertical = Fit::Free;
};
BOOST_DESCRIBE_ENUM(SizeFitter::Fit, Free, Minimum, Preferred)
