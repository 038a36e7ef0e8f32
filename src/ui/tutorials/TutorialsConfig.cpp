/*
 * Registers the tutorial configuration structs as types known by name.
 */
#include "ui/tutorials/TutorialsConfig.h"

#include "engine/core/Describe.h"
#include "save/analytics/FunnelTrackingConfig.h"

REGISTER_TYPE(TutorialConfig)
REGISTER_TYPE(TutorialsConfig)
