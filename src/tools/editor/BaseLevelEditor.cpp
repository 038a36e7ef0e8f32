/*
 * Registers the base editor, which by itself loads nothing and never refuses to close.
 */
#include "tools/editor/BaseLevelEditor.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(BaseLevelEditor)
