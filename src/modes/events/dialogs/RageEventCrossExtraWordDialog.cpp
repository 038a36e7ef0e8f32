/*
 * Registers the dialog's type; its behaviour comes from the base class.
 */
#include "modes/events/dialogs/RageEventCrossExtraWordDialog.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(RageEventCrossExtraWordDialog)
