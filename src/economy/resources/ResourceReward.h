/*
 * Describes a change to one resource's balance as a reward. CountedReward supplies the amount
 * text, summary, order and merging, for which it reads GetThing and GetNumber; ILimitedReward lets
 * callers ask how many applications still fit.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/rewards/CountedReward.h"

/// An amount of one resource; a negative one takes away.
class ResourceReward : public CountedReward<ResourceReward>, public ILimitedReward {
 public:
  std::string resourceName;
  // 0 counts as not set, and Apply refuses it.
  int amount = 0;

  ResourceReward() = default;
  // CountedReward::TryCombine builds the merged reward with this one, so the thing must come
  // before the number.
  ResourceReward(std::string resourceName, int amount)
      : resourceName(std::move(resourceName)), amount(amount) {}

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;

  std::shared_ptr<Sprite> GetIcon() const override;
  std::string LocalizeName() const override;
  std::string GetLocalizationKey() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override;
  // The class name in front keeps it apart from things of another class with the same name.
  std::string GetCombinableKey() const override { return "ResourceReward " + resourceName; }
  const std::string& GetThing() const { return resourceName; }
  int GetNumber() const { return amount; }

  int GetLimit() const override;
  int GetCurrentCount() const override;
  bool IsWithinLimit(int applicationCount) const override;  ///< while there is any room at all
  int CountApplicationsThatFit(int wanted) const override;

  BOOST_DESCRIBE_CLASS(ResourceReward, (BaseReward, ILimitedReward), (resourceName, amount), (), ())
};
