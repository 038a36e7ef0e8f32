/*
 * Registers the described config type by name for the reflection code.
 */
#include "save/PlayFabConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(PlayFabConfig)
