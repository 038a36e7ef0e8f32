/*
 * Registers the type; its four handlers are inline in the header.
 */
#include "ui/input/PointerOverEventTrigger.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(PointerOverEventTrigger)
