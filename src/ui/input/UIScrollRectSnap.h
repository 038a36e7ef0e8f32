#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

class GridGroup;
class ScrollView;

/// Brings the scroll view on its object, whose content is one row or column of equal cells, to rest on a
/// cell.
///
/// For a view that the player flings, wire its "onScroll" to OnValueChanged. For one that code turns with
/// Index, set `lockByIndex` and wire nothing. Cells count from the left, or from the bottom.
class UIScrollRectSnap : public Component {
 public:
  Ref<GridGroup> gridLayoutGroup;
  bool lockByIndex = false;  ///< always heads for `index`, not for the cell at which a fling ends
  float minSpeed = 80;       ///< a fling that is faster runs on
  float snapSpeed = 8;       ///< the part of the way left that it would make in a second

  void OnStart() override;
  void OnFrame() override;

  int index() const { return m_index; }
  void Index(int index);  ///< kept within the cells
  void LockByIndex(bool lock) { lockByIndex = lock; }
  void OnValueChanged(Vector2 position);

  int Elements() const;                 ///< the active cells
  Vector2 SingleCell() const;           ///< from one to the next
  Vector2 ElementSize() const;          ///< of all, without the gaps
  Vector2 ScrollRectDimension() const;  ///< of the view
  Vector2 TotalDelta() const;           ///< how far the content can scroll
  Vector2 NormalizedPosition() const;   ///< one cell's part of that

  BOOST_DESCRIBE_CLASS(UIScrollRectSnap, (Component),
                       (gridLayoutGroup, lockByIndex, minSpeed, snapSpeed, Index, LockByIndex,
                        OnValueChanged),
                       (), ())

 private:
  Vector2 RestOf(int cell) const { return NormalizedPosition() * float(cell); }
  void AimAtNearest(Axis axis, float position);
  void Approach(Axis axis, float goal);

  Ref<ScrollView> m_scrollRect;
  int m_index = 0;
  Vector2 m_target;  // where the last scroll has chosen to rest
};
