/*
 * Describes a flat change to one trait's base value, scaled by the application count for both the
 * applicator and the text.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/effects/BaseTraitEffect.h"

/// Adds to the base value of a trait.
class ModifyTraitBaseEffect : public BaseTraitEffect {
 public:
  // For one application, in the trait's own units; may be negative.
  double delta = 0;

  std::shared_ptr<IEffectApplicator> GetApplicator(const std::string& id, int applicationCount) override;
  std::optional<double> GetValue(int applicationCount) const override;
  std::string GetFormattedValue(int applicationCount) const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  BOOST_DESCRIBE_CLASS(ModifyTraitBaseEffect, (BaseTraitEffect), (delta), (), ())
};
