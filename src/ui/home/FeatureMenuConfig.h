#pragma once

#include "foundation/config/IPrerequisite.h"

/// Conditions for the menu of modes as a whole. Nothing asks them so far: each card decides whether it shows.
struct FeatureMenuConfig {
  Prerequisites enabledPrereqs, interstitialPrereqs;

  BOOST_DESCRIBE_CLASS(FeatureMenuConfig, (), (enabledPrereqs, interstitialPrereqs), (), ())
};
