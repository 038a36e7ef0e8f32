#include "modes/common/leaderboards/PeriodicLeaderboards.h"

#include "economy/rewards/RewardHelper.h"
#include "engine/core/Clock.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/Lists.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/backend/PlayFabManager.h"
#include "save/leaderboards/LeaderboardManager.h"
#include "save/session/SessionManager.h"

void PeriodicLeaderboards::Listen(Component& manager) {
  LeaderboardManager::updateLeaderboardsSuccessEvent.Add(
      manager, [this](const std::vector<std::string>& names) { OnUpdateLeaderboardsSuccess(names); });
  LeaderboardManager::getAroundPlayerLeaderboardSuccessEvent.Add(
      manager, [this](const std::string& name) { OnGetAroundPlayerLeaderboardSuccess(name); });
  SessionManager::titleDataRefreshedEvent.Add(manager, [this] { OnTitleDataRefreshed(); });
}

void PeriodicLeaderboards::Start() {
  RefreshLeaderboardNumberByDayOfWeek();
  RefreshCurrentLeaderboardName();
  RefreshPeriodicLeaderboardPosition(0);
}

void PeriodicLeaderboards::Update() {
  if (m_positionRefresh) return AdvancePositionRefresh();
  if (TimeHelper::GetTimeElapsedSinceEvent(m_lastPositionRefreshTime) <
      GetPeriodicLeaderboardRefreshInterval())
    return;

  m_lastPositionRefreshTime = TimeManager::instance().GetServerTime();
  RefreshPeriodicLeaderboardPosition(0);
}

const PeriodicLeaderboardConfig* PeriodicLeaderboards::FindPeriodicConfig() const {
  return dynamic_cast<const PeriodicLeaderboardConfig*>(FindConfig());
}

// --- names

std::string PeriodicLeaderboards::GetAllTimeLeaderboardName() const {
  const auto* config = FindPeriodicConfig();
  return config ? config->allTimeLeaderboardName : "";
}

const std::string& PeriodicLeaderboards::GetCurrentLeaderboardName() {
  if (m_currentLeaderboardName.empty()) RefreshCurrentLeaderboardName();
  return m_currentLeaderboardName;
}

std::string PeriodicLeaderboards::CannotFormName(const std::string& reason) {
  Log::Warning("Unable to refresh current period leaderboard: " + reason);
  return "";
}

void PeriodicLeaderboards::RefreshLeaderboardNumberByDayOfWeek() {
  const std::string unable = "Unable to RefreshLeaderboardNumberByDayOfWeek: ";
  const auto& titleData = PlayFabManager::instance().titleData;
  if (!titleData) return Log::Warning(unable + "PlayFab title data is null.");

  const auto numbers = titleData->find(TITLE_DATA_KEY);
  if (numbers == titleData->end())
    return Log::Warning(unable + "PlayFab title data does not contain key " + TITLE_DATA_KEY + ".");
  if (numbers->second.empty()) return Log::Warning(unable + "leaderboardNumberData is null.");
  m_leaderboardNumberByDayOfWeek = JsonUtil::DeserializeObject<BoardNumbers>(numbers->second);
}

// --- the player on the boards

void PeriodicLeaderboards::UpdateAllTimeLeaderboard(int levelValue, int scoreValue) const {
  Post("all-time leaderboard", GetAllTimeLeaderboardName(), levelValue, scoreValue);
}

std::shared_ptr<LeaderboardEntryModel> PeriodicLeaderboards::GetAllTimeCurrentUserLeaderboardEntry() const {
  return GetOwnRow(GetAllTimeLeaderboardName());
}

std::shared_ptr<LeaderboardEntryModel> PeriodicLeaderboards::GetPeriodicCurrentUserLeaderboardEntry() const {
  return GetOwnRow(m_currentLeaderboardName);
}

int PeriodicLeaderboards::GetPeriodicLeaderboardRefreshInterval() const {
  const auto* config = FindPeriodicConfig();
  return config ? config->periodicLeaderboardRefreshInterval : INT_MAX;
}

void PeriodicLeaderboards::RefreshPeriodicLeaderboardPosition(float delay) {
  if (m_positionRefresh || !IsEnabledAndUnlocked() || !MayHavePosition()) return;
  if (GetAroundPlayerMaxResults() < 1 || GetCurrentLeaderboardName().empty()) return;

  m_positionRefresh = PositionRefresh{Clock::GameTime() + delay, std::nullopt};
  AdvancePositionRefresh();
}

void PeriodicLeaderboards::AdvancePositionRefresh() {
  if (const auto askedAt = m_positionRefresh->askedAt) {
    if (Clock::RealTime() - *askedAt > READ_TIMEOUT) m_positionRefresh.reset();
  } else if (Clock::GameTime() >= m_positionRefresh->dueAt) {
    m_positionRefresh->askedAt = Clock::RealTime();
    LeaderboardManager::instance().QueueGetAroundPlayerLeaderboard(m_currentLeaderboardName,
                                                                   GetAroundPlayerMaxResults());
  }
}

void PeriodicLeaderboards::OnUpdateLeaderboardsSuccess(const std::vector<std::string>& leaderboardNames) {
  if (!Contains(leaderboardNames, m_currentLeaderboardName)) return;
  m_positionRefresh.reset();  // a read that is under way would not know the new score
  RefreshPeriodicLeaderboardPosition(LeaderboardManager::instance().GetAfterUpdateWaitPeriod());
}

/// Also a read that somebody else has asked for.
void PeriodicLeaderboards::OnGetAroundPlayerLeaderboardSuccess(const std::string& leaderboardName) {
  if (leaderboardName != m_currentLeaderboardName) return;
  if (m_positionRefresh && m_positionRefresh->askedAt) m_positionRefresh.reset();
  m_lastPositionRefreshTime = TimeManager::instance().GetServerTime();
}

// --- tiers

LeaderboardTiers PeriodicLeaderboards::GetPeriodicTierConfigs() const {
  const auto* config = FindPeriodicConfig();
  return config ? config->GetTiers() : LeaderboardTiers();
}

int PeriodicLeaderboards::GetPeriodicTier(int position) const {
  const auto* config = FindPeriodicConfig();
  return config ? config->GetTier(position) : 0;
}

std::shared_ptr<LeaderboardTierConfig> PeriodicLeaderboards::GetPeriodicTierConfig(int tier) const {
  const auto* config = FindPeriodicConfig();
  return config ? config->GetTierConfig(tier) : nullptr;
}

int PeriodicLeaderboards::SendPrize(const LeaderboardEntryModel& ownRow, PrizeLabel label) const {
  const int tier = GetPeriodicTier(ownRow.position);
  const auto tierConfig = GetPeriodicTierConfig(tier);
  const Rewards rewards = tierConfig ? tierConfig->GetRewardsForInbox(std::move(label.inboxTags)) : Rewards();
  if (rewards.empty()) return tier;

  Quorvane::EconomyAnalyticsEvent row;
  row.type = label.rowType;
  row.context = label.rowContext;
  row.AddRewards(RewardHelper::ApplyRewards(rewards, 1, /*displayMessages=*/true));
  Quorvane::AnalyticsHelper::TrackEvent(row);

  ValueMap& body = label.playerEventBody;
  body["LeaderboardEntry"] = JsonUtil::ToValue(ownRow);
  body["Tier"] = tier;
  body["Rewards"] = JsonUtil::ToValue(rewards);
  PlayFabManager::instance().WritePlayerEvent(label.playerEvent, body);
  return tier;
}
