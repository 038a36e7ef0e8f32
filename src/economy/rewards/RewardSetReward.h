/*
 * Describes a reward that stands for a named set and a count; Apply, the texts, the icon and the
 * analytics entry all work from these two fields.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/rewards/BaseIndeterminateReward.h"
#include "economy/rewards/CountedReward.h"

/// All rewards of a named set; as a message, its chest opens.
class RewardSetReward : public CountedReward<RewardSetReward, BaseIndeterminateReward> {
 public:
  std::string name;
  int count = 1;

  RewardSetReward() = default;
  RewardSetReward(std::string name, int count) : name(std::move(name)), count(count) {}

  Rewards Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) override;
  void DisplayMessage() const override;

  std::shared_ptr<Sprite> GetIcon() const override;
  std::string LocalizeName() const override;
  Replacements GetLocalizationReplacements(int applicationCount) const override;

  std::optional<Quorvane::ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override;
  // The count is left out, so rewards of the same set share a key whether they hold 1 or 5.
  std::string GetCombinableKey() const override { return "RewardSetReward_" + name; }
  const std::string& GetThing() const { return name; }
  int GetNumber() const { return count; }

  BOOST_DESCRIBE_CLASS(RewardSetReward, (BaseIndeterminateReward), (name, count), (), ())

 private:
  // Up only while Apply hands out the set, and kept per object, so it stops only an Apply that
  // comes back to this same reward.
  bool m_isBeingApplied = false;
};
