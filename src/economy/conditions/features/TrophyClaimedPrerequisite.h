#pragma once

#include <optional>
#include <string>

#include "economy/conditions/BaseComparisonPrerequisite.h"

/// Compares the tier up to which the player has claimed a trophy.
class TrophyClaimedPrerequisite : public BaseComparisonPrerequisite {
 public:
  std::string name;
  int tier = UNSET;

  BOOST_DESCRIBE_CLASS(TrophyClaimedPrerequisite, (BaseComparisonPrerequisite), (name, tier), (), ())

 private:
  bool IsComplete() const override { return IsSet(name, "name") && IsSet(tier, "tier"); }
  int GetConfiguredValue() const override { return tier; }
  std::optional<int> GetCurrentValue() const override;
  bool SetCurrentValue(int value) override;
};
