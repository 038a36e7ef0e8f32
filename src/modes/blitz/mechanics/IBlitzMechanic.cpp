/*
 * Registers the two mechanic families, one for slots and one for words.
 */
#include "modes/blitz/mechanics/IBlitzMechanic.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IBlitzSlotMechanic)
REGISTER_TYPE(IBlitzWordMechanic)
