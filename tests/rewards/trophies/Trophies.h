#pragma once

#include <string>
#include <vector>

#include "stage/Stage.h"

/// What tests of any feature need of trophies.
namespace Trophies {

/// Before the start: these category documents in place of the game's, and open to a new player.
void Provide(Stage& stage, const std::vector<std::string>& categories);

/// A trophy's JSON, with a tier for each value of the statistic. Every tier pays five gems.
std::string Counting(const std::string& name, const std::string& statistic, const std::vector<int>& values,
                     const std::string& moreMembers = "");
std::string Category(const std::string& name, const std::vector<std::string>& trophies,
                     const std::string& moreMembers = "");

/// Passes over the tiers that the player has earned, without a toast or a reward.
void SkipEarnedTiers();

}  // namespace Trophies
