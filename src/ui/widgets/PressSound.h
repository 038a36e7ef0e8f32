#pragma once

#include <string>

#include "engine/scene/Component.h"

class Control;

/// Every control clicks when it is pressed. With this beside it, it makes another sound, or none.
class PressSound : public Component {
 public:
  std::string effect;

  static void PlayFor(const Control& control);

  BOOST_DESCRIBE_CLASS(PressSound, (Component), (effect), (), ())
};
