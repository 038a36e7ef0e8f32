/*
 * Ties a world's number to the cell that shows it; the number as text is the id by which
 * MapCellLayout finds the cell again.
 */
#pragma once

#include <memory>
#include <string>

#include "ui/cells/BaseCell.h"

class Map;

struct MapCellData : ICellData {
  int world = 0;

  explicit MapCellData(int world) : world(world) {}
  std::string GetId() const override { return std::to_string(world); }
};

/// One world in the map dialog's column.
class MapCell : public BaseCell<MapCellData> {
 public:
  using CellData = MapCellData;

  Ref<Label> titleText;
  Ref<SceneObject> mapContainer;
  Ref<SceneObject> endOfContentContainer;  ///< filled for the last world only

  void Populate(std::shared_ptr<CellData> cellData) override;
  Map* GetMap() const { return m_map.get(); }

  BOOST_DESCRIBE_CLASS(MapCell, (BaseCell), (titleText, mapContainer, endOfContentContainer), (), ())

 private:
  // Set by Populate from the template that it adds, so it means nothing before then.
  Ref<Map> m_map;
};
