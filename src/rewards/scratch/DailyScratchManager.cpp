/*
 * Runs the daily cards: it opens them in turn, draws a loot for each uncovered cell and pays the
 * card that wins. OnFrame looks at the clock and either resets the run or opens the next card,
 * both through OpenCard. A tap comes in through TryRevealLoot, which stores the draw and then lets
 * TryGrantReward look for a winner. Progress lives in the player save: the active index as a
 * counter, the opening and closing times as timers, and the cells and prize in one model for each
 * table. GetTimes gathers these into a ScratchTimes, which decides what is due.
 */
#include "rewards/scratch/DailyScratchManager.h"

#include <algorithm>

#include "economy/SavedModels.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/loot/LootHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "rewards/scratch/DailyScratchModel.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"

REGISTER_FEATURE(DailyScratchManager)

static int64_t Now() {
  return TimeManager::instance().GetServerTime();
}

Routine DailyScratchManager::Initialize() {
  // Without a configuration `initialized` is not set here, so OnFrame has no cards to move on.
  if (IsAlreadyInitialized() || !GetConfig()) co_return;
  // Time away is settled by the offline rules before `initialized` lets OnFrame apply the online
  // ones. FollowTables is for a card that carries on, so it is skipped when a new one was just
  // opened.
  if (!TryLoadNextScratcher(/*online=*/false)) FollowTables();
  initialized = true;
  co_await NextFrame();
}

void DailyScratchManager::OnFrame() {
  if (initialized && m_pace.IsDue()) TryLoadNextScratcher(/*online=*/true);
}

// Always returns false, so that a caller can log and give up in one statement.
bool DailyScratchManager::Refuse(const std::string& warning) const {
  Log::Warning(warning, this);
  return false;
}

// --- configuration

std::vector<std::string> DailyScratchManager::GetLootTableNames() const {
  return GetConfig() ? m_config->lootTableNames : std::vector<std::string>();
}

std::string DailyScratchManager::GetLootTableName(int index) const {
  return GetConfig() ? m_config->GetLootTableName(index) : "";
}

int DailyScratchManager::GetLootTableIndex(const std::string& table) const {
  return GetConfig() ? m_config->GetLootTableIndex(table) : -1;
}

bool DailyScratchManager::IsLastDailyScratch(const std::string& table) const {
  return GetConfig() && m_config->IsLastLootTable(table);
}

Rewards DailyScratchManager::GetRewards(const std::string& table) const {
  return GetConfig() ? m_config->GetRewards(table) : Rewards();
}

std::shared_ptr<IReward> DailyScratchManager::GetReward(const std::string& table, int lootIndex) const {
  return GetConfig() ? m_config->GetReward(table, lootIndex) : nullptr;
}

int DailyScratchManager::GetRewardCount(const std::string& table) const {
  return GetConfig() ? m_config->GetRewardCount(table) : 0;
}

int DailyScratchManager::GetCellCount(const std::string& table) const {
  return GetConfig() ? m_config->GetCellCount(table) : 0;
}

int DailyScratchManager::GetOpenPeriod() const {
  return GetConfig() ? m_config->openPeriod : 0;
}

int DailyScratchManager::GetClosePeriod() const {
  return GetConfig() ? m_config->closePeriod : 0;
}

Prerequisites DailyScratchManager::GetInterstitialPrereqs() const {
  return GetConfig() ? m_config->interstitialPrereqs : Prerequisites();
}

// --- the run

int DailyScratchManager::GetActiveDailyScratchIndex() const {
  return UserManager::instance().GetCounter(ACTIVE_INDEX_COUNTER);
}

std::string DailyScratchManager::GetActiveDailyScratcherName() const {
  return GetLootTableName(GetActiveDailyScratchIndex());
}

ScratchTimes DailyScratchManager::GetTimes() const {
  // Without a configuration or a user the defaults of ScratchTimes stand for a run with no card.
  if (!GetConfig() || !UserManager::instance().HasUser()) return {};
  const int64_t opened = GetRewardOpenTimer();
  // Drops the closing time along with the opening, since a saved date this far ahead says nothing
  // about when the card was played.
  if (TimeHelper::IsFarAhead(opened, m_config->openPeriod)) return {.now = Now()};  // the cards begin anew
  return {.now = Now(),
          .opened = opened,
          .completed = GetRewardCloseTimer(),
          .openPeriod = m_config->openPeriod,
          .closePeriod = m_config->closePeriod,
          .hasPaid = HasRewardedLoot(GetActiveDailyScratcherName())};
}

// True when a card was due and one of the two ways to open it was taken. Starting over is checked
// first, so a missed card goes back to day one even if the next would also be due.
bool DailyScratchManager::TryLoadNextScratcher(bool online) {
  if (!IsEnabled()) return false;
  if (CanForceResetDailyScratcher())
    ResetDailyScratch(online);
  else if (CanLoadNextDailyScratcher())
    LoadNextDailyScratch(online);
  else
    return false;
  return true;
}

bool DailyScratchManager::CanForceResetDailyScratcher() const {
  return HasDays() && GetTimes().MustStartOver();
}

bool DailyScratchManager::CanLoadNextDailyScratcher() const {
  return HasDays() && GetTimes().IsNextCardDue();
}

void DailyScratchManager::ResetDailyScratch(bool online) {
  if (!HasDays())
    return Log::Warning("Cannot reset daily scratchers; DailyScratcheConfig.lootTableNames is not set", this);

  // The new opening is worked out before OpenCard overwrites the old times, and before the cards
  // are cleared, because GetTimes needs both the times and whether the card has paid.
  OpenCard(0, GetNextOpening(online));
  // Also those of days that only another device knows: a card that stayed paid could not be played there.
  if (DailyScratches* cards = GetDailyScratches()) cards->clear();
  // Gives each day an empty card again, now that the old ones are gone.
  for (const std::string& table : m_config->lootTableNames) GetDailyScratch(table, /*createIfEmpty=*/true);
  // Listeners are told last, so whatever they ask the manager is answered from the new run.
  claimableEvent();
  resetDailyScratcherEvent();
}

void DailyScratchManager::LoadNextDailyScratch(bool online) {
  // With 7 tables, index 6 is the last and leads back to 0, while index 2 simply leads to 3.
  if (IsLastDailyScratch(GetActiveDailyScratcherName())) return ResetDailyScratch(online);
  OpenCard(GetActiveDailyScratchIndex() + 1, GetNextOpening(online));
}

int64_t DailyScratchManager::GetNextOpening(bool online) const {
  const ScratchTimes times = GetTimes();
  if (!online) return times.GetNextOpeningOffline();
  // Days in the background are an absence, too.
  const int64_t next = times.GetNextOpeningOnline();
  // With an open period of 86400 seconds, a card due 30 seconds ago keeps its time. One due 90000
  // seconds ago would already have run out, so the offline opening is taken instead.
  return times.now - next < times.openPeriod ? next : times.GetNextOpeningOffline();
}

// The closing time goes back to 0 because one later than the opening would mark the new card as
// finished.
void DailyScratchManager::OpenCard(int index, int64_t time) {
  SetRewardOpenTimer(time);
  SetRewardCloseTimer(0);
  SetDailyScratchIndex(index);
}

/// Since the last start there may be fewer days, or fewer loots on the card. One that has paid stays paid.
void DailyScratchManager::FollowTables() {
  // Days count from 0, so with 5 tables left, index 5 is the first that no longer exists.
  if (HasDays() && GetActiveDailyScratchIndex() >= std::ssize(m_config->lootTableNames))
    return ResetDailyScratch(/*online=*/false);  // the first card opens with the next look at the clock
  const std::string table = GetActiveDailyScratcherName();
  const auto card = GetDailyScratch(table);
  // If a table shrank from 4 loots to 3, an unpaid card that shows loot 4 cannot be kept, as that
  // number no longer leads to a reward.
  if (!card || HasRewardedLoot(table) || !card->ShowsLootBeyond(GetRewardCount(table))) return;
  // The emptied card also gets a new opening time, so the player has the full period to play it
  // again.
  card->Reset();
  OpenCard(GetActiveDailyScratchIndex(), Now());
}

// --- a card

std::shared_ptr<DailyScratchModel> DailyScratchManager::GetDailyScratch(const std::string& table,
                                                                        bool createIfEmpty) const {
  return SavedModels::Find(GetDailyScratches(), table, createIfEmpty);
}

// Gives 0 alike for a covered cell, a card not yet begun and a missing save.
int DailyScratchManager::GetRevealedLoot(const std::string& table, int cellIndex) const {
  const RevealedLoots* loots = GetRevealedLoots(table);
  return loots && loots->contains(cellIndex) ? loots->at(cellIndex) : 0;
}

int DailyScratchManager::GetRewardedLoot(const std::string& table) const {
  const auto card = GetDailyScratch(table);
  return card ? card->rewardedLoot : 0;
}

bool DailyScratchManager::CanClaim(const std::string& table) const {
  // Asked again for every draw and every prize, so a card that runs out while it is on screen
  // takes no more taps.
  return IsReady() && !HasRewardedLoot(table) && GetRemainingOpenTime() > 0;
}

// Tells whether the cell was uncovered, not whether it won: a draw that completes nothing still
// returns true.
bool DailyScratchManager::TryRevealLoot(const std::string& table, int index, const ValueMap& context,
                                        SceneObject* dooberOrigin) {
  if (table.empty()) return Refuse("Cannot reveal loot; lootTableName is not set");
  if (!CanClaim(table)) return Refuse("Cannot reveal loot.");
  const auto lootTable = LootHelper::GetLootTableConfig(table);
  if (!lootTable || lootTable->lootOdds.empty())
    return Refuse("Cannot reveal loot; lootTableConfig or lootOdds is null.");

  const int lootIndex = m_config->GetLootIndex(table, LootHelper::RollForLoot(lootTable));
  // A draw that is not among the table's loots has the number 0 and ends here, before anything is
  // stored.
  if (lootIndex < 1 || !SetRevealedLoot(table, index, lootIndex)) return false;
  if (!TryGrantReward(table, context, dooberOrigin)) return true;

  // The index still means the card just paid, since the next one is opened later, from OnFrame.
  // With 7 tables this holds at index 6.
  if (GetActiveDailyScratchIndex() + 1 == std::ssize(m_config->lootTableNames))
    Quorvane::AnalyticsHelper::TrackCPEEvent("RETAINED_DAY_7");
  // SetRewardedLoot saved before the closing time was set; the save asked for here comes after it.
  StatisticManager::instance().IncrementStatistic(StatisticName::DAILY_SCRATCHER_COMPLETED,
                                                  /*saveUser=*/true);
  return true;
}

bool DailyScratchManager::SetRevealedLoot(const std::string& table, int cellIndex, int lootIndex) {
  if (table.empty()) return Refuse("Cannot set revealed loot; lootTableName is not set");
  // With 3 loots, cells run from 1 to 9 and loots from 1 to 3. A cell that already has a loot
  // would get the new one in its place, so callers pass covered cells.
  if (cellIndex < 1 || cellIndex > GetCellCount(table))
    return Refuse("Cannot set revealed loot; cellIndex is out of range.");
  if (lootIndex < 1 || lootIndex > GetRewardCount(table))
    return Refuse("Cannot set revealed loot; lootIndex is out of range.");
  RevealedLoots* loots = GetRevealedLoots(table, /*createIfEmpty=*/true);
  if (!loots) return Refuse("Cannot set revealed loot; revealedLoots is null.");

  (*loots)[cellIndex] = lootIndex;
  // The draw is saved before TryGrantReward looks at the card, so it is kept even when nothing is
  // won.
  SessionManager::instance().SaveUser();
  return true;
}

bool DailyScratchManager::TryGrantReward(const std::string& table, const ValueMap& context,
                                         SceneObject* dooberOrigin) {
  if (table.empty()) return Refuse("Cannot grant reward; lootTableName is not set");
  if (!CanClaim(table)) return Refuse("Cannot grant reward.");
  if (GetRewardCount(table) < 1) return Refuse("Cannot grant reward; rewardCount is not greater than zero.");
  const auto card = GetDailyScratch(table);
  const int winner = card ? card->FindWinner(GetRewardCount(table)) : 0;
  // The usual outcome while the card is still being played, hence no warning.
  if (winner < 1) return false;
  const auto reward = GetReward(table, winner);
  if (!reward) return Refuse("Cannot grant reward; reward is null.");

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "DailyScratch";
  row.context = context;
  // Apply hands over the reward and returns what goes into the analytics row.
  row.AddRewards(reward->Apply(1, /*displayMessage=*/true, dooberOrigin));
  // From here on CanClaim refuses this card, so it cannot pay twice. The closing time that follows
  // is kept above the opening: if the card opened at 1000 and the clock now says 990, it closes at
  // 1001.
  SetRewardedLoot(table, winner);
  // Only a card that closed later than it opened leads to the next.
  SetRewardCloseTimer(std::max(Now(), GetRewardOpenTimer() + 1));
  Quorvane::AnalyticsHelper::TrackEvent(row);
  PlayFabManager::instance().WritePlayerEvent("player_granted_daily_scratch",
                                              ValueMap{{"Reward", JsonUtil::ToValue(reward)}});
  // Raised after the prize and the closing time are stored, so a badge that asks CanClaim now gets
  // false.
  claimableEvent();
  return true;
}

bool DailyScratchManager::SetRewardedLoot(const std::string& table, int lootIndex) {
  if (table.empty()) return Refuse("Cannot set rewarded loot; lootTableName is not set");
  if (lootIndex < 1 || lootIndex > GetRewardCount(table))
    return Refuse("Cannot set rewarded loot; lootIndex is out of range.");
  // Creates the card if there is none, so that a prize can be recorded without any uncovered cell.
  const auto card = GetDailyScratch(table, /*createIfEmpty=*/true);
  if (!card) return Refuse("Cannot set rewarded loot; dailyScratch is null.");

  card->rewardedLoot = lootIndex;
  SessionManager::instance().SaveUser();
  return true;
}

bool DailyScratchManager::TryDisplayInterstitialDialog() {
  const bool isDue = IsReady() && CanClaim(GetActiveDailyScratcherName()) &&
                     PrerequisiteHelper::CheckPrerequisites(GetInterstitialPrereqs());
  if (!isDue || !DisplayDialog("Interstitial")) return false;
  // Noted only once the dialog has really been opened; a refused attempt does not count as seen.
  SetInterstitialSeenTimer(TimeManager::instance().GetServerTime());
  return true;
}

// --- the player save

auto DailyScratchManager::GetDailyScratches() const -> DailyScratches* {
  return SavedModels::GetField(&UserModel::dailyScratches);
}

auto DailyScratchManager::GetRevealedLoots(const std::string& table, bool createIfEmpty) const
    -> RevealedLoots* {
  const auto card = GetDailyScratch(table, createIfEmpty);
  // Points into the saved card itself, so writes through it change the save. Do not keep it across
  // ResetDailyScratch, which drops the cards.
  return card ? &card->revealedLoots : nullptr;
}

// Stores the index as given, without a range check; FollowTables catches one beyond the tables at
// the next start.
void DailyScratchManager::SetDailyScratchIndex(int index) {
  UserManager::instance().SetCounter(ACTIVE_INDEX_COUNTER, index);
}

int64_t DailyScratchManager::GetRewardOpenTimer() const {
  return UserManager::instance().GetTimer(OPEN_TIMER);
}

void DailyScratchManager::SetRewardOpenTimer(int64_t time) {
  UserManager::instance().SetTimer(OPEN_TIMER, time);
}

int64_t DailyScratchManager::GetRewardCloseTimer() const {
  return UserManager::instance().GetTimer(CLOSE_TIMER);
}

// 0 stands for a card that has not been paid yet; OpenCard sets that, and TryGrantReward the real
// time.
void DailyScratchManager::SetRewardCloseTimer(int64_t time) {
  UserManager::instance().SetTimer(CLOSE_TIMER, time);
}

void DailyScratchManager::SetInterstitialSeenTimer(int64_t time) {
  UserManager::instance().SetTimer(INTERSTITIAL_SEEN_TIMER, time);
}
