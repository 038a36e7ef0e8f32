/*
 * Supplies BaseComparisonPrerequisite with a save counter for the left side and `value` for the
 * right.
 */
#pragma once

#include <optional>
#include <string>

#include "economy/conditions/BaseComparisonPrerequisite.h"

/// Compares a counter of the player save.
class CounterPrerequisite : public BaseComparisonPrerequisite {
 public:
  std::string key;
  int value = UNSET;

  int GetCounter() const;

  BOOST_DESCRIBE_CLASS(CounterPrerequisite, (BaseComparisonPrerequisite), (key, value), (), ())

 private:
  // The key is asked first, so when both are missing the warning names `key` alone.
  bool IsComplete() const override { return IsSet(key, "key") && IsSet(value, "value"); }
  int GetConfiguredValue() const override { return value; }
  // A value is returned in every case, so the comparison is decided by the numbers.
  std::optional<int> GetCurrentValue() const override { return GetCounter(); }
  bool SetCurrentValue(int newValue) override;
};
