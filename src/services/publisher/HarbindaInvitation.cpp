// What the game offers a player for signing in.
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/rewards/RewardHelper.h"
#include "foundation/startup/GameManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "services/publisher/HarbindaConfig.h"
#include "services/publisher/HarbindaManager.h"

Prerequisites HarbindaManager::GetLoginBadgePrerequisites() const {
  return GetConfig() ? config->loginBadgePrereqs : Prerequisites();
}

// No config and no rewards in the config look the same to the caller: both give nothing.
std::optional<Rewards> HarbindaManager::GetLoginRewards() const {
  return GetConfig() ? config->loginRewards : std::nullopt;
}

bool HarbindaManager::ShouldShowLoginBadge() const {
  return IsReady() && GameManager::IsReady() && IsHButtonVisible() &&
         PrerequisiteHelper::CheckPrerequisites(GetLoginBadgePrerequisites());
}

// Returns true only if this call granted the rewards. Nothing is written before the last check, so
// a call that comes too early can simply be repeated.
bool HarbindaManager::TryGrantLoginRewards() {
  if (!initialized || !GameManager::IsReady() || isGuest()) return false;
  // Until the backend's account is the publisher's, another game may take the place of this one.
  const auto& client = PlayFabManager::instance();
  if (client.IsEnabled() && client.authContext != PlayFabManager::AuthContext::Harbinda) return false;
  if (!UserManager::instance().HasUser() || GetLoginRewardsGrantedFlag()) return false;
  const std::optional<Rewards> rewards = GetLoginRewards();
  // The flag stays unset here, so rewards added to the config later can still be granted.
  if (!rewards) return false;

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "HarbindaLogin";
  // The row records what ApplyRewards returns, not the configured list.
  row.AddRewards(RewardHelper::ApplyRewards(*rewards, 1, /*displayMessages=*/true));
  // Not saved on its own: the save that follows stores the flag and the rewards together, so that
  // a stored reward is not left without its flag and granted again.
  SetLoginRewardsGrantedFlag(true, /*saveUser=*/false);
  SessionManager::instance().SaveUserImmediately();
  Quorvane::AnalyticsHelper::TrackEvent(row);
  return true;
}

bool HarbindaManager::GetLoginRewardsGrantedFlag() const {
  return UserManager::instance().GetFlag(LOGIN_REWARDS_GRANTED_KEY);
}

bool HarbindaManager::SetLoginRewardsGrantedFlag(bool value, bool saveUser) {
  return UserManager::instance().SetFlag(LOGIN_REWARDS_GRANTED_KEY, value, saveUser);
}
