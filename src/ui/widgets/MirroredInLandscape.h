#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

class Image;

/// On a landscape canvas, its object's `Image` goes on to both sides as its own mirror image. So a layer of
/// scenery that was drawn for a phone fills a wide screen without a seam.
class MirroredInLandscape : public Component {
 public:
  bool upwards = false;  ///< for a sky instead: the colour that its upper fifth has goes on above it

  void OnStart() override;
  void OnLateFrame() override;

  BOOST_DESCRIBE_CLASS(MirroredInLandscape, (Component), (upwards), (), ())

 private:
  /// The anchors count in widths and heights of the original.
  void AddWing(Vector2 anchorMin, Vector2 anchorMax, Vector2 shift);

  Ref<Image> m_original;
  std::vector<Ref<Image>> m_wings;
};
