#pragma once

#include "economy/conditions/BasePrerequisite.h"

/// Whether there is an event that the player could play.
class HasEligibleEventPrerequisite : public BasePrerequisite {
 public:
  bool has = true;

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(HasEligibleEventPrerequisite, (BasePrerequisite), (has), (), ())
};
