#pragma once

#include <string>

#include "economy/conditions/BasePrerequisite.h"

/// A trait has at least this value.
class TraitPrerequisite : public BasePrerequisite {
 public:
  std::string name;
  double value = UNSET;

  bool Check() const override;

  BOOST_DESCRIBE_CLASS(TraitPrerequisite, (BasePrerequisite), (name, value), (), ())
};
