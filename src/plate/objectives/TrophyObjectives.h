#pragma once

#include <functional>
#include <limits>

#include "plate/objectives/BaseObjective.h"

class TrophyModel;

/// Measures the player's active trophies of one category.
class BaseTrophiesObjective : public BaseObjective {
 public:
  static constexpr int UNSET = std::numeric_limits<int>::min();

  std::string trophyCategory;

  BOOST_DESCRIBE_CLASS(BaseTrophiesObjective, (BaseObjective), (trophyCategory), (), ())

 protected:
  int SumOverTrophies(const std::function<int(const TrophyModel&)>& amountOf) const;
};

/// The tiers of the trophies that wait to be claimed.
class TrophiesAchievedObjective : public BaseTrophiesObjective {
 public:
  int count = UNSET;

  int GetRequiredAmount() const override;
  int GetCurrentAmount() const override;

  BOOST_DESCRIBE_CLASS(TrophiesAchievedObjective, (BaseTrophiesObjective), (count), (), ())
};

/// Every tier of every other trophy. Its description may say {{category}}.
class TrophiesAllAchievedObjective : public BaseTrophiesObjective {
 public:
  int GetRequiredAmount() const override;
  int GetCurrentAmount() const override;
  Replacements& GetLocalizationReplacements() const override;

  BOOST_DESCRIBE_CLASS(TrophiesAllAchievedObjective, (BaseTrophiesObjective), (), (), ())
};

/// The trophies whose last tier is claimed.
class TrophiesClaimedObjective : public BaseTrophiesObjective {
 public:
  int count = UNSET;

  int GetRequiredAmount() const override;
  int GetCurrentAmount() const override;

  BOOST_DESCRIBE_CLASS(TrophiesClaimedObjective, (BaseTrophiesObjective), (count), (), ())
};
