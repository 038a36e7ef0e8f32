#pragma once

#include <optional>
#include <string>

#include "economy/conditions/BaseComparisonPrerequisite.h"

/// Compares the player's amount of a resource.
class ResourceAmountPrerequisite : public BaseComparisonPrerequisite {
 public:
  std::string resourceName;
  int amount = 0;  ///< 0 counts as not set: "has none" is "lt" 1

  Replacements GetLocalizationReplacements() const override;

  BOOST_DESCRIBE_CLASS(ResourceAmountPrerequisite, (BaseComparisonPrerequisite), (resourceName, amount), (),
                       ())

 private:
  bool IsComplete() const override;
  int GetConfiguredValue() const override { return amount; }
  std::optional<int> GetCurrentValue() const override;
  bool SetCurrentValue(int value) override;
};
