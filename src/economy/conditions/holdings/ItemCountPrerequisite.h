/*
 * Declares a comparison whose configured value is count and whose current value is the number
 * owned; the base class gets both through the private overrides.
 */
#pragma once

#include <optional>
#include <string>

#include "economy/conditions/BaseComparisonPrerequisite.h"

/// Compares how many of an item the player owns.
class ItemCountPrerequisite : public BaseComparisonPrerequisite {
 public:
  std::string name;
  // UNSET marks a missing count, and the condition is then incomplete.
  int count = UNSET;

  Replacements GetLocalizationReplacements() const override;

  BOOST_DESCRIBE_CLASS(ItemCountPrerequisite, (BaseComparisonPrerequisite), (name, count), (), ())

 private:
  bool IsComplete() const override { return IsSet(name, "name") && IsSet(count, "count"); }
  int GetConfiguredValue() const override { return count; }
  std::optional<int> GetCurrentValue() const override;
  bool SetCurrentValue(int value) override;
};
