#pragma once

/// The states that views play by name.
namespace AnimatorStateNames {

inline constexpr const char* IDLE = "Idle";
inline constexpr const char* SPAWN = "Spawn";

}  // namespace AnimatorStateNames
