#pragma once

#include "crossword/map/MapCell.h"
#include "engine/core/Event.h"
#include "ui/cells/BaseCellLayout.h"

class MapMarker;
struct ProgressionPosition;

/// The column of the worlds' maps. Once it is filled, the location marker walks from the save's map position
/// to the progression, stage by stage. Each step is saved as it begins, so that a walk that is cut short goes
/// on from there the next time.
class MapCellLayout : public BaseCellLayout<MapCell, MapCell::CellData> {
 public:
  static constexpr float STEP_TIME = 1, WORLD_CROSSING_TIME = 4;  ///< seconds

  Event<> stepEndedEvent;

  void PopulateCells(const CellDatas& cellDatas) override;
  void HurryWalk();  ///< the player has seen enough of it
  bool IsAnimatingProgress() const { return m_walk.IsRunning(); }
  Map* GetMap(int world) const;
  MapMarker* GetLocationMarker() const;

  BOOST_DESCRIBE_CLASS(MapCellLayout, (BaseCellLayout), (), (), ())

 private:
  Routine TryAnimateProgress();
  MapMarker* GetMarker(ProgressionPosition position) const;
  Routine Step(ProgressionPosition from, ProgressionPosition to);

  RoutineHandle m_walk;
  bool m_isHurried = false;
};
