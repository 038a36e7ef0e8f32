/*
 * Registers the common base type of the event templates.
 */
#include "modes/events/BaseUserEventTemplateConfig.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BaseUserEventTemplateConfig)
