/*
 * Supplies the comparison base with a session counter and the configured `value`.
 */
#pragma once

#include <optional>
#include <string>

#include "economy/conditions/BaseComparisonPrerequisite.h"

/// Compares a counter that starts at 0 in every session.
class SessionCounterPrerequisite : public BaseComparisonPrerequisite {
 public:
  std::string key;
  // UNSET marks a missing value, so a configured 0 is accepted as a real one.
  int value = UNSET;

  BOOST_DESCRIBE_CLASS(SessionCounterPrerequisite, (BaseComparisonPrerequisite), (key, value), (), ())

 private:
  bool IsComplete() const override { return IsSet(key, "key") && IsSet(value, "value"); }
  int GetConfiguredValue() const override { return value; }
  std::optional<int> GetCurrentValue() const override;
  bool SetCurrentValue(int newValue) override;
};
