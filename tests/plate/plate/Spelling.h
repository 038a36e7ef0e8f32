#pragma once

#include <string>

#include "stage/Stage.h"

/// Playing the plate that is on the screen, with a finger.
///
///   Spell(stage, "STONE");
///   Swipe(stage, "TON").Shot("swiping.png");

/// From tile to tile, a frame for each; the finger stays down. Throws when the plate lacks the letters, or
/// when a tile is covered.
Stage& Swipe(Stage& stage, const std::string& word);
/// The same, and lifts the finger.
Stage& Spell(Stage& stage, const std::string& word);
