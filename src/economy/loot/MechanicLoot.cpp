#include "economy/loot/MechanicLoot.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(MechanicLoot)
