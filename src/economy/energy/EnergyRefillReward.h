/*
 * Declares a reward that has no amount of its own: the class adds no fields and overrides how it
 * is applied, summarized and limited.
 */
#pragma once

#include <string>

#include "economy/energy/BaseEnergyReward.h"

/// Fills an energy up to its maximum.
class EnergyRefillReward : public BaseEnergyReward {
 public:
  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;
  std::string Summarize() const override;
  bool IsWithinLimit(int applicationCount) const override;
  int CountApplicationsThatFit(int wanted) const override;

  BOOST_DESCRIBE_CLASS(EnergyRefillReward, (BaseEnergyReward), (), (), ())
};
