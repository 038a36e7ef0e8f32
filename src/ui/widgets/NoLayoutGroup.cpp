/*
 * Registers a layout group that adds nothing to FreeGroup's own behaviour.
 */
#include "ui/widgets/NoLayoutGroup.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(NoLayoutGroup)
