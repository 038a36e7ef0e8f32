/*
 * Gathers parameter names as constants, so that a misspelt one fails to compile instead of being
 * skipped at run time. Animators are addressed by a hash of the text, so a text may change only
 * together with the parameter in the controllers, while a constant can be renamed freely in code.
 */
#pragma once

/// The parameters that views and their animation controllers have agreed on.
namespace AnimatorParameterNames {

inline constexpr const char* APPEAR = "Appear";
inline constexpr const char* DISABLE = "Disable";
inline constexpr const char* DISAPPEAR = "Disappear";
inline constexpr const char* ENABLE = "Enable";
inline constexpr const char* FIDGET = "Fidget";
// AnimatorStateNames has a constant with the same text, but that one names a state to play, not a
// parameter to set.
inline constexpr const char* IDLE = "Idle";
inline constexpr const char* SELECT = "Select";
inline constexpr const char* DESELECT = "Deselect";
inline constexpr const char* HIDE = "Hide";
inline constexpr const char* UNLOCK = "Unlock";
inline constexpr const char* LOCK = "Lock";
inline constexpr const char* CROSS_MECHANIC_ACTIVATE = "CrossMechanicActivate";
inline constexpr const char* CROSS_MECHANIC_DEACTIVATE = "CrossMechanicDeactivate";
inline constexpr const char* CROSS_MECHANIC_FIDGET = "CrossMechanicFidget";
inline constexpr const char* PUZZLE_MECHANIC_ACTIVATE = "PuzzleMechanicActivate";
inline constexpr const char* PUZZLE_SLOT_HIDE = "PuzzleSlotHide";
// The text says more than the constant's name here, so neither can be derived from the other.
inline constexpr const char* PUZZLE_SLOT_HINT = "PuzzleSlotHintActivate";
inline constexpr const char* PLATE_TILE_CONTAINER_SHAKE = "PlateTileContainerShake";
inline constexpr const char* PLATE_SCORE_ACTIVE = "PlateScoreActive";
inline constexpr const char* PLATE_SCORE_BONUS_MULTIPLIER = "PlateScoreBonusMultiplier";
inline constexpr const char* STAGE_IDLE = "StageIdle";
inline constexpr const char* STAGE_REVEAL = "StageReveal";
inline constexpr const char* STAGE_COMPLETE = "StageComplete";
inline constexpr const char* STAR_EARNED = "StarEarned";

}  // namespace AnimatorParameterNames
