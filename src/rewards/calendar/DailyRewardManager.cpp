#include "rewards/calendar/DailyRewardManager.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/backend/PlayFabManager.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(DailyRewardsConfig)
REGISTER_FEATURE(DailyRewardManager)

Routine DailyRewardManager::Initialize() {
  if (IsAlreadyInitialized() || !GetConfig()) co_return;
  ApplyVersion();
  initialized = true;
  co_await NextFrame();
}

void DailyRewardManager::ApplyVersion() {
  auto& user = UserManager::instance();
  if (user.GetCounter(VERSION_COUNTER) >= m_config->version) return;
  const int lastDay = GetRewardsCount() - 1;
  if (GetLastClaimDay() >= lastDay) user.SetCounter(REWARD_KEY, lastDay - 1);
  user.SetCounter(VERSION_COUNTER, m_config->version);
}

// --- configuration

int DailyRewardManager::GetRewardsCount() const {
  return GetConfig() ? int(m_config->rewards.size()) : 0;
}

std::shared_ptr<IReward> DailyRewardManager::GetReward(int day) const {
  const int count = GetRewardsCount();
  if (day >= 0 && day < count) return m_config->rewards[day];
  Log::Warning(count == 0 ? "Cannot get reward; rewards are null or empty."
                          : "Cannot get reward; invalid day " + std::to_string(day),
               this);
  return nullptr;
}

// --- the player's place

int DailyRewardManager::GetLastClaimDay() const {
  const auto& user = UserManager::instance();
  return user.GetTimer(REWARD_KEY) < 1 ? -1 : user.GetCounter(REWARD_KEY);
}

int DailyRewardManager::GetNextClaimDay() const {
  const int lastClaimed = GetLastClaimDay();
  return lastClaimed >= 0 && lastClaimed < GetRewardsCount() - 1 ? lastClaimed + 1 : 0;
}

int64_t DailyRewardManager::GetNextClaimTime() const {
  const int64_t lastClaim = UserManager::instance().GetTimer(REWARD_KEY);
  const int period = GetConfig() ? m_config->period : 0;
  return lastClaim < 1 || TimeHelper::IsFarAhead(lastClaim, period) ? 0 : lastClaim + period;
}

int64_t DailyRewardManager::GetTimeRemainingUntilNextClaim() const {
  const int64_t nextClaim = GetNextClaimTime();
  return nextClaim < 1 ? 0 : TimeHelper::GetTimeRemainingUntilEvent(nextClaim);
}

bool DailyRewardManager::CanClaim() const {
  return IsReady() && GetTimeRemainingUntilNextClaim() < 1;
}

// --- claiming

bool DailyRewardManager::TryClaimReward(const std::string& origin) {
  if (!CanClaim()) {
    Log::Warning("Cannot claim reward.", this);
    return false;
  }
  const int day = GetNextClaimDay();
  const auto reward = GetReward(day);
  if (!reward) {
    Log::Warning("Cannot claim reward; reward is null", this);
    return false;
  }

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "DailyReward";
  row.context = ValueMap{{"origin", origin}};
  row.AddRewards(reward->Apply(1, /*displayMessage=*/true, nullptr));
  Quorvane::AnalyticsHelper::TrackEvent(row);

  auto& user = UserManager::instance();
  user.SetCounter(REWARD_KEY, day);
  user.SetTimer(REWARD_KEY, TimeManager::instance().GetServerTime());
  PlayFabManager::instance().WritePlayerEvent("player_claimed_daily_rewards",
                                              ValueMap{{"Day", day}, {"Reward", JsonUtil::ToValue(reward)}});
  claimedEvent(day);
  return true;
}

bool DailyRewardManager::TryDisplayInterstitialDialog(const std::string& origin) {
  if (!CanClaim() || !PrerequisiteHelper::CheckPrerequisites(m_config->interstitialPrereqs)) return false;
  if (!DisplayInterstitialDialog(origin)) return false;
  UserManager::instance().SetTimer(INTERSTITIAL_SEEN_TIMER, TimeManager::instance().GetServerTime());
  return true;
}
