/*
 * Registers the panel's type with the engine; its behaviour is all inherited.
 */
#include "modes/timed/TimedCrossProgressPanel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(TimedCrossProgressPanel)
