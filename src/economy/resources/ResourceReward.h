#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/rewards/BaseReward.h"

/// An amount of one resource; a negative one takes away.
class ResourceReward : public BaseReward, public ICombinableReward, public ILimitedReward {
 public:
  std::string resourceName;
  int amount = 0;

  ResourceReward() = default;
  ResourceReward(std::string resourceName, int amount)
      : resourceName(std::move(resourceName)), amount(amount) {}

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;

  std::shared_ptr<Sprite> GetIcon() const override;
  std::string LocalizeAmount(int applicationCount) const override;
  std::string LocalizeName() const override;
  std::string GetLocalizationKey() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  std::string Summarize() const override;
  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override;
  int CompareTo(const IReward& other) const override;
  std::string GetCombinableKey() const override;
  std::shared_ptr<IReward> TryCombine(const IReward& reward) const override;

  int GetLimit() const override;
  int GetCurrentCount() const override;
  bool IsWithinLimit(int applicationCount) const override;  ///< while there is any room at all
  int CountApplicationsThatFit(int wanted) const override;

  BOOST_DESCRIBE_CLASS(ResourceReward, (BaseReward, ILimitedReward), (resourceName, amount), (), ())
};
