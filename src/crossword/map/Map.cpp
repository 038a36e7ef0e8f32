/*
 * Builds one world's map and decides what on it is open. Populate has each area create its markers
 * through AddMarker, then puts the location marker on the one where the map position stands. Locks
 * follow that map position, while CanUnlockArea asks the progression itself, so an area can be
 * locked and ready to open at once.
 */
#include "crossword/map/Map.h"

#include <fmt/core.h>

#include "content/assets/TemplateManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/map/MapArea.h"
#include "crossword/map/MapMarker.h"
#include "engine/core/Describe.h"
#include "engine/motion/Tween.h"

REGISTER_TYPE(Map)

/// Where an object's pivot lies in one of its ancestors. Not by way of the screen: the dialog opens from no
/// size at all.
static Vector2 GetPositionIn(const SceneObject* ancestor, const SceneObject& object) {
  // Adds up local offsets, leaving out the ancestor's own; scale and rotation do not enter into
  // it.
  Vector2 position;
  for (const SceneObject* part = &object; part && part != ancestor; part = part->Parent())
    position += part->placement.LocalPosition();
  return position;
}

void Map::Populate(int world) {
  // Set before the areas are filled, because their lock checks read it.
  m_world = world;
  if (areas.empty())
    return Log::Warning(fmt::format("Could not populate World {} map, no map areas.", world), this);

  // The areas go first, as the location marker is placed on a marker they create.
  for (int scene = 1; scene <= std::ssize(areas); ++scene)
    if (MapArea* area = GetArea(scene)) area->Populate(scene, *this);

  const ProgressionPosition position = ProgressionManager::instance().GetMapPosition();
  const MapArea* area = GetArea(position.scene);
  if (const MapMarker* marker = area && IsPlayerInArea(*area) ? area->GetMarker(position.stage) : nullptr)
    m_locationMarker = AddMarker("MapMarker_Location", &marker->Owner());
}

MapArea* Map::GetArea(int scene) const {
  return scene >= 1 && scene <= std::ssize(areas) ? areas[scene - 1].get() : nullptr;
}

bool Map::IsAreaLocked(const MapArea& area) const {
  // With the map at world 2, scene 3, stage 4, scene 3 is open because its stage 1 is not later,
  // and scene 4 is locked.
  return ProgressionPosition{m_world, area.scene(), 1} > ProgressionManager::instance().GetMapPosition();
}

bool Map::IsPlayerInArea(const MapArea& area) const {
  const ProgressionPosition position = ProgressionManager::instance().GetMapPosition();
  return m_world == position.world && area.scene() == position.scene;
}

bool Map::CanUnlockArea(const MapArea& area) const {
  return ProgressionPosition{m_world, area.scene(), 1} <= ProgressionManager::instance().GetPosition();
}

MapMarker* Map::AddMarker(const std::string& templateKey, const SceneObject* location) {
  if (!location || !markerContainer) return nullptr;
  auto& templates = TemplateManager::instance();
  SceneObject* marker =
      templates.AddChildTemplate(markerContainer.get(), templates.GetTemplateName(templateKey));
  if (!marker) return nullptr;

  // Both are measured from the map's owner, so the difference is the place within the container:
  // 100 less 30 gives 70.
  marker->placement.SetLocalPosition(GetPositionIn(&Owner(), *location) -
                                     GetPositionIn(&Owner(), *markerContainer));
  return marker->GetComponent<MapMarker>();
}

void Map::HandLocationMarkerTo(Map& other) {
  other.m_locationMarker = std::exchange(m_locationMarker, nullptr);
  if (other.m_locationMarker)
    other.m_locationMarker->Owner().SetParent(other.markerContainer.get(), /*keepWorldPlacement=*/true);
}

Routine Map::MoveMarker(Ref<MapMarker> marker, Vector2 to, float time) {
  // Without a marker or a positive time, this ends at once and moves nothing.
  if (marker && time > 0) co_await Tween::MoveLocal(marker->Owner(), to, time).OnGameTime().Wait();
}
