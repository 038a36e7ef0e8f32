/*
 * Only registers the type; its behaviour sits in its base and its header.
 */
#include "ui/input/ScrollRectMoveHandler.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(ScrollRectMoveHandler)
