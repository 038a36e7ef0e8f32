/*
 * Registers the type that holds the backend client's retry settings.
 */
#include "save/backend/PlayFabConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(PlayFabConfig)
