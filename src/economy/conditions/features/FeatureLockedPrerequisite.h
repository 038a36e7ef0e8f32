#pragma once

#include <string>

#include "economy/conditions/BasePrerequisite.h"

/// Whether a feature is still locked. For a lock that does not exist it fails either way.
class FeatureLockedPrerequisite : public BasePrerequisite {
 public:
  std::string name;
  bool locked = false;

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(FeatureLockedPrerequisite, (BasePrerequisite), (name, locked), (), ())
};
