/*
 * Registers the mechanics' interface by type; its behaviour comes from implementing classes.
 */
#include "crossword/mechanics/ICrossMechanic.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(ICrossMechanic)
