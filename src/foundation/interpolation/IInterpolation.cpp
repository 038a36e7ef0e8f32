/*
 * Registers the curves' common interface with the engine's type system.
 */
#include "foundation/interpolation/IInterpolation.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IInterpolation)
