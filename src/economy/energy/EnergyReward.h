#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/energy/BaseEnergyReward.h"

/// Units of an energy, also beyond its maximum.
class EnergyReward : public BaseEnergyReward, public ICombinableReward {
 public:
  int amount = 0;

  EnergyReward() = default;
  EnergyReward(std::string name, int amount);

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;

  std::string LocalizeAmount(int applicationCount) const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  std::string Summarize() const override;
  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override;
  int CompareTo(const IReward& other) const override;
  std::string GetCombinableKey() const override;
  std::shared_ptr<IReward> TryCombine(const IReward& reward) const override;
  bool IsWithinLimit(int applicationCount) const override;  ///< as long as it would not fill the energy

  BOOST_DESCRIBE_CLASS(EnergyReward, (BaseEnergyReward), (amount), (), ())
};
