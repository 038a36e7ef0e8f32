/*
 * Registers a component that has neither data nor behaviour of its own.
 */
#include "ui/widgets/DoorSpawnPoint.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(DoorSpawnPoint)
