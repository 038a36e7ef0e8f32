/*
 * Shows the column of maps in a scroll view, and keeps the location marker in sight while it
 * walks. Each finished step raises stepEndedEvent, which scrolls to the marker until the player
 * drags or zooms; from then on the view is left alone. Wheel and pinch both end in Zoom, which
 * scales the column about a point on the screen. A pinch lives in m_pinch from the first input
 * with two fingers to the next release, and the scroll view is disabled for that time.
 */
#include "crossword/map/MapDialog.h"

#include <algorithm>
#include <cmath>

#include "content/assets/TemplateManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/map/MapCellLayout.h"
#include "crossword/map/MapMarker.h"
#include "engine/core/Describe.h"
#include "engine/widgets/Input.h"
#include "engine/widgets/ScrollView.h"
#include "ui/input/InputManager.h"
#include "ui/input/ScrollRectDragHandler.h"

REGISTER_TYPE(MapDialog)

namespace {

constexpr float ZOOM_OF_A_WHEEL_NOTCH = 1.15f;

/// Sets off briskly, and settles.
float EaseScroll(float time) {
  // The exponent falls from 1 to 0, so the curve runs from 0 to 1 and is ahead of time in between:
  // at 0.25 it gives about 0.35, at 0.5 about 0.71.
  return std::pow(time, std::max(0.f, 1 - time));
}

}  // namespace

void MapDialog::Populate() {
  if (!cellLayout || !scrollRect) return;

  // Comes before PopulateCells, which starts the walk whose steps this listens to.
  cellLayout->stepEndedEvent.Add(*this, [this] { ScrollToCurrentMapMarker(/*animate=*/true); });
  PopulateCells();
  Tween::Delay(Owner(), 0, [this] { ScrollToCurrentMapMarker(/*animate=*/true); });  // once it has a size
  if (dragHandler) dragHandler->onBeginDragCallbacks.Add(*this, &MapDialog::StopFollowing);
  if (DEBUG_MODE) AddDebugMarkers();

  InputManager::instance().onInput.Add(*this, &MapDialog::OnInput);
  InputManager::instance().onRelease.Add(*this, &MapDialog::OnInputRelease);
}

void MapDialog::PopulateCells() {
  MapCellLayout::CellDatas worlds;
  // Worlds count from 1 up to and including GetWorldCount(), which is the number that MapCell
  // compares with for the last one.
  for (int world = 1; world <= ProgressionManager::instance().GetWorldCount(); ++world)
    worlds.push_back(std::make_shared<MapCell::CellData>(world));
  cellLayout->PopulateCells(worlds);
}

void MapDialog::OnTap(const PointerEvent&) {
  if (cellLayout) cellLayout->HurryWalk();
}

void MapDialog::AddDebugMarkers() {
  for (Ref<SceneObject>* marker : {&m_debugRectFirstTouch, &m_debugRectLastTouch})
    *marker = TemplateManager::instance().AddChildTemplate(&scrollRect->Owner(), "DebugRectMarker");
}

// --- scrolling

void MapDialog::ScrollToCurrentMapMarker(bool animate) {
  ScrollToMapMarker(cellLayout ? cellLayout->GetLocationMarker() : nullptr, animate);
}

void MapDialog::ScrollToMapMarker(const MapMarker* marker, bool animate) {
  if (!marker || !cellLayout || !scrollRect) return;

  const Placement& column = cellLayout->Place();
  // The viewport's height in the column's own units: 1000 at zoom 2 shows only 500 of the column.
  const float viewHeight = scrollRect->Viewport().placement.Size().y / GetZoom();
  const float hidden = column.Size().y - viewHeight;
  // The whole column fits, so there is nothing to scroll, and the division below would have no
  // valid divisor.
  if (hidden <= 0) return;

  const float aboveMiddle = column.ToLocal(marker->Place().Position()).y - column.GetRect().Center().y;
  // Puts the marker in the middle of the view where the ends allow. With a column of 3000 and a
  // view of 500, 2500 is hidden: a marker at the column's middle gives 1250 / 2500 = 0.5, one 1400
  // above it gives 1.06, held at 1.
  const float target = std::clamp((aboveMiddle + hidden / 2) / hidden, 0.f, 1.f);
  const auto scrollTo = [this, start = scrollRect->NormalisedPosition().y, target](float time) {
    scrollRect->SetNormalisedPosition(Axis::Vertical, std::lerp(start, target, EaseScroll(time)));
  };

  // Two scrolls at once would both set the position, each undoing the other.
  m_scroll.Cancel();
  if (animate)
    m_scroll = Tween::Value(Owner(), 0, 1, ANIMATE_SCROLL_TIME, scrollTo).OnGameTime();
  else
    scrollTo(1);
}

/// The map is the player's to look at from now on, however long the walk goes on.
void MapDialog::StopFollowing() {
  m_scroll.Cancel();
  cellLayout->stepEndedEvent.Remove(*this);
}

// --- zooming

float MapDialog::GetZoom() const {
  return cellLayout->Place().Scale().x;
}

void MapDialog::OnInput(const Pointers& pointers) {
  if (!IsActive()) return;
  // Notches multiply: two of them give 1.15 * 1.15 = 1.3225, and one backwards divides by 1.15.
  if (Input::Wheel() != 0) Zoom(std::pow(ZOOM_OF_A_WHEEL_NOTCH, Input::Wheel()), Input::Position());
  if (pointers.size() < 2) return;

  const InputPositionData &first = pointers.front(), &last = pointers.back();
  if (!m_pinch) BeginPinch(first, last);

  const float distance = (last.currentPosition - first.currentPosition).Length();
  // Each call zooms by the change since the last one, so fingers going from 100 to 120 apart give
  // 1.2. Fingers that lay on one point have no ratio and only record their new distance. The pivot
  // stays where the pinch began.
  if (m_pinch->distance > 0) Zoom(distance / m_pinch->distance, m_pinch->pivot);
  m_pinch->distance = distance;
}

void MapDialog::BeginPinch(const InputPositionData& first, const InputPositionData& last) {
  const Vector2 from = first.currentPosition, to = last.currentPosition;
  m_pinch = {(from + to) / 2, (to - from).Length()};
  if (m_debugRectFirstTouch) m_debugRectFirstTouch->placement.SetPosition(from);
  if (m_debugRectLastTouch) m_debugRectLastTouch->placement.SetPosition(to);
  // Else a finger that has rested would tap when it lifts.
  for (const int finger : {first.fingerId, last.fingerId}) Input::CancelPress(finger);
  // A scroll view still gliding or following a finger would move the column against Zoom.
  scrollRect->Stop();
  scrollRect->SetEnabled(false);
}

void MapDialog::OnInputRelease(const Pointers&) {
  // The first release ends the pinch. If two fingers are still down, the next input begins a new
  // one with a fresh pivot and distance.
  if (std::exchange(m_pinch, std::nullopt)) scrollRect->SetEnabled(true);
}

void MapDialog::Zoom(float factor, Vector2 screenPivot) {
  const float oldScale = GetZoom();
  if (oldScale <= 0) return;
  // A running scroll, or the one after the next step, would pull the view away from the pivot.
  StopFollowing();

  Placement& column = cellLayout->Place();
  const float scale = std::clamp(oldScale * factor, 1.f, MAP_MAX_SCALE);
  const Vector2 pivot = scrollRect->Viewport().placement.ToLocal(screenPivot);
  // Keeps the point under the pivot in place by scaling the column's offset from it. With the
  // pivot at 100, the column at 40 and a scale going from 1 to 2, it moves to 100 - 60 * 2 = -20.
  // The ratio uses the clamped scale, so at a limit nothing shifts.
  column.SetLocalPosition(pivot + (column.LocalPosition() - pivot) * (scale / oldScale));
  column.SetScale(scale);

  // Zooming out near an edge must not show what lies beyond it.
  const Vector2 position = scrollRect->NormalisedPosition();
  scrollRect->SetNormalisedPosition({std::clamp(position.x, 0.f, 1.f), std::clamp(position.y, 0.f, 1.f)});
}
