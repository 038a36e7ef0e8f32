#pragma once

#include "economy/conditions/time/BaseDatePrerequisite.h"

/// From the very second of its date on.
class StartPrerequisite : public BaseDatePrerequisite {
 public:
  BOOST_DESCRIBE_CLASS(StartPrerequisite, (BaseDatePrerequisite), (), (), ())

 private:
  bool Holds() const override;
  bool Force(bool passes) override;
};
