#pragma once

#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"

/// A flag of the player save has this value.
class FlagPrerequisite : public BaseValidatablePrerequisite {
 public:
  std::string key;
  bool value = false;

  BOOST_DESCRIBE_CLASS(FlagPrerequisite, (BaseValidatablePrerequisite), (key, value), (), ())

 private:
  bool Holds() const override;
  bool Force(bool passes) override;
};
