#pragma once

#include "engine/scene/Component.h"

/// Carries a template's notes on the order of its drawing, and does nothing. What changes the order is a
/// Layer.
class CanvasSortOrderSetter : public Component {
 public:
  int sortingLayerId = 0;
  bool forceLocalSimulationSpace = false;
  int lowestOrder = 0, highestOrder = 0;

  BOOST_DESCRIBE_CLASS(CanvasSortOrderSetter, (Component),
                       (sortingLayerId, forceLocalSimulationSpace, lowestOrder, highestOrder), (), ())
};
