#pragma once

#include <string>

#include "engine/core/OrderedMap.h"

/// The publisher puts the player into this variant; it takes effect at the next launch.
void AssignVariant(const std::string& experimentName, const std::string& variantName);

/// Starts the experiments without the rest of the game. Gives the replacements of a variant that is active.
OrderedMap<std::string, std::string>& StartExperiments();
