/*
 * Wraps animator queries so that a null reference or an empty name ends in a logged warning and
 * false. The overload that takes a name hashes it and defers to the one that takes a hash, which
 * makes the null check for both.
 */
#include "content/animation/AnimatorUtil.h"

#include "engine/core/Log.h"

namespace AnimatorUtil {

static bool Refuse(const std::string& warning) {
  Log::Warning(warning);
  return false;
}

bool HasParameterOfType(const Ref<Animator>& animator, int nameHash, ParameterKind type) {
  if (!animator) return Refuse("Cannot check has parameter of type; animator is null.");
  return animator->HasParameter(nameHash, type);
}

bool HasParameterOfType(const Ref<Animator>& animator, std::string_view name, ParameterKind type) {
  if (name.empty()) return Refuse("Cannot check has parameter of type; name is null or empty.");
  return HasParameterOfType(animator, Animator::Hash(name), type);
}

bool TryPlayState(const Ref<Animator>& animator, std::string_view stateName, int layerIndex) {
  if (!animator) return Refuse("Cannot play state; animator is null.");
  if (stateName.empty()) return Refuse("Cannot play state; animatorName is null or empty.");
  const int state = Animator::Hash(stateName);
  // The given layer decides whether the state is played, the search below decides where.
  if (!animator->HasState(layerIndex, state))
    return Refuse("Cannot play state; animator does not have state " + std::string(stateName) + '.');

  // The check above guarantees that this search ends: with the state on layers 1 and 2 and a
  // layerIndex of 2, it stops at 1.
  int layer = 0;
  while (!animator->HasState(layer, state)) ++layer;
  animator->Play(stateName, layer);
  return true;
}

}  // namespace AnimatorUtil
