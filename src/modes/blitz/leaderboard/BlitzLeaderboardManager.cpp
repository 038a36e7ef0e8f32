/*
 * Names the current period's board, posts to it and settles the boards of ended periods. The
 * board's name is kept in the period's record, and an ended period that has a board but no grant
 * is queued. Update starts one read at a time, held in m_finalRead, and the reply either posts
 * what the board lacks or sends the prize and marks the period. A read that takes too long is
 * dropped and its period queued again, until the mark in the record ends the cycle.
 */
#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"

#include <fmt/format.h>

#include "content/texts/LocalizationManager.h"
#include "economy/conditions/RegisterFeature.h"
#include "engine/core/Clock.h"
#include "foundation/util/EnumUtil.h"
#include "foundation/util/Lists.h"
#include "modes/blitz/BlitzManager.h"
#include "rewards/inbox/InboxTag.h"
#include "save/backend/PlayFabManager.h"
#include "save/leaderboards/LeaderboardManager.h"
#include "save/session/SessionManager.h"

REGISTER_TYPE(BlitzLeaderboardConfig)
REGISTER_TYPE(BlitzLeaderboardScore)
REGISTER_FEATURE(BlitzLeaderboardManager)

void BlitzLeaderboardManager::OnCreate() {
  PeriodicLeaderboardManager::OnCreate();
  BlitzManager::periodModifiedEvent.Add(*this, &BlitzLeaderboardManager::OnPeriodModified);
}

void BlitzLeaderboardManager::BuildState() {
  PeriodicLeaderboardManager::BuildState();
  KeepCurrentBoard();
  QueueExpiredPeriodsForRewards();
}

void BlitzLeaderboardManager::ClearState() {
  PeriodicLeaderboardManager::ClearState();
  // Start times and an open read belong to the state being cleared; left here, they would be
  // applied to the periods of the next one.
  m_periodRewardsToProcess.clear();
  m_finalRead.reset();
}

void BlitzLeaderboardManager::Update() {
  PeriodicLeaderboardManager::Update();
  if (m_awaitsBoardNumbers && m_askingPace.IsDue()) AskForBoardNumbers();

  if (m_finalRead && Clock::RealTime() - m_finalRead->askedAt > PeriodicLeaderboards::READ_TIMEOUT) {
    // The reset has to come first: queueing skips the period that is being read, so the timed-out
    // one would not be taken up again.
    m_finalRead.reset();
    QueueExpiredPeriodsForRewards();
  }
  if (m_finalRead || m_periodRewardsToProcess.empty()) return;
  // This normally sets m_finalRead, which makes the rest of the queue wait for the reply or the
  // timeout. A period that has nothing to grant any more just drops out.
  ProcessPeriodRewards(m_periodRewardsToProcess.front());
  m_periodRewardsToProcess.pop_front();
}

// --- the current period

bool BlitzLeaderboardManager::IsUnlocked() const {
  const BlitzManager& blitz = BlitzManager::instance();
  // With an unlock level of 5, a high level of 4 is too low and 5 is enough. Without a config the
  // unlock level is 0.
  return blitz.GetHighLevel(blitz.currentPeriodStartTime()) >= GetUnlockLevel();
}

void BlitzLeaderboardManager::UpdatePeriodicLeaderboard(int64_t periodStartTime, int levelValue,
                                                        int scoreValue) {
  // A run belongs to the period in which it began, so one that lasted past the period's end
  // arrives with an old start time and stops here.
  if (!CanPost() || periodStartTime != BlitzManager::instance().currentPeriodStartTime()) return;
  // The name has to be in the record, or the period would not count as having a prize to grant
  // once it has ended.
  KeepCurrentBoard();
  Post("periodic leaderboard", GetCurrentLeaderboardName(), levelValue, scoreValue);
}

/// In the period's record, once there is something to post: whoever reads a recorded board posts what it
/// lacks, even after the period's end.
void BlitzLeaderboardManager::KeepCurrentBoard() {
  BlitzManager& blitz = BlitzManager::instance();
  const int64_t current = blitz.currentPeriodStartTime();
  // This only looks, so that no record arises for a period without results.
  const auto period = blitz.GetPeriod(current, /*createIfEmpty=*/false);
  if (period && period->leaderboardName.empty() && CanPost())
    blitz.SetLeaderboardName(current, GetCurrentLeaderboardName());
}

std::string BlitzLeaderboardManager::FormCurrentLeaderboardName() const {
  const BlitzManager& blitz = BlitzManager::instance();
  const std::string first = blitz.GetLeaderboardName(blitz.currentPeriodStartTime());
  // Without the second test, an outdated number could get into the name and be recorded for the
  // whole period.
  if (!first.empty() || m_awaitsBoardNumbers) return first;  // a period stays with its first board

  const auto* numbers = leaderboardNumberByDayOfWeek();
  if (!config() || config()->periodicLeaderboardPrefix.empty())
    return CannotFormName("leaderboardPrefix is null.");
  if (!numbers) return CannotFormName("leaderboardNumberByDayOfWeek is null.");
  if (!blitz.initialized) return CannotFormName("BlitzManager is not initialized.");
  if (blitz.currentPeriodStartTime() < 1)
    return CannotFormName("currentPeriodStartTime in BlitzManager is not initialized.");

  const std::string weekday = EnumUtil::GetName(blitz.currentPeriodStartDay());
  const auto number = numbers->find(blitz.currentPeriodStartDay());
  if (number == numbers->end())
    return CannotFormName("leaderboardNumberByDayOfWeek does not contain " + weekday + ".");
  // Prefix "Blitz_", weekday "Monday" and number 12 give "Blitz_Monday_12".
  return fmt::format("{}{}_{}", config()->periodicLeaderboardPrefix, weekday, number->second);
}

/// A weekday's number changes from week to week, and a game that has slept for days still holds the old one.
void BlitzLeaderboardManager::OnPeriodModified() {
  m_awaitsBoardNumbers = true;
  m_askingPace.ForceNext();
  // The flag and the pace are set before this check, so a change during the start still leads to
  // fresh numbers once Update runs.
  if (!initialized) return;  // the start is still to come

  RefreshCurrentLeaderboardName();
  // The period that has just ended may have a prize due.
  QueueExpiredPeriodsForRewards();
}

/// Again and again until an answer comes: a phone that has just woken up may have no network yet.
void BlitzLeaderboardManager::AskForBoardNumbers() {
  PlayFabManager& client = PlayFabManager::instance();
  // A try that is skipped here is made up for later, since m_awaitsBoardNumbers stays set until
  // the data arrives.
  if (client.IsEnabled() && !client.isGetTitleDataRequestPending())
    client.StartRoutine(client.GetTitleData(Bound(*this, [this] { OnTitleDataRefreshed(); })));
}

void BlitzLeaderboardManager::OnTitleDataRefreshed() {
  PeriodicLeaderboardManager::OnTitleDataRefreshed();
  // Title data that was not awaited ends here. The flag is cleared before KeepCurrentBoard,
  // because FormCurrentLeaderboardName forms no new name while it is set.
  if (!std::exchange(m_awaitsBoardNumbers, false)) return;
  KeepCurrentBoard();
  RefreshPeriodicLeaderboardPosition(0);
}

void BlitzLeaderboardManager::PostWhatCurrentBoardLacks() const {
  PostWhatBoardLacks(BlitzManager::instance().currentPeriodStartTime());
}

/// While the period's prize is still to come.
bool BlitzLeaderboardManager::PostWhatBoardLacks(int64_t periodStartTime) const {
  const auto period = BlitzManager::instance().GetPeriod(periodStartTime, /*createIfEmpty=*/false);
  if (!period || !period->HasLeaderboardRewardToGrant()) return false;
  const BlitzLeaderboardScore best = EncryptScore(period->highLevel, period->totalScore);
  // The period's own record serves as both bests. The result tells the final read whether it has
  // to wait for another round.
  return PostWhatRowLacks(period->leaderboardName, best, /*bestOfAllTime=*/best);
}

// --- periods that have ended

void BlitzLeaderboardManager::QueueExpiredPeriodsForRewards() {
  const BlitzManager& blitz = BlitzManager::instance();
  const BlitzManager::Periods* periods = blitz.GetPeriods();
  if (!periods) return;

  for (const auto& [startTime, period] : *periods) {
    // This runs at the start, on a change of period and after a timeout, so the tests keep a
    // period from being queued twice or while its read is open.
    const bool isDue = blitz.HasPeriodExpired(startTime) && period && period->HasLeaderboardRewardToGrant();
    const bool isBeingRead = m_finalRead && m_finalRead->periodStartTime == startTime;
    if (isDue && !isBeingRead && !Contains(m_periodRewardsToProcess, startTime))
      m_periodRewardsToProcess.push_back(startTime);
  }
}

void BlitzLeaderboardManager::ProcessPeriodRewards(int64_t periodStartTime) {
  // The queue holds only start times, so the record is looked up and tested again; it may have
  // changed since it was queued.
  const auto period = BlitzManager::instance().GetPeriod(periodStartTime, /*createIfEmpty=*/false);
  const std::string unable = "Unable to process period rewards: ";
  if (!period)
    return Log::Warning(fmt::format("{}periodModel for {} is null.", unable, periodStartTime), this);
  if (!period->HasLeaderboardRewardToGrant())
    return Log::Warning(fmt::format("{}{} does not have any rewards to grant.", unable, periodStartTime),
                        this);

  // This is set before the request goes out, so that the reply finds it however soon it comes.
  m_finalRead = FinalRead{periodStartTime, period->leaderboardName, Clock::RealTime()};
  LeaderboardManager::instance().QueueGetAroundPlayerLeaderboard(period->leaderboardName, 1);
}

// Replies for other boards arrive here too, hence the comparison of names. If something still had
// to be posted, m_finalRead stays in place, and the timeout in Update queues the period for a new
// read.
void BlitzLeaderboardManager::OnGetAroundPlayerLeaderboardSuccess(const std::string& leaderboardName) {
  PeriodicLeaderboardManager::OnGetAroundPlayerLeaderboardSuccess(leaderboardName);
  // A reply in the middle of a restart counts as lost: the inbox and the statistics are not there to take it.
  if (!m_finalRead || m_finalRead->leaderboardName != leaderboardName || !GameManager::IsReady()) return;
  // Then this read counts as lost as well, and the next one knows the place.
  if (PostWhatBoardLacks(m_finalRead->periodStartTime)) return;
  // The read is emptied before the grant, so a second reply finds nothing to pay and Update can go
  // on to the next period.
  GrantPeriodRewards(std::exchange(m_finalRead, std::nullopt)->periodStartTime);
}

void BlitzLeaderboardManager::GrantPeriodRewards(int64_t periodStartTime) {
  const auto period = BlitzManager::instance().GetPeriod(periodStartTime, /*createIfEmpty=*/false);
  if (!period || !period->HasLeaderboardRewardToGrant()) return;
  const auto ownRow = GetOwnRow(period->leaderboardName);
  // The period stays unmarked, so a later pass queues it again.
  if (!ownRow) return;  // there was nothing to post

  const int tier = SendPrize(
      *ownRow, {.boardName = LocalizationManager::instance().GetText("FeatureMenuTitle_BlitzFeatureMenuCell"),
                .inboxTags = {InboxTag::PERIODIC_BLITZ_REWARD},
                .rowType = "GrantPeriodicBlitzReward",
                .playerEvent = "player_granted_periodic_blitz_rewards",
                .playerEventBody = {{"LeaderboardName", period->leaderboardName}}});
  // The mark needs the tier that SendPrize returns and has to be set before SaveUser. A save
  // without it would let the period be queued and paid again after a restart.
  period->MarkLeaderboardRewardAsGranted(tier, ownRow->position);
  SessionManager::instance().SaveUser();
}
