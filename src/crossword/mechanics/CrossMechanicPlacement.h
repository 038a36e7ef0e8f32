#pragma once

#include <string>

class CrossGrid;
class CrossLevelConfig;

/// Writes cell mechanics into a level that was just generated. `grid` is the one that the level lies on.
namespace CrossMechanicPlacement {

/// Locks the challenge words with "Key1", "Key2" and so on, each key on the head of another ordinary word.
/// The first objective stays free of them; challenge words for which no head is left stay open.
void PlaceKeys(CrossLevelConfig& level, const CrossGrid& grid);

/// Lets every cell pay that much of a resource.
void AddResourceMechanicToSlots(CrossLevelConfig& level, const CrossGrid& grid,
                                const std::string& resourceName, int resourceAmount);

}  // namespace CrossMechanicPlacement
