/*
 * Fills one scene's part of the world map and lights it up when the player gets there. Populate
 * takes the lock state from the Map, has it create the markers in its shared container and keeps
 * references to them. Reach later changes those same markers instead of building new ones, so
 * Populate has to come first.
 */
#include "crossword/map/MapArea.h"

#include <fmt/core.h>

#include "content/audio/AudioManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/map/Map.h"
#include "crossword/map/MapMarker.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Tween.h"

REGISTER_TYPE(MapArea)

namespace {

constexpr Color ACTIVE_TINT{1, 1, 1, 1}, LOCKED_TINT{0.2f, 0.2f, 0.2f, 1};
constexpr float LIGHT_UP_TIME = 0.25f;

/// A place may have a picture, for whoever lays the map out.
void HidePlaceholder(const Ref<SceneObject>& location) {
  if (Image* placeholder = location ? location->GetComponent<Image>() : nullptr)
    placeholder->SetEnabled(false);
}

/// A walk that is hurried reaches many places in one frame.
void PlayOnce(const char* clipName) {
  AudioManager::instance().PlayEffect(clipName, /*loop=*/false, /*supressWarning=*/true);
}

}  // namespace

void MapArea::Populate(int scene, Map& map) {
  // The lock check in the next line reads the scene through the area, so it must be set by then.
  m_scene = scene;
  SetAreaActive(!map.IsAreaLocked(*this));
  if (!markerLocation || !map.markerContainer) return;

  AddStageMarkers(map);
  AddAreaMarkers(map);
}

void MapArea::SetAreaActive(bool active) {
  if (!image) return Log::Warning(fmt::format("No image for Scene {} map area.", m_scene), this);
  m_areaActive = active;
  SetColor(image, active ? ACTIVE_TINT : LOCKED_TINT);
}

void MapArea::AddStageMarkers(Map& map) {
  m_stageMarkers.clear();
  ProgressionPosition position{map.world(), m_scene, 1};
  for (const Ref<SceneObject>& location : stageMarkerLocations) {
    // Raised before use, so the first location is stage 2; stage 1 has the area's own marker.
    ++position.stage;
    HidePlaceholder(location);
    auto* marker = dynamic_cast<StageMapMarker*>(map.AddMarker("MapMarker_Stage", location.get()));
    if (marker) marker->SetLocked(position > ProgressionManager::instance().GetMapPosition());
    // A missing marker is stored as null too, which keeps the index at stage less 2 for those
    // after it.
    m_stageMarkers.push_back(marker);
  }
}

void MapArea::AddAreaMarkers(Map& map) {
  const auto& progression = ProgressionManager::instance();
  const int marksToGetHere = progression.GetTotalMarksRequired(map.world(), m_scene);

  HidePlaceholder(markerLocation);
  m_unlockedMapMarker = map.AddMarker("MapMarker_Unlocked", markerLocation.get());
  if (auto* sign = dynamic_cast<UnlockedMapMarker*>(m_unlockedMapMarker.get()))
    sign->SetLevelsCount(marksToGetHere);
  if (!map.IsAreaLocked(*this)) return;

  // The open sign exists from the start but stays hidden under the lock, so Unlock only has to
  // swap the two.
  if (m_unlockedMapMarker) m_unlockedMapMarker->Hide();
  m_lockedMapMarker = map.AddMarker("MapMarker_Locked", markerLocation.get());
  if (auto* lock = dynamic_cast<LockMapMarker*>(m_lockedMapMarker.get())) {
    // Shows what is still to be earned: 120 to get here with 90 in total leaves 30.
    lock->SetLevelsRequired(marksToGetHere - progression.GetTotalMarks());
    if (map.CanUnlockArea(*this)) lock->SetUnlockable();
  }
}

StageMapMarker* MapArea::GetStageMarker(int stage) const {
  // Stage 2 is index 0. Stage 1 gives -1 and so null, which sends GetMarker to the area's marker.
  const int index = stage - 2;
  return index >= 0 && index < std::ssize(m_stageMarkers) ? m_stageMarkers[index].get() : nullptr;
}

MapMarker* MapArea::GetMarker(int stage) const {
  if (MapMarker* marker = GetStageMarker(stage)) return marker;
  return (m_lockedMapMarker && !m_areaActive ? m_lockedMapMarker : m_unlockedMapMarker).get();
}

void MapArea::Reach(int stage) {
  // Opening comes first and does not depend on a stage marker, so reaching stage 1 still unlocks
  // the area.
  if (!m_areaActive) Unlock();
  if (StageMapMarker* marker = GetStageMarker(stage)) {
    marker->SetLocked(false);
    marker->Fidget();
    PlayOnce("Map_StageReached");
  }
}

void MapArea::Unlock() {
  // Set at once, not when the tween ends, so another Reach during the fade does not unlock again
  // and GetMarker already gives the open sign.
  m_areaActive = true;
  if (image) Tween::TurnColor(*image, ACTIVE_TINT, LIGHT_UP_TIME);
  if (m_lockedMapMarker) m_lockedMapMarker->Hide();
  if (m_unlockedMapMarker) m_unlockedMapMarker->Show();
  PlayOnce("Map_AreaUnlocked");
}
