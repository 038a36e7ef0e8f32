/*
 * Works out how much room objects ask for along an axis, and places the children of groups
 * accordingly. Layout drives it one axis at a time: wishes are gathered from the inside out, from
 * content, elements and nested groups, and then LayOut hands out the room from the outside in.
 * Measuring and placing share Elements and, in rows and columns, WishOf, so both reckon with the
 * same children and sizes. Vertical results may depend on widths, which are therefore settled
 * first.
 */
#include "engine/layout/LayoutGroup.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/layout/Layout.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(LayoutPart)
REGISTER_TYPE(LayoutElement)
REGISTER_TYPE(LayoutGroup)
REGISTER_TYPE(LinearGroup)
REGISTER_TYPE(HorizontalGroup)
REGISTER_TYPE(VerticalGroup)
REGISTER_TYPE(GridGroup)
REGISTER_TYPE(FreeGroup)
REGISTER_TYPE(SizeFitter)

// --- what objects ask for

static SizeWish ContentWish(const SceneObject& object, Axis axis) {
  // A nested group answers with its stored measurement, so it has to be measured before the group
  // around it.
  if (const auto* group = LayoutPart::Of<LayoutGroup>(object)) return group->Measured(axis);
  const auto* graphic = LayoutPart::Of<Graphic>(object);
  if (!graphic) return {};
  // A height may depend on the width, which is final by the vertical pass; in the horizontal one
  // there is none to give yet.
  const float width = axis == Axis::Vertical ? object.placement.Size().x : 0;
  return {0, Along(graphic->PreferredSize(width), axis), 0};
}

static SizeWish WishOf(const SceneObject& object, Axis axis) {
  SizeWish wish = ContentWish(object, axis);
  if (const auto* element = LayoutPart::Of<LayoutElement>(object)) {
    const auto override = [&](float& value, Vector2 asked) {
      // A negative value leaves the content's wish alone, while 0 counts as a real demand.
      if (Along(asked, axis) >= 0) value = Along(asked, axis);
    };
    override(wish.minimum, element->Minimum());
    override(wish.preferred, element->Preferred());
    override(wish.flexible, element->Flexible());
  }
  // Comes after the overrides: a minimum of 80 lifts a preferred 50 to 80, so shrinking never has
  // to work with a negative difference.
  wish.preferred = std::max(wish.preferred, wish.minimum);
  return wish;
}

static bool IsIgnored(const SceneObject& object) {
  const auto* element = LayoutPart::Of<LayoutElement>(object);
  return element && element->IsIgnored();
}

void LayoutPart::OnActivated() {
  MarkStale();
}
void LayoutPart::OnDeactivated() {
  MarkStale();
}
void LayoutPart::MarkStale() {
  Layout::MarkStale(Owner());
}

// --- groups

Vector2 LayoutGroup::PreferredSize() const {
  // The stored wishes may be out of date until the layout has settled.
  Layout::Settle();
  return {m_width.preferred, m_height.preferred};
}

std::vector<SceneObject*> LayoutGroup::Elements() const {
  std::vector<SceneObject*> elements;
  elements.reserve(Owner().Children().size());
  for (const auto& child : Owner().Children()) {
    // A child left out here takes up neither a place nor spacing.
    if (child->IsActiveSelf() && !child->IsBeingDestroyed() && !IsIgnored(*child))
      elements.push_back(child.get());
  }
  return elements;
}

float LayoutGroup::PaddingAlong(Axis axis) const {
  return axis == Axis::Horizontal ? m_padding.left + m_padding.right : m_padding.top + m_padding.bottom;
}

float LayoutGroup::Start(Axis axis, float unused) const {
  return (axis == Axis::Horizontal ? m_padding.left : m_padding.top) + Before(axis, unused);
}

float LayoutGroup::Before(Axis axis, float unused) const {
  // The vertical alignment counts from the bottom, places from the top: with 40 unused and an
  // alignment of 0.25, 30 go above. A negative amount spreads the overflow in the same proportion.
  return unused * (axis == Axis::Horizontal ? m_alignment.x : 1 - m_alignment.y);
}

// --- rows and columns

SizeWish LinearGroup::WishOf(const SceneObject& child, Axis axis) const {
  // A child that the group does not size asks for exactly the size it has, and so cannot shrink.
  const float size = Sizes(axis) ? 0 : Along(child.placement.Size(), axis);
  SizeWish wish = Sizes(axis) ? ::WishOf(child, axis) : SizeWish{size, size, 0};
  if (axis == Axis::Horizontal ? m_expandsWidth : m_expandsHeight)
    wish.flexible = std::max(wish.flexible, 1.f);
  return wish;
}

SizeWish LinearGroup::WishAlong(Axis axis) const {
  SizeWish total;
  const auto children = Elements();
  for (const SceneObject* child : children) {
    const SizeWish wish = WishOf(*child, axis);
    // Along the line wishes add up; across it the largest one decides.
    if (axis == m_axis)
      total = {total.minimum + wish.minimum, total.preferred + wish.preferred,
               total.flexible + wish.flexible};
    else
      total = {std::max(total.minimum, wish.minimum), std::max(total.preferred, wish.preferred),
               std::max(total.flexible, wish.flexible)};
  }
  float around = PaddingAlong(axis);
  if (axis == m_axis && !children.empty()) around += Along(m_spacing, axis) * float(children.size() - 1);
  // The flexible part is a weight and no length, so padding and spacing stay out of it.
  return {total.minimum + around, total.preferred + around, total.flexible};
}

void LinearGroup::LayOut(Axis axis) const {
  auto children = Elements();
  if (axis != m_axis) return PlaceAcross(children);
  if (m_reversed) std::reverse(children.begin(), children.end());
  PlaceInLine(children);
}

void LinearGroup::PlaceInLine(const std::vector<SceneObject*>& children) const {
  const SizeWish& total = Measured(m_axis);
  const float room = Along(Place().Size(), m_axis);
  const float unused = std::max(room - total.preferred, 0.f);
  // With too little room all shrink alike, down to their smallest.
  const float yielding = total.preferred - total.minimum;
  // Preferred 300, minimum 200 and room for 250 give 0.5: each child gives up half of what lies
  // between its two sizes. Padding and spacing are in both totals and cancel out.
  const float shrunk = yielding > 0 ? std::clamp((total.preferred - room) / yielding, 0.f, 1.f) : 0;

  // Flexible children use up the spare room themselves, which leaves nothing to align.
  float at = Start(m_axis, total.flexible > 0 ? 0 : unused);
  for (SceneObject* child : children) {
    const SizeWish wish = WishOf(*child, m_axis);
    float slot = wish.preferred - (wish.preferred - wish.minimum) * shrunk;
    // With 90 unused, weights of 1 and 2 receive 30 and 60.
    if (total.flexible > 0) slot += unused * wish.flexible / total.flexible;
    const float size = Sizes(m_axis) ? slot : wish.preferred;
    // A child that keeps its own size is aligned within its slot, and the next one still starts
    // after the whole slot.
    child->placement.PlaceByLayout(m_axis, at + Before(m_axis, slot - size), size);
    at += slot + Along(m_spacing, m_axis);
  }
}

void LinearGroup::PlaceAcross(const std::vector<SceneObject*>& children) const {
  const Axis axis = Across(m_axis);
  const float room = Along(Place().Size(), axis) - PaddingAlong(axis);
  for (SceneObject* child : children) {
    const SizeWish wish = WishOf(*child, axis);
    float size = wish.preferred;
    // The minimum wins even over the room: preferred 140 and minimum 120 in a room of 100 end as
    // 120, and the 20 too many are spread by the alignment.
    if (Sizes(axis)) size = std::max(wish.flexible > 0 ? room : std::min(size, room), wish.minimum);
    child->placement.PlaceByLayout(axis, Start(axis, room - size), size);
  }
}

// --- grids

static int LinesFor(int count, int perLine) {
  // Rounds up, so 7 cells at 3 a line need 3 lines. The line must hold at least one, which the
  // callers see to.
  return count / perLine + (count % perLine > 0);
}

int GridGroup::Columns() const {
  return ColumnsFor(int(Elements().size()));
}

int GridGroup::ColumnsFor(int count) const {
  // A fixed number of columns goes before a fixed number of rows; with neither, the present width
  // decides. The result is at least 1, since it serves as a divisor.
  if (m_columns > 0) return m_columns;
  if (m_rows > 0) return std::max(LinesFor(count, m_rows), 1);
  const float pitch = m_cellSize.x + m_spacing.x, room = Place().Size().x - PaddingAlong(Axis::Horizontal);
  constexpr float ROUNDING = 0.001f;
  // Written this way round, the test catches NaN as well as a pitch of zero or less.
  if (!(pitch > 0)) return std::max(count, 1);
  constexpr float MOST = 1e6f;
  // The last column needs no spacing after it, so one is added to the room: cells of 100 with
  // spacing 10 fit three times into 320, as 330 / 110. The small addition keeps a rounding error
  // from costing a column.
  const float fitting = (room + m_spacing.x + ROUNDING) / pitch;
  // The limit keeps the conversion within the range of int.
  return fitting > 1 ? int(std::min(fitting, MOST)) : 1;
}

float GridGroup::Extent(Axis axis, int cells) const {
  return cells > 0
             ? float(cells) * (Along(m_cellSize, axis) + Along(m_spacing, axis)) - Along(m_spacing, axis)
             : 0;
}

SizeWish GridGroup::WishAlong(Axis axis) const {
  const int count = int(Elements().size());
  int smallest, preferred;
  if (axis == Axis::Vertical) {
    // A fixed number of rows keeps its height even when the children fill fewer. Otherwise the
    // rows follow from the columns, which may depend on the width placed before.
    smallest = preferred = m_columns == 0 && m_rows > 0 ? m_rows : LinesFor(count, ColumnsFor(count));
  } else if (m_columns > 0 || m_rows > 0) {
    smallest = preferred = ColumnsFor(count);
  } else {  // any number will do; a square looks best
    smallest = std::min(count, 1);
    // 7 children prefer 3 columns, the root of 7 rounded up.
    preferred = int(std::ceil(std::sqrt(float(count))));
  }
  return {PaddingAlong(axis) + Extent(axis, smallest), PaddingAlong(axis) + Extent(axis, preferred), 0};
}

void GridGroup::LayOut(Axis axis) const {
  const auto children = Elements();
  if (children.empty()) return;
  const int count = int(children.size()), columns = ColumnsFor(count);
  // A line runs along the start axis: it is as long as there are columns, or else as there are
  // rows.
  const int perLine = m_startAxis == Axis::Horizontal ? columns
                      : m_columns == 0 && m_rows > 0  ? m_rows
                                                      : LinesFor(count, columns);
  const bool alongLines = axis == m_startAxis;
  // Only the cells in use are aligned: 2 children in lines of 4 count as 2 cells along the line.
  const int used = alongLines ? std::min(perLine, count) : LinesFor(count, perLine);
  const bool fromEnd = axis == Axis::Horizontal
                           ? m_startCorner == Corner::UpperRight || m_startCorner == Corner::LowerRight
                           : m_startCorner == Corner::LowerLeft || m_startCorner == Corner::LowerRight;

  const float room = Along(Place().Size(), axis) - PaddingAlong(axis);
  const float start = Start(axis, room - Extent(axis, used));
  const float cell = Along(m_cellSize, axis), pitch = cell + Along(m_spacing, axis);
  for (int i = 0; i < count; ++i) {
    const int place = alongLines ? i % perLine : i / perLine;
    // With lines of 3, the fourth child (i = 3) has place 0 in the second line; counted from the
    // end, that becomes slot 2.
    children[i]->placement.PlaceByLayout(axis, start + float(fromEnd ? used - 1 - place : place) * pitch,
                                         cell);
  }
}

// --- fitters

/// Then the group has the last word, and fitting would only move the object to and fro.
static bool IsSizedByGroup(const SceneObject& object, Axis axis) {
  const SceneObject* parent = object.Parent();
  const auto* group = parent ? LayoutPart::Of<LayoutGroup>(*parent) : nullptr;
  return group && group->Sizes(axis) && !IsIgnored(object);
}

void SizeFitter::SetFit(Fit horizontal, Fit vertical) {
  Change(m_horizontal, horizontal);
  Change(m_vertical, vertical);
}

void SizeFitter::LayOut(Axis axis) const {
  const Fit fit = axis == Axis::Horizontal ? m_horizontal : m_vertical;
  // Fitting happens during measuring, after the object's own group is measured and before its
  // parent's, so a parent that leaves sizes alone reckons with the fitted one.
  if (fit == Fit::Free || IsSizedByGroup(Owner(), axis)) return;
  const SizeWish wish = WishOf(Owner(), axis);
  Place().FitByLayout(axis, fit == Fit::Minimum ? wish.minimum : wish.preferred);
}
