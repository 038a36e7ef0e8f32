/*
 * Registers the interpolation interface with the engine's type registry.
 */
#include "foundation/IInterpolation.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IInterpolation)
