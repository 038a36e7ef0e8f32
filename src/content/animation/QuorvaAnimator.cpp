/*
 * Forwards parameter changes to the Animator on the same object and pulses bool parameters at
 * random intervals. The overloads that take a name hash it and call those that take an id, which
 * share one lookup that yields an animator only while it can run. From activation to deactivation
 * the component is listed with the AnimatorManager and so receives its broadcasts too. Each frame
 * it advances its timers and turns their request flags into SetBool calls.
 */
#include "content/animation/QuorvaAnimator.h"

#include <fmt/core.h>

#include "content/animation/AnimatorManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"

REGISTER_TYPE(QuorvaAnimator)

Animator* QuorvaAnimator::animator() const {
  return GetComponent<Animator>();
}

// --- parameters

/// An active animator keeps what it is given even before its first frame, so that nothing has to wait for it.
Animator* QuorvaAnimator::RunningAnimator(const char* operation) const {
  Animator* found = animator();
  if (!found)
    Log::Warning(fmt::format("Unable to {} for {}, animator is null.", operation, Owner().name), this);
  // An inactive or disabled animator gives null without a warning, and the setters then drop the
  // value; it is not applied later.
  return found && found->IsActive() && found->IsEnabled() ? found : nullptr;
}

void QuorvaAnimator::SetTrigger(int parameterId) {
  if (Animator* running = RunningAnimator("SetTrigger")) running->SetTrigger(parameterId);
}

void QuorvaAnimator::SetBool(int parameterId, bool value) {
  if (Animator* running = RunningAnimator("SetBool")) running->SetBool(parameterId, value);
}

void QuorvaAnimator::SetInteger(int parameterId, int value) {
  if (Animator* running = RunningAnimator("SetInteger")) running->SetInteger(parameterId, value);
}

void QuorvaAnimator::SetFloat(int parameterId, float value) {
  if (Animator* running = RunningAnimator("SetFloat")) running->SetFloat(parameterId, value);
}

bool QuorvaAnimator::IsValidParameter(int parameterId) const {
  const Animator* found = animator();
  // Unlike the setters, this also asks an animator that is inactive or disabled.
  return found && found->HasParameter(parameterId);
}

void QuorvaAnimator::SetTrigger(std::string_view parameterName) {
  SetTrigger(AnimatorManager::GetParameterHashId(parameterName));
}

void QuorvaAnimator::SetBool(std::string_view parameterName, bool value) {
  SetBool(AnimatorManager::GetParameterHashId(parameterName), value);
}

void QuorvaAnimator::SetInteger(std::string_view parameterName, int value) {
  SetInteger(AnimatorManager::GetParameterHashId(parameterName), value);
}

void QuorvaAnimator::SetFloat(std::string_view parameterName, float value) {
  SetFloat(AnimatorManager::GetParameterHashId(parameterName), value);
}

bool QuorvaAnimator::IsValidParameter(std::string_view parameterName) const {
  return !parameterName.empty() && IsValidParameter(AnimatorManager::GetParameterHashId(parameterName));
}

Routine QuorvaAnimator::DispatchAnimationEvent(AnimationEventType eventType) {
  // Listeners run after this wait, not inside the clip's own call.
  co_await EndOfFrame();
  AnimatorManager::instance().DispatchAnimationEvent(eventType);
}

// --- hooks

void QuorvaAnimator::OnActivated() {
  // Runs at each activation: a timer that is already initialized keeps its remaining time, and one
  // refused earlier is checked again.
  InitializeRandomDurationTriggers();
  AnimatorManager::instance().RegisterAnimator(*this);
}

void QuorvaAnimator::OnDeactivated() {
  // Deactivation may come after the manager has gone, and then there is no list to leave.
  if (AnimatorManager::exists()) AnimatorManager::instance().DeregisterAnimator(*this);
}

void QuorvaAnimator::OnFrame() {
  UpdateRandomDurationTriggers(Clock::Delta());
}

// --- fidgeting

void QuorvaAnimator::InitializeRandomDurationTriggers() {
  const auto refuse = [this](const std::string& reason) {
    Log::Warning("Unable to initialize random duration trigger; " + reason, this);
  };
  for (AnimatorRandomDurationTrigger& trigger : randomDurationTriggers) {
    // A refused trigger stays uninitialized, which is what makes the update skip it.
    if (trigger.triggerName.empty())
      refuse("trigger name is empty.");
    else if (!IsValidParameter(trigger.triggerName))
      refuse("trigger name " + trigger.triggerName + " is not valid.");
    else
      trigger.Initialize();
  }
}

void QuorvaAnimator::UpdateRandomDurationTriggers(float deltaTime) {
  for (AnimatorRandomDurationTrigger& trigger : randomDurationTriggers) {
    if (!trigger.initialized) continue;
    // A long frame can raise both flags: with 1.2 s, a new pulse sets the reset countdown to 1 and
    // the same call takes it to -0.2.
    trigger.Update(deltaTime);
    // Both due at once take two frames, or the animator would never see the pulse.
    if (trigger.shouldSetTrigger) {
      SetBool(trigger.triggerName, true);
      // The flag is cleared even if SetBool dropped the value, so a pulse that falls due while the
      // animator is disabled is lost, not postponed.
      trigger.MarkTriggerSetted();
    } else if (trigger.shouldResetTrigger) {
      SetBool(trigger.triggerName, false);
      trigger.MarkTriggerResetted();
    }
  }
}
