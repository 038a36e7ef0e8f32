#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/conditions/IValidatable.h"
#include "economy/rewards/CountedReward.h"

/// A number of one item. When they don't all fit, the player gets none; of a purchase, those that fit.
class ItemReward : public CountedReward<ItemReward>, public ILimitedReward, public IValidatable {
 public:
  std::string name;
  int count = 1;

  ItemReward() = default;
  ItemReward(std::string name, int count) : name(std::move(name)), count(count) {}

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;

  std::shared_ptr<Sprite> GetIcon() const override;
  std::string LocalizeName() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override;
  std::string GetCombinableKey() const override { return "ItemReward_" + name; }
  const std::string& GetThing() const { return name; }
  int GetNumber() const { return count; }

  int GetLimit() const override;
  int GetCurrentCount() const override;
  bool IsWithinLimit(int applicationCount) const override;
  bool TryValidate() override;    ///< makes room for it
  bool TryInvalidate() override;  ///< fills up to the limit

  BOOST_DESCRIBE_CLASS(ItemReward, (BaseReward, ILimitedReward), (name, count), (), ())
};
