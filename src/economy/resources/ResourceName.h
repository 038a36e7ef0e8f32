#pragma once

/// The resources that code asks for by name.
namespace ResourceName {

inline constexpr char PREMIUM[] = "Premium";
inline constexpr char LEAGUE_POINT[] = "LeaguePoint";
inline constexpr char TIMED_CROSS_TOKEN[] = "TimedCrossToken";
inline constexpr char CHARACTER_PREFIX[] = "Character";  ///< of the materials that the friends ask for

}  // namespace ResourceName
