/*
 * Registers the funnel config and its steps for the reflection code.
 */
#include "save/analytics/FunnelTrackingConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(FunnelStepConfig)
REGISTER_TYPE(FunnelTrackingConfig)
