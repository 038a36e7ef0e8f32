#pragma once

#include <string>

#include "engine/core/Type.h"

/// The timer of a fidget: asks for a bool parameter to be set at random intervals, and reset a second later.
class AnimatorRandomDurationTrigger {
 public:
  static constexpr float RESET_DELAY = 1;  // seconds

  std::string triggerName;
  bool triggerImmediately = false;         ///< the first pulse does not wait
  float minDuration = 0, maxDuration = 0;  ///< seconds of game time from one pulse to the next

  bool initialized = false;
  bool shouldSetTrigger = false, shouldResetTrigger = false;

  void Initialize();
  float GenerateRandomDuration() const;
  void Update(float deltaTime);
  void MarkTriggerSetted() { shouldSetTrigger = false; }
  void MarkTriggerResetted() { shouldResetTrigger = false; }

  BOOST_DESCRIBE_CLASS(AnimatorRandomDurationTrigger, (),
                       (triggerName, triggerImmediately, minDuration, maxDuration), (), ())

 private:
  float m_triggerTimeLeft = 0, m_resetTimeLeft = 0;
};
