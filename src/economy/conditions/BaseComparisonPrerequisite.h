#pragma once

#include <optional>
#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"

/// Compares a number of the player's, on the left, with a configured one.
class BaseComparisonPrerequisite : public BaseValidatablePrerequisite {
 public:
  std::string comparisonType = "ge";  ///< see ComparisonUtil

  BOOST_DESCRIBE_CLASS(BaseComparisonPrerequisite, (BaseValidatablePrerequisite), (comparisonType), (), ())

 protected:
  virtual int GetConfiguredValue() const = 0;
  virtual std::optional<int> GetCurrentValue() const = 0;  ///< none fails every comparison
  virtual bool SetCurrentValue(int value) = 0;

 private:
  bool Holds() const final;
  bool Force(bool passes) final;
};
