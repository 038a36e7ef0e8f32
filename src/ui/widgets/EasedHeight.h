#pragma once

#include "engine/scene/Component.h"

/// Makes its object as high as its layout group asks, as a `SizeFitter` does, but follows a change gradually.
/// It has its height at once when it appears.
class EasedHeight : public Component {
 public:
  void OnActivated() override { m_hasHeight = false; }
  void OnLateFrame() override;

  BOOST_DESCRIBE_CLASS(EasedHeight, (Component), (), (), ())

 private:
  bool m_hasHeight = false;
};
