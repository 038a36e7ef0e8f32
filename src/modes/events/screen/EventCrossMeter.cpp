/*
 * Drives a progress bar from the meter value of a rage run. Populate sets the bar's limit and
 * icon, then places the run's stored value at once. UpdateMeter can also glide to a new value, and
 * then tells the animator which way the meter goes.
 */
#include "modes/events/screen/EventCrossMeter.h"

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "modes/events/UserEventScheduleConfig.h"
#include "modes/events/rage/UserEventRageModeHelper.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(EventCrossMeter)

void EventCrossMeter::Populate(const std::shared_ptr<UserEventScheduleConfig>& eventSchedule) {
  if (!progressBarBehavior || !eventSchedule) return;
  ProgressBarBehaviour& bar = *progressBarBehavior;
  bar.clampToMaxValue = bar.displayWholeNumbers = true;
  bar.SetMaxValue(UserEventRageModeHelper::GetMaxMeterValue(eventSchedule));
  bar.SetIconSprite(
      SpriteManager::instance().LoadPrefixedSprite("EventIcon_", eventSchedule->GetTemplateTheme()));
  if (const auto run = UserEventRageModeHelper::GetRun(eventSchedule))
    UpdateMeter(run->accumulatedMeterValue, /*tween=*/false);
}

void EventCrossMeter::UpdateMeter(float newValue, bool tween) {
  if (!progressBarBehavior) return;
  ProgressBarBehaviour& bar = *progressBarBehavior;
  if (!tween) return bar.SetCurrentValue(newValue);

  // The comparison is with the target of a glide still under way, or else with the value shown: at
  // 40 and gliding to 60, a new 50 is a "Fall". It has to be made before SetTweenValue replaces
  // that target.
  if (animator)
    animator->SetTrigger(newValue > bar.tweenValue().value_or(bar.currentValue()) ? "Rise" : "Fall");
  bar.SetTweenValue(newValue);
}

bool EventCrossMeter::IsFilled() const {
  return progressBarBehavior && progressBarBehavior->currentValue() >= progressBarBehavior->maxValue();
}
