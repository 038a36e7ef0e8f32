#pragma once

#include "engine/scene/Component.h"

/// Marks a place in a template, and does nothing.
class DoorSpawnPoint : public Component {
  BOOST_DESCRIBE_CLASS(DoorSpawnPoint, (Component), (), (), ())
};
