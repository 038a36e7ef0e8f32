#pragma once

class TrophyConfig;

/// Below 0 when the first is listed first. What can be claimed leads and what is complete comes last; between
/// them, those that count other trophies follow the rest, and the category says how to order equals.
int CompareTrophies(const TrophyConfig& first, const TrophyConfig& second);
