/*
 * Registers the objective interface as a type; it has no method bodies.
 */
#include "plate/objectives/IObjective.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IObjective)
