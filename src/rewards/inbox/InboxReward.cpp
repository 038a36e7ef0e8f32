/*
 * Turns the giving of a reward into inbox items that carry it, to be paid out when they are
 * claimed. Icon, texts and analytics are asked of the carried reward, and the base class answers
 * when there is none. The limit methods ask it too, and report no limit if it has none.
 */
#include "rewards/inbox/InboxReward.h"

#include <climits>

#include "engine/core/Describe.h"
#include "rewards/inbox/InboxManager.h"

REGISTER_TYPE(InboxReward)

Rewards InboxReward::Apply(int applicationCount, bool, SceneObject*) {
  if (!Require(bool(reward), "reward")) return {};
  Rewards applied;
  // Three applications add three items that share one reward object, and the result names this
  // reward three times. An item that could not be added is left out of the result.
  for (int i = 0; i < applicationCount; ++i)
    if (InboxManager::instance().AddInboxItem(reward, customName, customDescription, tags))
      applied.push_back(shared_from_this());
  return applied;
}

std::shared_ptr<Sprite> InboxReward::GetIcon() const {
  return reward ? reward->GetIcon() : BaseReward::GetIcon();
}

std::string InboxReward::LocalizeAmount(int applicationCount) const {
  return reward ? reward->LocalizeAmount(applicationCount) : BaseReward::LocalizeAmount(applicationCount);
}

std::string InboxReward::LocalizeName() const {
  return reward ? reward->LocalizeName() : BaseReward::LocalizeName();
}

std::string InboxReward::GetLocalizationKey() const {
  return reward ? reward->GetLocalizationKey() : BaseReward::GetLocalizationKey();
}

auto InboxReward::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  return reward ? reward->GetLocalizationReplacements(applicationCount)
                : BaseReward::GetLocalizationReplacements(applicationCount);
}

std::string InboxReward::Summarize() const {
  return reward ? reward->Summarize() : BaseReward::Summarize();
}

std::optional<Quorvane::ResourceAnalyticsEntry> InboxReward::GetResourceAnalyticsEntry() const {
  // InboxManager checks this entry for negative amounts, so those of a carried reward show through
  // the wrapper.
  return reward ? reward->GetResourceAnalyticsEntry() : BaseReward::GetResourceAnalyticsEntry();
}

void InboxReward::SetIsInAppPurchase(bool value) {
  BaseReward::SetIsInAppPurchase(value);
  // The carried reward is applied later without this wrapper, so it needs the mark itself.
  if (reward) reward->SetIsInAppPurchase(value);
}

const ILimitedReward* InboxReward::GetLimitedReward() const {
  return dynamic_cast<const ILimitedReward*>(reward.get());
}

int InboxReward::GetLimit() const {
  const auto* limited = GetLimitedReward();
  // Together with a current count of 0, INT_MAX stands for no limit.
  return limited ? limited->GetLimit() : INT_MAX;
}

int InboxReward::GetCurrentCount() const {
  const auto* limited = GetLimitedReward();
  return limited ? limited->GetCurrentCount() : 0;
}

bool InboxReward::IsWithinLimit(int applicationCount) const {
  const auto* limited = GetLimitedReward();
  return !limited || limited->IsWithinLimit(applicationCount);
}
