#pragma once

#include <vector>

#include "stage/Stage.h"

/// A new player's first levels of the story, by one who taps as soon as there is something to see. The answer
/// is how long each win kept them waiting, in seconds from its last word until the next level takes a swipe.
std::vector<double> PlayTheFirstEvening(Stage& stage, int levels);
