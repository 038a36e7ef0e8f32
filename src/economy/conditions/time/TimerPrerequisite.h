#pragma once

#include <cstdint>
#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"

enum class TimerEvaluationType {
  None,
  Expired,     ///< also a timer that was never started
  NotExpired,  ///< so is this
  StartedAndExpired,
};
BOOST_DESCRIBE_ENUM(TimerEvaluationType, None, Expired, NotExpired, StartedAndExpired)

/// A countdown or a cooldown, which its owner starts by setting the player's timer to now. With a period of 0
/// and NotExpired it says "only once".
class TimerPrerequisite : public BaseValidatablePrerequisite {
 public:
  std::string key;
  int period = UNSET;  ///< seconds
  TimerEvaluationType evaluationType = TimerEvaluationType::NotExpired;

  int64_t GetSecondsRemaining() const;  ///< can be negative

  BOOST_DESCRIBE_CLASS(TimerPrerequisite, (BaseValidatablePrerequisite), (key, period, evaluationType), (),
                       ())

 private:
  bool IsComplete() const override;
  bool Holds() const override;
  bool Force(bool passes) override;
};
