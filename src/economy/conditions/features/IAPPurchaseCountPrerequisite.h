#pragma once

#include <optional>
#include <string>

#include "economy/conditions/BaseComparisonPrerequisite.h"

/// Compares how often the player has bought a bundle.
class IAPPurchaseCountPrerequisite : public BaseComparisonPrerequisite {
 public:
  std::string name;
  int count = UNSET;

  IAPPurchaseCountPrerequisite() = default;
  IAPPurchaseCountPrerequisite(std::string name, int count, std::string comparison);

  int GetPurchaseCounter() const;  ///< 0 for a bundle that does not exist

  BOOST_DESCRIBE_CLASS(IAPPurchaseCountPrerequisite, (BaseComparisonPrerequisite), (name, count), (), ())

 private:
  bool IsComplete() const override { return IsSet(name, "name") && IsSet(count, "count"); }
  int GetConfiguredValue() const override { return count; }
  std::optional<int> GetCurrentValue() const override { return GetPurchaseCounter(); }
  bool SetCurrentValue(int value) override;
};
