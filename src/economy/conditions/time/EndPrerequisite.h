#pragma once

#include "economy/conditions/time/BaseDatePrerequisite.h"

/// Up to and including the second of its date.
class EndPrerequisite : public BaseDatePrerequisite {
 public:
  BOOST_DESCRIBE_CLASS(EndPrerequisite, (BaseDatePrerequisite), (), (), ())

 private:
  bool Holds() const override;
  bool Force(bool passes) override;
};
