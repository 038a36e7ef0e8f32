/*
 * Fills the column of maps and walks the location marker along it as a routine. PopulateCells
 * starts the walk, TryAnimateProgress picks and saves each next position, and Step moves the
 * marker and tells the area that its stage is reached. HurryWalk shares m_isHurried with Step,
 * which then skips the animation.
 */
#include "crossword/map/MapCellLayout.h"

#include "crossword/level/ProgressionManager.h"
#include "crossword/map/Map.h"
#include "crossword/map/MapArea.h"
#include "crossword/map/MapMarker.h"
#include "engine/core/Describe.h"
#include "engine/motion/Tween.h"

REGISTER_TYPE(MapCellLayout)

void MapCellLayout::PopulateCells(const CellDatas& cellDatas) {
  // The old walk must end before its cells are refilled, and a hurry meant for it must not shorten
  // the new one.
  m_walk.Stop();
  m_isHurried = false;
  BaseCellLayout::PopulateCells(cellDatas);
  m_walk = StartRoutine(TryAnimateProgress());
}

/// This frame takes him all the way.
void MapCellLayout::HurryWalk() {
  // Cancelling ends only the step under way; the flag makes the later ones skip MoveMarker.
  m_isHurried = true;
  if (const MapMarker* marker = GetLocationMarker()) Tween::CancelAll(marker->Owner());
}

Map* MapCellLayout::GetMap(int world) const {
  const MapCell* cell = GetCell(std::to_string(world));
  return cell ? cell->GetMap() : nullptr;
}

MapMarker* MapCellLayout::GetLocationMarker() const {
  for (const Ref<MapCell>& cell : GetCells())
    if (cell && cell->GetMap() && cell->GetMap()->GetLocationMarker())
      return cell->GetMap()->GetLocationMarker();
  return nullptr;
}

MapMarker* MapCellLayout::GetMarker(ProgressionPosition position) const {
  const Map* map = GetMap(position.world);
  const MapArea* area = map ? map->GetArea(position.scene) : nullptr;
  return area ? area->GetMarker(position.stage) : nullptr;
}

Routine MapCellLayout::TryAnimateProgress() {
  auto& progression = ProgressionManager::instance();
  while (GetLocationMarker() && progression.GetMapPosition() < progression.GetPosition()) {
    const ProgressionPosition from = progression.GetMapPosition(), to = progression.GetNextPosition(from);
    // Checked before the position is saved, as Step uses this marker without a test of its own.
    if (!GetMarker(to)) {
      Log::Warning("Cannot animate progress, World " + std::to_string(to.world) + " map lacks an area.",
                   this);
      co_return;
    }
    progression.SetMapPosition(to, /*saveUser=*/true);
    co_await Step(from, to);
    stepEndedEvent();
  }
}

Routine MapCellLayout::Step(ProgressionPosition from, ProgressionPosition to) {
  const Ref<Map> map = GetMap(from.world), nextMap = GetMap(to.world);
  const bool crossesWorlds = map != nextMap;

  // The next map is drawn over this one, and its title over the marker that flies there.
  if (crossesWorlds) map->HandLocationMarkerTo(*nextMap);
  // Looked up after the handover, which may have changed the map that holds it.
  const Ref<MapMarker> marker = GetLocationMarker();
  const Vector2 goal = GetMarker(to)->Place().LocalPosition();
  if (!m_isHurried) co_await Map::MoveMarker(marker, goal, crossesWorlds ? WORLD_CROSSING_TIME : STEP_TIME);
  marker->Place().SetLocalPosition(goal);  // also when he was hurried on the way
  nextMap->GetArea(to.scene)->Reach(to.stage);
}
