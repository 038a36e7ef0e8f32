/*
 * Applies a configured set of rewards as if it were one. Apply finds the set by name, hands its
 * list to RewardHelper::ApplyRewards and passes what was really given to Conclude. The rewards
 * belong to the shared config, so changes made to them for one purchase are taken back before
 * Apply returns.
 */
#include "economy/rewards/RewardSetReward.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

REGISTER_TYPE(RewardSetReward)

/// Only while they are applied: the same set may be given for nothing elsewhere.
static void MarkAsBought(const Rewards& rewards, bool isBought) {
  for (const auto& reward : rewards)
    if (reward) reward->SetIsInAppPurchase(isBought);
}

Rewards RewardSetReward::Apply(int applicationCount, bool displayMessage, SceneObject*) {
  if (!Require(!name.empty(), "name") || !Require(count >= 1, "count")) return {};
  const auto set = RewardHelper::GetRewardSetConfig(name);
  if (!Require(bool(set), "rewardSetConfig") || !Require(!set->rewards.empty(), "rewardSetConfig.rewards"))
    return {};
  // A set may reach itself through a nested reward. The nested call finds the flag still up and
  // gives nothing, so the recursion ends there.
  if (m_isBeingApplied) {
    Log::Warning("Cannot apply RewardSetReward; reward set \"" + name + "\" contains itself.");
    return {};
  }

  m_isBeingApplied = true;
  MarkAsBought(set->rewards, isInAppPurchase);
  // A count of 2 applied 3 times runs the list with 6 applications.
  Rewards applied = RewardHelper::ApplyRewards(set->rewards, Amounts::Product(count, applicationCount));
  MarkAsBought(set->rewards, false);
  m_isBeingApplied = false;

  return Conclude(std::move(applied), displayMessage);
}

std::shared_ptr<Sprite> RewardSetReward::GetIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("RewardSetIcon_", name);
}

std::string RewardSetReward::LocalizeName() const {
  return LocalizationManager::instance().GetPrefixedText("RewardSetName_", name);
}

auto RewardSetReward::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  return {{"name", LocalizeName()}, {"amount", LocalizeAmount(applicationCount)}};
}

std::optional<Quorvane::ResourceAnalyticsEntry> RewardSetReward::GetResourceAnalyticsEntry() const {
  return {{"RewardSet", name, count}};
}
