/*
 * Registers the tutorial's type; its behaviour is inline in the class.
 */
#include "modes/events/home/UserEventsTutorial.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(UserEventsTutorial)
