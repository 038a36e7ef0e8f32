/*
 * Declares a reward of a given number of units of one energy. The class passes itself to
 * CountedReward as a template argument, which is how that base can reach the non-virtual GetThing
 * and GetNumber.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/energy/BaseEnergyReward.h"
#include "economy/rewards/CountedReward.h"

/// Units of an energy, also beyond its maximum.
class EnergyReward : public CountedReward<EnergyReward, BaseEnergyReward> {
 public:
  // The default of 0 is refused by Apply, so a default-constructed reward needs a value first.
  int amount = 0;

  EnergyReward() = default;
  EnergyReward(std::string name, int amount);

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;

  Replacements GetLocalizationReplacements(int applicationCount) const override;

  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override;
  // Holds the energy but not the amount, so rewards of 2 and 5 units of the same energy share one
  // key.
  std::string GetCombinableKey() const override { return "EnergyReward " + energyName; }
  const std::string& GetThing() const { return energyName; }
  int GetNumber() const { return amount; }
  bool IsWithinLimit(int applicationCount) const override;  ///< as long as it would not fill the energy

  BOOST_DESCRIBE_CLASS(EnergyReward, (BaseEnergyReward), (amount), (), ())
};
