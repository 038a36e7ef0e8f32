#pragma once

#include <string>

#include "stage/Stage.h"

/// Adds rows to the game's own texts, for what the game can say and no player has been told yet. Before the
/// start.
///
///   AddTexts(stage, "DayOfWeek_Sunday,Sunday,Sonntag\n");
void AddTexts(Stage& stage, const std::string& rows);
