#pragma once

#include <string>

#include "economy/effects/BaseEffect.h"
#include "engine/core/OrderedMap.h"

/// An effect on one trait, with a description of its own for each.
class BaseTraitEffect : public BaseEffect {
 public:
  using Replacements = OrderedMap<std::string, std::string>;

  std::string trait;

  std::string GetLocalizedDescription(int applicationCount) const override;
  std::string GetLocalizationKey() const { return ClassName(*this) + '_' + trait; }
  virtual Replacements GetLocalizationReplacements(int applicationCount) const = 0;

  BOOST_DESCRIBE_CLASS(BaseTraitEffect, (BaseEffect), (trait), (), ())
};
