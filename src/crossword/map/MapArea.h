#pragma once

#include <vector>

#include "foundation/managers/BaseBehaviour.h"

class Map;
class MapMarker;
class StageMapMarker;

/// A scene on its world's map: a picture that is dark until the player gets there, and a marker for each
/// stage.
class MapArea : public BaseBehaviour {
 public:
  Ref<Image> image;
  Ref<SceneObject> markerLocation;                     ///< of the first stage
  std::vector<Ref<SceneObject>> stageMarkerLocations;  ///< of the others

  void Populate(int scene, Map& map);

  int scene() const { return m_scene; }
  /// Where the player stands at that stage; the area's own marker for a stage that has none.
  MapMarker* GetMarker(int stage) const;
  bool IsAreaActive() const { return m_areaActive; }
  /// The player has walked here: the stage lights up, and the area opens if it was locked.
  void Reach(int stage);

  BOOST_DESCRIBE_CLASS(MapArea, (BaseBehaviour), (image, markerLocation, stageMarkerLocations), (), ())

 private:
  void SetAreaActive(bool active);
  void AddStageMarkers(Map& map);
  void AddAreaMarkers(Map& map);
  StageMapMarker* GetStageMarker(int stage) const;
  void Unlock();

  int m_scene = 0;
  bool m_areaActive = false;
  std::vector<Ref<StageMapMarker>> m_stageMarkers;
  Ref<MapMarker> m_lockedMapMarker, m_unlockedMapMarker;
};
