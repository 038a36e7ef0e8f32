#pragma once

#include "engine/layout/LayoutGroup.h"

/// The layout group of a list whose cells place themselves.
class NoLayoutGroup : public FreeGroup {
  BOOST_DESCRIBE_CLASS(NoLayoutGroup, (FreeGroup), (), (), ())
};
