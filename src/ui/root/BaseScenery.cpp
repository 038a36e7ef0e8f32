/*
 * Steers the scenery's animators by broadcasting stage numbers, and locks the active screen's
 * controls during a reveal. TriggerStageReveal keeps the callback, locks the controls, registers
 * for the closing event and only then broadcasts. OnStageRevealDone takes these steps back and
 * calls the callback last.
 */
#include "ui/root/BaseScenery.h"

#include "content/animation/AnimatorManager.h"
#include "content/animation/AnimatorParameterNames.h"
#include "content/animation/AnimatorStateNames.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/motion/Animator.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(BaseScenery)

void BaseScenery::OnStart() {
  if (!sceneryCamera) Log::Error(Owner().name + " does not have a camera.", this);
}

void BaseScenery::TriggerStageReveal(int stageIndex, std::function<void()> stageRevealDoneCallback) {
  m_stageRevealDoneCallback = std::move(stageRevealDoneCallback);
  if (BaseScreen* screen = ViewManager::instance().activeScreen()) screen->DisableSelectableComponents();

  auto& animators = AnimatorManager::instance();
  animators.RegisterAnimationEvent(AnimationEventType::CampaignStageRevealDone, *this,
                                   &BaseScenery::OnStageRevealDone);
  // Comes after the registration, so that even a clip that ends at once is heard.
  animators.BroadcastInteger(AnimatorParameterNames::STAGE_REVEAL, stageIndex + 1);
}

void BaseScenery::OnStageRevealDone() {
  AnimatorManager::instance().DeregisterAnimationEvent(AnimationEventType::CampaignStageRevealDone, *this);
  if (BaseScreen* screen = ViewManager::instance().activeScreen()) screen->ReenableSelectableComponents();
  // The member is emptied before the call, so the callback may start another reveal without its
  // new callback being wiped. An empty callback is simply skipped.
  if (const auto callback = std::exchange(m_stageRevealDoneCallback, nullptr)) callback();
}

void BaseScenery::TriggerStageIdle(int stageIndex) {
  AnimatorManager::instance().BroadcastInteger(AnimatorParameterNames::STAGE_IDLE, stageIndex + 1);
}

void BaseScenery::GoToWorldIdle() {
  auto& animators = AnimatorManager::instance();
  // Both numbers are cleared before the idle state is played, as one left standing could lead a
  // transition out of it again.
  animators.BroadcastInteger(AnimatorParameterNames::STAGE_REVEAL, 0);
  animators.BroadcastInteger(AnimatorParameterNames::STAGE_IDLE, 0);
  if (mainAnimator) mainAnimator->Play(AnimatorStateNames::IDLE);
}
