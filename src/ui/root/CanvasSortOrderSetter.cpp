/*
 * Registers the component's type and has no other code to run.
 */
#include "ui/root/CanvasSortOrderSetter.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(CanvasSortOrderSetter)
