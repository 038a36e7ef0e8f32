#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "economy/rewards/BaseReward.h"

/// Puts another reward into the player's inbox. It looks, and counts in analytics, like the one it carries.
class InboxReward : public BaseReward, public ILimitedReward {
 public:
  std::shared_ptr<IReward> reward;
  std::string customName, customDescription;  ///< see InboxItemModel
  std::vector<std::string> tags;

  InboxReward() = default;
  InboxReward(std::shared_ptr<IReward> reward, std::vector<std::string> tags)
      : reward(std::move(reward)), tags(std::move(tags)) {}

  /// Gives itself once for each item that it has put in: not at all while no save is loaded.
  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;

  std::shared_ptr<Sprite> GetIcon() const override;
  std::string LocalizeAmount(int applicationCount) const override;
  std::string LocalizeName() const override;
  std::string GetLocalizationKey() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  std::string Summarize() const override;
  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override;
  void SetIsInAppPurchase(bool value) override;

  int GetLimit() const override;
  int GetCurrentCount() const override;
  bool IsWithinLimit(int applicationCount) const override;

  BOOST_DESCRIBE_CLASS(InboxReward, (BaseReward, ILimitedReward),
                       (reward, customName, customDescription, tags), (), ())

 private:
  const ILimitedReward* GetLimitedReward() const;
};
