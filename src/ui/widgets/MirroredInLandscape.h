#pragma once

#include <vector>

#include "engine/scene/Component.h"

class Image;

/// On a landscape canvas, its object's `Image` goes on to both sides as its own mirror image. So a layer of
/// scenery that was drawn for a phone fills a wide screen without a seam.
class MirroredInLandscape : public Component {
 public:
  void OnStart() override;
  void OnLateFrame() override;

  BOOST_DESCRIBE_CLASS(MirroredInLandscape, (Component), (), (), ())

 private:
  Ref<Image> m_original;
  std::vector<Ref<Image>> m_wings;
};
