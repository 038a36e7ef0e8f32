/*
 * Turns the final position in ended events into a prize and a mark on the player's counters. A
 * pass collects the ended schedules that are still unmarked, queues a read of each one's board and
 * remembers the schedule under the board's name. When a read succeeds, its schedule is taken out
 * of that map and a routine settles it once the game is ready. Settling can be put off when the
 * board still lacks a score, and then the pass asks once more after a delay.
 */
#include "modes/events/UserEventRewardsManager.h"

#include <utility>

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "foundation/time/TimeManager.h"
#include "modes/events/UserEventManager.h"
#include "modes/events/leaderboard/EventLeaderboardManager.h"
#include "modes/events/rage/UserEventRageModeHelper.h"
#include "rewards/inbox/InboxTag.h"
#include "save/leaderboards/LeaderboardManager.h"
#include "save/user/UserManager.h"
#include "ui/features/FeatureLockHelper.h"

REGISTER_TYPE(UserEventRewardsManager)

static constexpr float SECONDS_TO_RANK = 10;

static bool HasAccessToEvents() {
  return FeatureLockHelper::IsUnlocked(
      FeatureLockHelper::GetFeatureLockConfigByName(UserEventManager::FEATURE_LOCK_NAME));
}

void UserEventRewardsManager::OnCreate() {
  LeaderboardManager::getAroundPlayerLeaderboardSuccessEvent.Add(
      *this, &UserEventRewardsManager::OnGetAroundPlayerLeaderboardSuccess);
}

Routine UserEventRewardsManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;
  // This only queues the reads; the settling waits for the game to be ready, so a start is not
  // held up.
  TryApplyExpiredEventsRewards();
  initialized = true;
}

Routine UserEventRewardsManager::Reset() {
  // Routines still waiting to settle belong to the earlier pass and are stopped before the new one
  // asks again.
  StopRoutines();
  initialized = false;
  return Initialize();
}

int UserEventRewardsManager::GetAppliedRewardsTier(const std::string& scheduleName) const {
  return UserManager::instance().GetCounter(EVENT_REWARDS_APPLIED_COUNTER_PREFIX + scheduleName);
}

void UserEventRewardsManager::SetAppliedRewardsTier(const std::string& scheduleName, int tier) {
  UserManager::instance().SetCounter(EVENT_REWARDS_APPLIED_COUNTER_PREFIX + scheduleName, tier);
}

bool UserEventRewardsManager::HasTieredRewards() const {
  return !EventLeaderboardManager::instance().GetPeriodicTierConfigs().empty();
}

// --- asking

bool UserEventRewardsManager::TryApplyExpiredEventsRewards() {
  m_mayAskAgain = true;
  return AskForBoards();
}

bool UserEventRewardsManager::AskForBoards() {
  m_pendingSchedules.clear();
  if (!HasTieredRewards() || !UserManager::instance().HasUser() || !HasAccessToEvents()) return false;

  ReopenEventsToCome();
  for (const Schedule& schedule : UserEventManager::instance().GetExpiredScheduleConfigs()) {
    // The mark is what keeps an event from being asked for on each pass: 0 is open, while a tier
    // such as 2, or NO_TIER, is settled.
    if (!NeedsSettling(schedule)) continue;
    m_pendingSchedules[schedule->GetEventLeaderboardName()] = schedule;
    LeaderboardManager::instance().QueueGetAroundPlayerLeaderboard(schedule->GetEventLeaderboardName(), 1);
  }
  return !m_pendingSchedules.empty();
}

/// Those were settled on a phone whose date was wrong. A prize that has been sent stays the only one.
void UserEventRewardsManager::ReopenEventsToCome() {
  for (const Schedule& schedule : UserEventManager::instance().GetScheduleConfigs())
    if (schedule && !schedule->HasEnded() && GetAppliedRewardsTier(schedule->name) == NO_TIER)
      SetAppliedRewardsTier(schedule->name, 0);
}

/// A new player has no place in all the events that were over before they began. When that was may be wrong
/// by the phone's first date, but who has won a level was there.
bool UserEventRewardsManager::NeedsSettling(const Schedule& schedule) const {
  // An event that ended at 1000 is skipped for a player created at 2000, unless a level was won in
  // it.
  const bool mayHavePlayed =
      schedule->GetEndTimestamp() >= TimeManager::instance().GetGlobalCreatedAtTime() ||
      UserEventRageModeHelper::HasWonALevel(schedule);
  return mayHavePlayed && !HasBeenGrantedTieredRewards(schedule->name);
}

void UserEventRewardsManager::OnGetAroundPlayerLeaderboardSuccess(const std::string& leaderboardName) {
  // Extracting the entry lets one answer settle one event: a second read of the same board, or a
  // read that others asked for, finds nothing here.
  if (auto pending = m_pendingSchedules.extract(leaderboardName))
    StartRoutine(SettleWhenReady(pending.mapped()));
}

/// In the middle of a start the inbox is not there to take anything.
Routine UserEventRewardsManager::SettleWhenReady(Schedule schedule) {
  co_await Until(GameManager::IsReady);
  // The exchange spends the pass's single retry, which all its events share. The retry goes
  // through AskForBoards, since TryApplyExpiredEventsRewards would grant another one and could
  // repeat without end.
  if (TryApplyEventRewards(schedule) || !std::exchange(m_mayAskAgain, false)) co_return;
  // The board has just been given a score that was won without a network, and soon knows its place.
  co_await Seconds(SECONDS_TO_RANK);
  AskForBoards();
}

// --- settling

static PeriodicLeaderboards::PrizeLabel LabelFor(const UserEventScheduleConfig& schedule) {
  return {
      .boardName = LocalizationManager::instance().GetPrefixedText("EventName_", schedule.GetTemplateTheme()),
      .inboxTags = {InboxTag::EVENT_REWARD, schedule.name},
      .rowType = "EventReward",
      .rowContext =
          ValueMap{{"eventScheduleName", schedule.name}, {"eventTemplateName", schedule.templateFile}},
      .playerEvent = "player_granted_expired_event_rewards",
      .playerEventBody = {{"EventScheduleName", schedule.name},
                          {"EventTemplateName", schedule.templateFile}}};
}

bool UserEventRewardsManager::TryApplyEventRewards(const Schedule& scheduleConfig) {
  // Asked again here because the event may have been settled while the routine was waiting.
  if (!scheduleConfig || !HasTieredRewards() || HasBeenGrantedTieredRewards(scheduleConfig->name))
    return false;
  const auto board = LeaderboardManager::instance().GetLeaderboard(scheduleConfig->GetEventLeaderboardName());
  // No mark is set without a board, so the event stays open for a later pass.
  if (!board) return false;

  // A score that had to be posted makes the row just read out of date, so nothing is settled from
  // it.
  if (EventLeaderboardManager::instance().PostWhatBoardLacks(scheduleConfig)) return false;
  const auto ownRow = board->currentUserEntry;
  const bool isPlaced = ownRow && ownRow->position >= 1;
  const int tier =
      isPlaced ? EventLeaderboardManager::instance().SendPrize(*ownRow, LabelFor(*scheduleConfig)) : 0;
  // A player without a place, or without a prize, gets tier 0 here, which is stored as -1; a
  // stored 0 would mean still open.
  SetAppliedRewardsTier(scheduleConfig->name, tier >= 1 ? tier : NO_TIER);
  return true;
}
