/*
 * Ties a reward to an energy by name and leaves applying it to subclasses.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/rewards/BaseReward.h"

/// A reward in an energy, whose maximum is its limit.
class BaseEnergyReward : public BaseReward, public ILimitedReward {
 public:
  std::string energyName;

  std::shared_ptr<Sprite> GetIcon() const override;
  std::string LocalizeName() const override;
  std::string GetLocalizationKey() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  int GetLimit() const override;
  // Includes what has recharged up to now, and can be above the limit, since added units aren't
  // capped.
  int GetCurrentCount() const override;

  BOOST_DESCRIBE_CLASS(BaseEnergyReward, (BaseReward, ILimitedReward), (energyName), (), ())
};
