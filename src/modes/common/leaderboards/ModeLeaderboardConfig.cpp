/*
 * Finds the tier that a position falls in, and wraps a tier's reward for the inbox. Tier numbers
 * count from 1 and the list from 0; GetTierConfig makes the shift.
 */
#include "modes/common/leaderboards/ModeLeaderboardConfig.h"

#include "economy/Entries.h"
#include "engine/core/Describe.h"
#include "rewards/inbox/InboxReward.h"

REGISTER_TYPE(ModeLeaderboardConfig)
REGISTER_TYPE(LeaderboardTierConfig)
REGISTER_TYPE(PeriodicLeaderboardConfig)

Rewards LeaderboardTierConfig::GetRewardsForInbox(std::vector<std::string> tags,
                                                  std::string letterName) const {
  if (!reward) {
    Log::Warning("Unable to get rewards for inbox: reward is null.");
    return {};
  }
  const auto letter = std::make_shared<InboxReward>(reward, std::move(tags));
  letter->customName = std::move(letterName);
  return {letter};
}

int PeriodicLeaderboardConfig::GetTier(int position) const {
  for (int tier = 1; tier <= GetMaxTier(); ++tier) {
    const auto range = GetTierConfig(tier);
    // With tiers of 1 to 10 and 11 to 50, position 10 gives 1, 11 gives 2 and 51 gives 0. Where
    // ranges overlap, the lower tier wins. A null tier matches nothing but keeps its number.
    if (range && range->minPosition <= position && position <= range->maxPosition) return tier;
  }
  return 0;
}

std::shared_ptr<LeaderboardTierConfig> PeriodicLeaderboardConfig::GetTierConfig(int tier) const {
  return Entries::At(GetTiers(), tier - 1);
}
