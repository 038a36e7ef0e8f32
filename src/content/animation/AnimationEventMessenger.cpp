/*
 * Registers the component type; its behaviour is entirely inline in the header.
 */
#include "content/animation/AnimationEventMessenger.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(AnimationEventMessenger)
