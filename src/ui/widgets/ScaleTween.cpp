/*
 * Registers the component, whose short methods are inline in its header.
 */
#include "ui/widgets/ScaleTween.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(ScaleTween)
