// How the plate follows the finger. A tile reports when it is pressed or its core is entered, but a quick
// finger is only seen every few centimetres; the SwipeTracker finds the tiles that it has meant in between.

#include "engine/core/Clock.h"
#include "engine/widgets/Input.h"
#include "plate/plate/AlphaCurve.h"
#include "plate/plate/PlateTileHitBox.h"
#include "plate/plate/PlateTilePanel.h"

namespace {

/// The rim takes in the tile's rounded corners, which lie outside the circle of its width.
constexpr float RIM_BY_WIDTH = 1.15f;

float GetScreenRadius(const Placement& place) {
  return (place.ToWorld({place.Size().x / 2, 0}) - place.Position()).Length();
}

/// Not while a dialog or a tint lies over it. The next word may begin while that goes away.
bool IsUncovered(const PlateTile& tile) {
  const Drawing::Item* top = Drawing::InteractableItemAt(tile.Place().Position());
  return top && top->graphic && top->graphic->Owner().IsChildOf(tile.Owner());
}

}  // namespace

void PlateTilePanel::OnTileClicked(PlateTile& tile) {
  if (lockPlate || !m_selectedTiles.empty()) return;
  m_swipe.Reset();
  FollowFinger();
  trySelectTileEvent(tile);
}

void PlateTilePanel::OnTileMouseOver(PlateTile& tile) {
  if (IsSwiping()) EnterTiles(FollowFinger());
}

void PlateTilePanel::OnDrag(const PointerEvent& event) {
  if (IsSwiping()) EnterTiles(FollowFinger());
}

void PlateTilePanel::OnDragEnd(const PointerEvent& event) {
  if (!lockPlate && event.pointer == m_finger && !event.wasCancelled)
    EnterTiles(GetTouchableTiles(m_swipe.Lift(GetSwipeTargets())));
}

void PlateTilePanel::OnFrame() {
  const auto finger = GetFinger();
  WatchNextFinger();
  if (finger && finger->wasReleased) OnFingerLifted(*finger);
  if (IsSwiping())
    EnterTiles(FollowFinger());
  else
    m_swipe.Reset();
  if (finger && !finger->wasReleased) UpdateCurve(finger->position);
}

/// The one that spells. Until it has selected a tile that is the last to go down, so that a thumb may rest on
/// the edge of the screen; afterwards no other one, and no palm, adds letters to its word.
std::optional<PointerEvent> PlateTilePanel::GetFinger() const {
  const std::vector<PointerEvent> fingers = Input::Pointers();
  const auto followed = std::ranges::find(fingers, m_finger, &PointerEvent::pointer);
  if (!m_selectedTiles.empty() && followed != fingers.end()) return *followed;
  return fingers.empty() ? std::nullopt : std::optional(fingers.back());
}

/// A finger that comes down in the frame in which the last one was lifted waits for that word to be spelled.
bool PlateTilePanel::IsSwiping() const {
  const auto finger = GetFinger();
  return !lockPlate && finger && !finger->wasReleased;
}

void PlateTilePanel::OnFingerLifted(const PointerEvent& finger) {
  // The end of a drag has told it before; but a swipe that comes from outside the plate is no drag of it.
  const std::vector<int> last = m_swipe.Lift(GetSwipeTargets());
  m_curveDrawTimer = 0;
  if (m_selectedTiles.empty()) return;

  // A dialog that has opened under the finger has cut the word off; so has a call that took the finger away.
  const bool isCovered =
      std::ranges::none_of(m_selectedTiles, [](const auto& tile) { return IsUncovered(*tile); });
  if (finger.wasCancelled || isCovered) return tryDeselectAllTilesEvent();
  EnterTiles(GetTouchableTiles(last));
  trySpellSelectedTilesEvent();
}

void PlateTilePanel::UpdateCurve(Vector2 finger) {
  m_curveDrawTimer += Clock::Delta();
  if (curveDrawPeriod > 0 && m_curveDrawTimer <= curveDrawPeriod) return;
  m_curveDrawTimer = 0;
  if (!m_curve) return;
  m_curve->finger = finger;
  m_curve->Draw();
}

/// The tiles that it has meant since it was last followed.
PlateTiles PlateTilePanel::FollowFinger() {
  const auto finger = GetFinger();
  if (!finger) return {};
  std::vector<int> meant;
  if (std::exchange(m_finger, finger->pointer) != finger->pointer) {
    m_swipe = m_nextSwipe;
    meant = m_nextTiles;
    ForgetNextFinger();
  }
  const auto now = m_swipe.MoveTo(GetSwipeTargets(), finger->position, Clock::UnscaledTime());
  meant.insert(meant.end(), now.begin(), now.end());
  return GetTouchableTiles(meant);
}

/// Two thumbs take turns, and the next word begins before this one's finger is lifted.
void PlateTilePanel::WatchNextFinger() {
  const std::vector<PointerEvent> fingers = Input::Pointers();
  if (m_selectedTiles.empty() || fingers.empty() || fingers.back().pointer == m_finger ||
      fingers.back().wasReleased)
    return ForgetNextFinger();

  const PointerEvent& next = fingers.back();
  const auto follow = [&](Vector2 point) {
    const auto meant = m_nextSwipe.MoveTo(GetSwipeTargets(), point, Clock::UnscaledTime());
    m_nextTiles.insert(m_nextTiles.end(), meant.begin(), meant.end());
  };
  if (next.wentDown) {
    ForgetNextFinger();
    follow(next.pressPosition);
  }
  follow(next.position);
}

void PlateTilePanel::ForgetNextFinger() {
  m_nextSwipe.Reset();
  m_nextTiles.clear();
}

SwipeTracker::Targets PlateTilePanel::GetSwipeTargets() const {
  SwipeTracker::Targets targets;
  for (const auto& tile : m_allTiles)
    targets.push_back({.center = tile->Place().Position(),
                       .coreRadius = tile->hitBox ? GetScreenRadius(tile->hitBox->Place()) : 0,
                       .rimRadius = GetScreenRadius(tile->Place()) * RIM_BY_WIDTH});
  return targets;
}

PlateTiles PlateTilePanel::GetTouchableTiles(const std::vector<int>& indices) const {
  PlateTiles tiles;
  for (const int index : indices)
    if (IsUncovered(*m_allTiles[index])) tiles.push_back(m_allTiles[index]);
  return tiles;
}

void PlateTilePanel::EnterTiles(const PlateTiles& tiles) {
  for (const auto& tile : tiles)
    if (tile && tile->AcceptsTouches()) EnterTile(*tile);  // one of them may have disabled the next
}

void PlateTilePanel::EnterTile(PlateTile& tile) {
  const size_t count = m_selectedTiles.size();
  const bool swipesBack = count >= 2 && m_selectedTiles[count - 2] == &tile;
  if (swipesBack)
    tryDeselectTileEvent(*m_selectedTiles.back());
  else
    trySelectTileEvent(tile);
}
