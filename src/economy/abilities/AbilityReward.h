/*
 * Declares a reward that is limited by time instead of by a held amount.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/rewards/BaseReward.h"

/// Seconds of an ability, or as many of them as its window has room for.
class AbilityReward : public BaseReward, public ILimitedReward {
 public:
  // Has to name a configured ability, or Apply gives nothing.
  std::string abilityName;
  // Seconds for one application; Apply requires more than 0.
  int duration = 0;

  AbilityReward() = default;
  AbilityReward(std::string abilityName, int duration)
      : abilityName(std::move(abilityName)), duration(duration) {}

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;

  std::shared_ptr<Sprite> GetIcon() const override;
  std::string LocalizeAmount(int applicationCount) const override;
  std::string LocalizeName() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;
  std::string Summarize() const override;

  // The configured maximum in seconds, whatever part of it an open window has used.
  int GetLimit() const override;
  // Time in an open window isn't counted here; IsWithinLimit allows for it through the room left.
  int GetCurrentCount() const override { return 0; }
  bool IsWithinLimit(int applicationCount) const override;  ///< never during the cooldown

  BOOST_DESCRIBE_CLASS(AbilityReward, (BaseReward, ILimitedReward), (abilityName, duration), (), ())
};
