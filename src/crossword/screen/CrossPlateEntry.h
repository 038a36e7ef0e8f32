#pragma once

#include "plate/plate/BasePlateEntry.h"

/// The plate of a crossword. Its words stay unused for ever: the screen keeps count of what is found.
class CrossPlateEntry : public BasePlateEntry {};
