#include "plate/mechanics/INamedMechanic.h"

#include "engine/core/Describe.h"
#include "plate/mechanics/IPuzzleTileMechanic.h"

REGISTER_TYPE(INamedMechanic)
REGISTER_TYPE(IPuzzleTileMechanic)
