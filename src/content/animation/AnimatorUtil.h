#pragma once

#include <string_view>

#include "engine/motion/Animator.h"

/// Questions to an animator that may be missing: that gives false and a warning, as does an empty name.
namespace AnimatorUtil {

bool HasParameterOfType(const Ref<Animator>& animator, int nameHash, ParameterKind type);
bool HasParameterOfType(const Ref<Animator>& animator, std::string_view name, ParameterKind type);
/// When that layer has the state, plays it on the first layer that has it.
bool TryPlayState(const Ref<Animator>& animator, std::string_view stateName, int layerIndex = 0);

}  // namespace AnimatorUtil
