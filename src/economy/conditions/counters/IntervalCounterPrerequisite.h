#pragma once

#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"

/// Allows `count` uses within a window of time. Its owner counts them, and opens the window, under `key`.
class IntervalCounterPrerequisite : public BaseValidatablePrerequisite {
 public:
  std::string key;       ///< of both the timer and the counter
  int interval = UNSET;  ///< seconds
  int count = UNSET;

  bool IsExpired() const;
  bool IsWithinCount() const;

  BOOST_DESCRIBE_CLASS(IntervalCounterPrerequisite, (BaseValidatablePrerequisite), (key, interval, count), (),
                       ())

 private:
  bool IsComplete() const override;
  bool Holds() const override { return IsExpired() || IsWithinCount(); }
  bool Force(bool passes) override;
};
