/*
 * Remembers what the last application gave, so that a reward whose content is not known beforehand
 * can be summarized and shown afterwards.
 */
#include "economy/rewards/BaseIndeterminateReward.h"

#include "economy/rewards/RewardHelper.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(BaseIndeterminateReward)

std::string BaseIndeterminateReward::Summarize() const {
  if (m_appliedRewards) return RewardHelper::SummarizeRewards(*m_appliedRewards, /*combine=*/true);
  Log::Warning("Cannot summarize; reward has not been applied yet.");
  return "";
}

Rewards BaseIndeterminateReward::Conclude(Rewards appliedRewards, bool displayMessage) {
  // Stored before the message, because BaseIndeterminateReward::DisplayMessage reads it and shows
  // nothing without it.
  m_appliedRewards = appliedRewards;
  if (displayMessage) DisplayMessage();
  return appliedRewards;
}
