#pragma once

#include "ui/widgets/VisualEffect.h"

/// A celebration over the whole screen. FullScreenEffectHelper chooses one.
class FullScreenEffect : public VisualEffect {
  BOOST_DESCRIBE_CLASS(FullScreenEffect, (VisualEffect), (), (), ())
};
