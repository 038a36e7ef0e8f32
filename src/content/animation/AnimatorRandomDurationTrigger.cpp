/*
 * Counts down to the next pulse and raises request flags, which the caller acts on and then
 * clears; it touches no animator itself.
 */
#include "content/animation/AnimatorRandomDurationTrigger.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

REGISTER_TYPE(AnimatorRandomDurationTrigger)

void AnimatorRandomDurationTrigger::Initialize() {
  // Repeated calls keep the time that is left instead of starting a new wait.
  if (initialized) return;
  m_triggerTimeLeft = triggerImmediately ? 0 : GenerateRandomDuration();
  initialized = true;
}

float AnimatorRandomDurationTrigger::GenerateRandomDuration() const {
  if (minDuration > 0 && minDuration <= maxDuration) return Random::Range(minDuration, maxDuration);
  Log::Warning("Invalid minimum and/or maximum duration, defaulting to 1 second.");
  return 1;
}

void AnimatorRandomDurationTrigger::Update(float deltaTime) {
  m_triggerTimeLeft -= deltaTime;
  if (m_triggerTimeLeft <= 0) {
    shouldSetTrigger = true;
    m_triggerTimeLeft = GenerateRandomDuration();
    m_resetTimeLeft = RESET_DELAY;
  }
  // A countdown begun just above loses this frame's time too: with a frame of 0.1 s it stands at
  // 0.9 afterwards.
  if (m_resetTimeLeft > 0) {
    m_resetTimeLeft -= deltaTime;
    if (m_resetTimeLeft <= 0) shouldResetTrigger = true;
  }
}
