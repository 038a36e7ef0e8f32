#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/effects/BaseTraitEffect.h"

/// Lets a trait grow by a share of itself.
class AddTraitMultiplierEffect : public BaseTraitEffect {
 public:
  double percent = 0;  ///< a fraction, whatever its name says: 0.5 is half as much again

  std::shared_ptr<IEffectApplicator> GetApplicator(const std::string& id, int applicationCount) override;
  std::optional<double> GetValue(int applicationCount) const override;
  std::string GetFormattedValue(int applicationCount) const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  BOOST_DESCRIBE_CLASS(AddTraitMultiplierEffect, (BaseTraitEffect), (percent), (), ())
};
