#pragma once

#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"

/// All of its conditions, or any of them.
class ComplexPrerequisite : public BaseValidatablePrerequisite {
 public:
  std::string operatorType;  ///< "and" or "or"
  Prerequisites prereqs;

  BOOST_DESCRIBE_CLASS(ComplexPrerequisite, (BaseValidatablePrerequisite), (operatorType, prereqs), (), ())

 private:
  bool IsComplete() const override;
  bool Holds() const override;
  bool Force(bool passes) override;
};
