/*
 * Registers the per-event save record, which holds no logic itself.
 */
#include "modes/events/UserEventModel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(UserEventModel)
