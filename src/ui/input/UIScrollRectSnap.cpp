/*
 * Pulls a scroll view to the resting place of one cell, in normalised positions. While the view
 * scrolls, OnValueChanged picks the nearest cell and keeps its place in m_target; once the drag is
 * over and the speed is down to minSpeed, OnFrame brings both axes closer frame by frame. With
 * lockByIndex the goal comes from m_index instead, and the speed is not waited for.
 */
#include "ui/input/UIScrollRectSnap.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/text/Numbers.h"

REGISTER_TYPE(UIScrollRectSnap)

static constexpr float HARDLY = 1e-5f;

void UIScrollRectSnap::OnStart() {
  m_scrollRect = GetComponent<ScrollView>();
  if (!m_scrollRect) return;
  Index(0);
  m_scrollRect->SetNormalisedPosition(RestOf(m_index));
}

void UIScrollRectSnap::OnFrame() {
  if (!m_scrollRect || m_scrollRect->IsDragging()) return;
  if (!lockByIndex && m_scrollRect->Velocity().Length() > minSpeed) return;
  // The locked goal is worked out anew in each frame, so it follows a change in the number of
  // cells.
  const Vector2 goal = lockByIndex ? RestOf(m_index) : m_target;
  Approach(Axis::Horizontal, goal.x);
  Approach(Axis::Vertical, goal.y);
}

void UIScrollRectSnap::Approach(Axis axis, float goal) {
  const float position = Along(m_scrollRect->NormalisedPosition(), axis);
  if (std::abs(goal - position) < HARDLY) return;
  // The share is capped at 1, so that a long frame lands on the goal and doesn't overshoot. At
  // snapSpeed 8, a frame of 0.05 s covers 0.4 of the way left.
  m_scrollRect->SetNormalisedPosition(axis, Lerp(position, goal, std::min(snapSpeed * Clock::Delta(), 1.f)));
}

void UIScrollRectSnap::Index(int index) {
  // The lower bound is applied last: without cells the upper one is -1, and the index must still
  // be 0.
  m_index = std::max(std::min(index, Elements() - 1), 0);
}

void UIScrollRectSnap::OnValueChanged(Vector2 position) {
  if (!m_scrollRect) return;
  if (m_scrollRect->horizontal) AimAtNearest(Axis::Horizontal, position.x);
  if (m_scrollRect->vertical) AimAtNearest(Axis::Vertical, position.y);
}

void UIScrollRectSnap::AimAtNearest(Axis axis, float position) {
  const float step = Along(NormalizedPosition(), axis);
  // With a step of 0.25, position 0.6 gives ceil(2.4 - 0.5) = 2, and 0.375 gives ceil(1.5 - 0.5) =
  // 1.
  Index(step == 0 ? 0 : ToInt(std::ceil(position / step - 0.5f)));  // half-way counts for the lower one
  m_target = RestOf(m_index);
}

// --- the grid

int UIScrollRectSnap::Elements() const {
  return int(std::ranges::count_if(gridLayoutGroup->Owner().Children(), [](const auto& cell) {
    return cell->IsActiveSelf() && !cell->IsBeingDestroyed();
  }));
}

Vector2 UIScrollRectSnap::SingleCell() const {
  return gridLayoutGroup->CellSize() + gridLayoutGroup->Spacing();
}

Vector2 UIScrollRectSnap::ElementSize() const {
  return gridLayoutGroup->CellSize() * float(Elements());
}

Vector2 UIScrollRectSnap::ScrollRectDimension() const {
  return Place().Size();
}

Vector2 UIScrollRectSnap::TotalDelta() const {
  const Sides& padding = gridLayoutGroup->Padding();
  const Vector2 margins{padding.left + padding.right, padding.bottom + padding.top};
  const Vector2 gaps = gridLayoutGroup->Spacing() * float(Elements() - 1);
  // Five cells of 100 with gaps of 10 and no padding, in a view of 100, give 500 + 40 - 100 = 440.
  return ElementSize() + margins + gaps - ScrollRectDimension();
}

Vector2 UIScrollRectSnap::NormalizedPosition() const {
  // In that example a cell's part is 110 / 440 = 0.25, so the last one, index 4, rests at 1.
  // Content that just fills the view has a total near zero, and 0 avoids the division.
  const auto part = [](float cell, float total) { return std::abs(total) < HARDLY ? 0 : cell / total; };
  const Vector2 cell = SingleCell(), total = TotalDelta();
  return {part(cell.x, total.x), part(cell.y, total.y)};
}
