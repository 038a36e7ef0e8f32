/*
 * Declares a weekday condition whose check and forcing share Lists as their test of a single day.
 */
#pragma once

#include <vector>

#include "economy/conditions/BaseValidatablePrerequisite.h"
#include "engine/core/DateTime.h"

/// It is one of these days at the studio.
class DaysOfWeekPrerequisite : public BaseValidatablePrerequisite {
 public:
  // An empty list makes the condition incomplete.
  std::vector<DayOfWeek> daysOfWeek;

  BOOST_DESCRIBE_CLASS(DaysOfWeekPrerequisite, (BaseValidatablePrerequisite), (daysOfWeek), (), ())

 private:
  bool IsComplete() const override { return Require(!daysOfWeek.empty(), "daysOfWeek"); }
  bool Holds() const override;
  bool Force(bool passes) override;
  bool Lists(DayOfWeek day) const;
};
