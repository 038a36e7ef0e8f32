#pragma once

#include <string>
#include <vector>

#include "foundation/managers/BaseBehaviour.h"

class MapArea;
class MapMarker;
struct Vector2;

/// The map of one world. It shows the way as far as the save's map position, which may lag behind the
/// progression until MapCellLayout has walked the rest.
class Map : public BaseBehaviour {
 public:
  std::vector<Ref<MapArea>> areas;  ///< in the order of the scenes
  Ref<SceneObject> markerContainer;

  void Populate(int world);

  int world() const { return m_world; }
  MapArea* GetArea(int scene) const;
  bool IsAreaLocked(const MapArea& area) const;
  bool IsPlayerInArea(const MapArea& area) const;
  bool CanUnlockArea(const MapArea& area) const;  ///< the progression has got that far

  /// From the template with that key, where `location` is; null when either is missing.
  MapMarker* AddMarker(const std::string& templateKey, const SceneObject* location);
  MapMarker* GetLocationMarker() const { return m_locationMarker.get(); }  ///< only one map holds it
  void HandLocationMarkerTo(Map& other);
  /// To a place in the container that it is in, at an even pace.
  static Routine MoveMarker(Ref<MapMarker> marker, Vector2 to, float time);

  BOOST_DESCRIBE_CLASS(Map, (BaseBehaviour), (areas, markerContainer), (), ())

 private:
  int m_world = 0;
  Ref<MapMarker> m_locationMarker;
};
