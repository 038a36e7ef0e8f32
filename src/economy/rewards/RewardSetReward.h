#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/rewards/BaseIndeterminateReward.h"

/// All rewards of a named set; as a message, its chest opens.
class RewardSetReward : public BaseIndeterminateReward, public ICombinableReward {
 public:
  std::string name;
  int count = 1;

  RewardSetReward() = default;
  RewardSetReward(std::string name, int count) : name(std::move(name)), count(count) {}

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;
  void DisplayMessage() const override;

  std::shared_ptr<Sprite> GetIcon() const override;
  std::string LocalizeAmount(int applicationCount) const override;
  std::string LocalizeName() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  std::string Summarize() const override;
  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override;
  int CompareTo(const IReward& other) const override;
  std::string GetCombinableKey() const override;
  std::shared_ptr<IReward> TryCombine(const IReward& reward) const override;

  BOOST_DESCRIBE_CLASS(RewardSetReward, (BaseIndeterminateReward), (name, count), (), ())

 private:
  bool m_isBeingApplied = false;
};
