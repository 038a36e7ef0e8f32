#pragma once

#include "engine/core/Event.h"

namespace FeatureHooks {

inline Event<> bannerAdDisplayedEvent, bannerAdHiddenEvent;

}  // namespace FeatureHooks
