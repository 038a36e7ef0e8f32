/*
 * Keeps a list of registered animators and sends one parameter change to each entry that is still
 * there. The public broadcasts differ in the setter they hand to a shared template, which hashes
 * the name once and then walks the list.
 */
#include "content/animation/AnimatorManager.h"

#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"

REGISTER_TYPE(AnimatorManager)

int AnimatorManager::GetParameterHashId(std::string_view parameterName) {
  return Animator::Hash(parameterName);  // cheaper than looking it up in a cache
}

void AnimatorManager::RegisterAnimator(const Ref<QuorvaAnimator>& animatorToAdd) {
  if (!animatorToAdd) return;
  m_registeredAnimators.push_back(animatorToAdd);
}

void AnimatorManager::DeregisterAnimator(const Ref<QuorvaAnimator>& animatorToRemove) {
  if (!animatorToRemove) return;
  const auto it = std::find(m_registeredAnimators.begin(), m_registeredAnimators.end(), animatorToRemove);
  // Erases the first match only and registration keeps duplicates, so each registration needs its
  // own removal.
  if (it != m_registeredAnimators.end()) m_registeredAnimators.erase(it);
}

template <class... Values>
void AnimatorManager::Broadcast(void (QuorvaAnimator::*set)(int, Values...), std::string_view parameterName,
                                Values... values) {
  const int parameterId = GetParameterHashId(parameterName);
  // A setter must not register or deregister animators, as changing the vector would invalidate
  // this loop.
  for (const auto& animator : m_registeredAnimators)
    if (animator) ((*animator).*set)(parameterId, values...);
}

void AnimatorManager::BroadcastTrigger(std::string_view parameterName) {
  // The template expects a setter whose first parameter is an int, which picks the overload taking
  // a hash over the one taking a name.
  Broadcast<>(&QuorvaAnimator::SetTrigger, parameterName);
}

void AnimatorManager::BroadcastBool(std::string_view parameterName, bool value) {
  Broadcast<bool>(&QuorvaAnimator::SetBool, parameterName, value);
}

void AnimatorManager::BroadcastInteger(std::string_view parameterName, int value) {
  Broadcast<int>(&QuorvaAnimator::SetInteger, parameterName, value);
}

void AnimatorManager::BroadcastFloat(std::string_view parameterName, float value) {
  Broadcast<float>(&QuorvaAnimator::SetFloat, parameterName, value);
}
