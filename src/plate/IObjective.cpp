/*
 * Registers the type IObjective with the engine and does nothing else.
 */
#include "plate/IObjective.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IObjective)
