/*
 * Registers the type; its three handlers are inline in the header.
 */
#include "ui/input/PressEventTrigger.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(PressEventTrigger)
