#pragma once

#include <string>

#include "economy/conditions/time/BaseDatePrerequisite.h"

/// Compares a timer of the player save with a date.
class TimerDatePrerequisite : public BaseDatePrerequisite {
 public:
  std::string key;
  std::string comparisonType = "ge";

  BOOST_DESCRIBE_CLASS(TimerDatePrerequisite, (BaseDatePrerequisite), (key, comparisonType), (), ())

 private:
  bool Holds() const override;
  bool Force(bool passes) override;
};
