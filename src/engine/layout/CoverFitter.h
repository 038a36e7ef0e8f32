#pragma once

#include "engine/scene/Component.h"

/// Makes a picture cover its parent, whatever shape that has. It keeps its size unless it has to grow, and
/// its pivot stays as near to the parent's middle as it can without leaving an edge bare.
class CoverFitter : public Component {
 public:
  void OnActivated() override { Cover(); }
  void OnLateFrame() override { Cover(); }

  BOOST_DESCRIBE_CLASS(CoverFitter, (Component), (), (), ())

 private:
  void Cover();
};
