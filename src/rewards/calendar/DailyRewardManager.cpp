/*
 * Works out which day of the calendar is next and when it is due, and hands out its reward. The
 * player's place is a counter with the last claimed day and a timer with the time of that claim,
 * both in the player save; the next day and time are derived from them and the config at each
 * call. A claim moves both values, which starts the next wait.
 */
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

// Steps a player who has finished back by one day when the version has risen. With 7 rewards the
// last day is 6: the counter goes from 6 to 5, so day 6 is next again. The timer stays, so the
// usual wait still applies.
void DailyRewardManager::ApplyVersion() {
  if (GetVersionCounter() >= GetVersion()) return;
  const int lastDay = GetRewardsCount() - 1;
  if (GetLastClaimDay() >= lastDay) SetRewardCounter(lastDay - 1);
  // Also for players who were not stepped back, so that finishing later under the same version
  // changes nothing.
  SetVersionCounter(GetVersion());
}

// --- the document

Prerequisites DailyRewardManager::GetInterstitialPrereqs() const {
  return GetConfig() ? m_config->interstitialPrereqs : Prerequisites();
}

int DailyRewardManager::GetVersion() const {
  return GetConfig() ? m_config->version : 0;
}

int DailyRewardManager::GetPeriod() const {
  return GetConfig() ? m_config->period : 0;
}

Rewards DailyRewardManager::GetRewards() const {
  return GetConfig() ? m_config->rewards : Rewards();
}

std::shared_ptr<IReward> DailyRewardManager::GetReward(int day) const {
  const int count = GetRewardsCount();
  // Without a config the count is 0 and no day passes, so m_config is used only when it is set.
  if (day >= 0 && day < count) return m_config->rewards[day];
  Log::Warning(count == 0 ? "Cannot get reward; rewards are null or empty."
                          : "Cannot get reward; invalid day " + std::to_string(day),
               this);
  return nullptr;
}

// --- the player's place

int DailyRewardManager::GetLastClaimDay() const {
  // The timer tells whether there was a claim; the counter alone can't, as 0 is also the first
  // day.
  return GetRewardTimer() < 1 ? -1 : GetRewardCounter();
}

int DailyRewardManager::GetNextClaimDay() const {
  const int lastClaimed = GetLastClaimDay();
  // With 7 rewards, 2 gives 3, while 6, the last, and -1 both give 0. A counter beyond the end of
  // a shortened calendar starts over too.
  return lastClaimed >= 0 && lastClaimed < GetRewardsCount() - 1 ? lastClaimed + 1 : 0;
}

int64_t DailyRewardManager::GetNextClaimTime() const {
  const int64_t lastClaim = GetRewardTimer();
  const int period = GetPeriod();
  // A claim at 1000 with a period of 500 gives 1500. 0 makes the reward due at once, also when
  // IsFarAhead holds for the last claim.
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
  // Taken before the counter moves; afterwards it would be the following day.
  const int day = GetNextClaimDay();
  const auto reward = GetReward(day);
  if (!reward) {
    Log::Warning("Cannot claim reward; reward is null", this);
    return false;
  }

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "DailyReward";
  row.context = ValueMap{{"origin", origin}};
  // Apply gives the player the reward; the row only records what it returns.
  row.AddRewards(reward->Apply(1, /*displayMessage=*/true, nullptr));
  Quorvane::AnalyticsHelper::TrackEvent(row);

  // The two belong together: the counter moves the calendar on, and the timer starts the wait.
  SetRewardCounter(day);
  SetRewardTimer(TimeManager::instance().GetServerTime());
  PlayFabManager::instance().WritePlayerEvent("player_claimed_daily_rewards",
                                              ValueMap{{"Day", day}, {"Reward", JsonUtil::ToValue(reward)}});
  // Last, so that listeners who ask for the next day or CanClaim find the claim done.
  claimedEvent(day);
  return true;
}

bool DailyRewardManager::TryDisplayInterstitialDialog(const std::string& origin) {
  if (!CanClaim() || !PrerequisiteHelper::CheckPrerequisites(GetInterstitialPrereqs())) return false;
  if (!DisplayInterstitialDialog(origin)) return false;
  // Only once the dialog has opened; one that didn't open isn't counted as seen.
  SetInterstitialSeenTimer(TimeManager::instance().GetServerTime());
  return true;
}

// --- the player save

int DailyRewardManager::GetRewardCounter() const {
  return UserManager::instance().GetCounter(REWARD_KEY);
}

void DailyRewardManager::SetRewardCounter(int day) {
  UserManager::instance().SetCounter(REWARD_KEY, day);
}

int64_t DailyRewardManager::GetRewardTimer() const {
  return UserManager::instance().GetTimer(REWARD_KEY);
}

void DailyRewardManager::SetRewardTimer(int64_t time) {
  UserManager::instance().SetTimer(REWARD_KEY, time);
}

int DailyRewardManager::GetVersionCounter() const {
  return UserManager::instance().GetCounter(VERSION_COUNTER);
}

void DailyRewardManager::SetVersionCounter(int version) {
  UserManager::instance().SetCounter(VERSION_COUNTER, version);
}

void DailyRewardManager::SetInterstitialSeenTimer(int64_t time) {
  UserManager::instance().SetTimer(INTERSTITIAL_SEEN_TIMER, time);
}
