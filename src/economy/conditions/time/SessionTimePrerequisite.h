#pragma once

#include <string>

#include "economy/conditions/BasePrerequisite.h"

/// Compares the seconds since the game was started.
class SessionTimePrerequisite : public BasePrerequisite {
 public:
  int sessionTime = UNSET;
  std::string comparisonType = "ge";

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(SessionTimePrerequisite, (BasePrerequisite), (sessionTime, comparisonType), (), ())
};
