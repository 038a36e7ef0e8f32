#pragma once

#include <string>

#include "economy/conditions/BasePrerequisite.h"

/// Compares how many trophies of a category are claimed in all their tiers.
class TrophiesClaimedPrerequisite : public BasePrerequisite {
 public:
  std::string trophyCategory;
  int count = UNSET;
  std::string comparisonType = "ge";

  bool Check() const override;
  Replacements GetLocalizationReplacements() const override;

  BOOST_DESCRIBE_CLASS(TrophiesClaimedPrerequisite, (BasePrerequisite),
                       (trophyCategory, count, comparisonType), (), ())
};
