/*
 * Defines effects whose presence is their whole meaning: they have no value, no formatted text,
 * and an applicator that changes nothing.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/effects/BaseEffect.h"
#include "economy/effects/BaseEffectApplicator.h"

/// An effect that does nothing but be there, for HasAppliedEffectPrerequisite to find.
class BaseExistentialEffect : public BaseEffect {
 public:
  std::shared_ptr<IEffectApplicator> GetApplicator(const std::string& id, int applicationCount) override;
  // Has no number, so callers must test the result before dereferencing it.
  std::optional<double> GetValue(int applicationCount) const override { return std::nullopt; }
  std::string GetFormattedValue(int applicationCount) const override { return ""; }

  BOOST_DESCRIBE_CLASS(BaseExistentialEffect, (BaseEffect), (), (), ())
};

// A class of its own, because EffectManager finds effects by their exact class.
class RemoveInterstitialAdsEffect : public BaseExistentialEffect {
  BOOST_DESCRIBE_CLASS(RemoveInterstitialAdsEffect, (BaseExistentialEffect), (), (), ())
};

// Inherits the empty ApplyInternal and RemoveInternal, so only the applied flag changes.
class ExistentialEffectApplicator : public BaseEffectApplicator {
 public:
  using BaseEffectApplicator::BaseEffectApplicator;
};
