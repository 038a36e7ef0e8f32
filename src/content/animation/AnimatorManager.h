#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "content/animation/QuorvaAnimator.h"
#include "foundation/managers/BaseManager.h"

/// Sets a parameter on all active QuorvaAnimators at once, and passes the events of clips on to code.
class AnimatorManager : public BaseManager<AnimatorManager> {
 public:
  static int GetParameterHashId(std::string_view parameterName);

  void RegisterAnimator(const Ref<QuorvaAnimator>& animatorToAdd);
  void DeregisterAnimator(const Ref<QuorvaAnimator>& animatorToRemove);

  void BroadcastTrigger(std::string_view parameterName);
  void BroadcastBool(std::string_view parameterName, bool value);
  void BroadcastInteger(std::string_view parameterName, int value);
  void BroadcastFloat(std::string_view parameterName, float value);

  /// The listener is given as to an Event: `RegisterAnimationEvent(type, *this, &Scenery::OnRevealDone)`.
  template <class... Listener>
  void RegisterAnimationEvent(AnimationEventType eventType, Listener&&... eventListener) {
    m_registeredListeners[eventType].Add(std::forward<Listener>(eventListener)...);
  }
  template <class... Listener>
  void DeregisterAnimationEvent(AnimationEventType eventType, Listener&&... eventListener) {
    m_registeredListeners[eventType].Remove(std::forward<Listener>(eventListener)...);
  }
  void DispatchAnimationEvent(AnimationEventType eventType) { m_registeredListeners[eventType](); }

  BOOST_DESCRIBE_CLASS(AnimatorManager, (BaseManager), (), (), ())

 private:
  template <class... Values>
  void Broadcast(void (QuorvaAnimator::*set)(int, Values...), std::string_view parameterName,
                 Values... values);

  std::vector<Ref<QuorvaAnimator>> m_registeredAnimators;  // in the order of their activation
  std::map<AnimationEventType, Event<>> m_registeredListeners;
};
