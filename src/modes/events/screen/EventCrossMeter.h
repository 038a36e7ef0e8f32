#pragma once

#include <memory>

#include "foundation/managers/BaseBehaviour.h"

class Animator;
class ProgressBarBehaviour;
class UserEventScheduleConfig;

/// Shows how close a rage run is to its end.
class EventCrossMeter : public BaseBehaviour {
 public:
  Ref<ProgressBarBehaviour> progressBarBehavior;
  Ref<Animator> animator;  ///< hears "Rise" and "Fall"

  void Populate(const std::shared_ptr<UserEventScheduleConfig>& eventSchedule);
  void UpdateMeter(float newValue, bool tween);
  bool IsFilled() const;

  BOOST_DESCRIBE_CLASS(EventCrossMeter, (BaseBehaviour), (progressBarBehavior, animator), (), ())
};
