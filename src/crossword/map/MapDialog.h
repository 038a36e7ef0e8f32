#pragma once

#include <optional>
#include <vector>

#include "engine/motion/Tween.h"
#include "ui/dialogs/BaseDialog.h"

class MapCellLayout;
class MapMarker;
class ScrollRectDragHandler;
struct InputPositionData;

/// The maps of all worlds above each other, the first at the bottom. Two fingers, or the wheel, zoom in.
class MapDialog : public BaseDialog {
 public:
  static constexpr float ANIMATE_SCROLL_TIME = 0.66f;
  static constexpr float MAP_MAX_SCALE = 3;

  bool DEBUG_MODE = true;  ///< marks the fingers of a pinch
  Ref<ScrollView> scrollRect;
  Ref<MapCellLayout> cellLayout;  ///< on the scroll view's content
  Ref<ScrollRectDragHandler> dragHandler;

  void Populate();
  void OnTap(const PointerEvent&) override;
  void ScrollToCurrentMapMarker(bool animate);
  void ScrollToMapMarker(const MapMarker* marker, bool animate);
  float GetZoom() const;

  BOOST_DESCRIBE_CLASS(MapDialog, (BaseDialog), (DEBUG_MODE, scrollRect, cellLayout, dragHandler), (), ())

 private:
  using Pointers = std::vector<InputPositionData>;

  struct Pinch {
    Vector2 pivot;  ///< on the screen
    float distance;
  };

  void PopulateCells();
  void AddDebugMarkers();
  void StopFollowing();
  void OnInput(const Pointers& pointers);
  void OnInputRelease(const Pointers& pointers);
  void BeginPinch(const InputPositionData& first, const InputPositionData& last);
  void Zoom(float factor, Vector2 screenPivot);

  Tween m_scroll;
  std::optional<Pinch> m_pinch;
  Ref<SceneObject> m_debugRectFirstTouch, m_debugRectLastTouch;
};
