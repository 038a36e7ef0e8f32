/*
 * Public calls only fill queues and per-player state. OnFrame passes them to the backend client
 * once it is logged in, and the success handlers store the rows in LeaderboardModel objects and
 * then raise the events. The state sits in m_boards and is reached through Boards(), which empties
 * it when another player's id turns up. A read leaves its queue when it is sent, whereas posted
 * values stay in a pending batch until the backend confirms them.
 */
#include "save/leaderboards/LeaderboardManager.h"

#include <algorithm>

#include "economy/conditions/RegisterFeature.h"
#include "engine/core/Clock.h"
#include "save/backend/PlayFabManager.h"
#include "save/leaderboards/BaseLeaderboardScore.h"
#include "save/names/AvatarHelper.h"
#include "save/names/DisplayNameHelper.h"

REGISTER_TYPE(LeaderboardConfig)
REGISTER_FEATURE(LeaderboardManager)

namespace {

using Item = GetLeaderboardQueueItem;

/// With a warning that says what can't be done.
bool IsUnnamed(const std::string& leaderboardName, const std::string& action) {
  if (leaderboardName.empty()) Log::Warning("Cannot " + action + "; leaderboardName is null or empty.");
  return leaderboardName.empty();
}

// The pointer leads straight into the deque, so use it before the queue changes.
Item* FindQueueItem(const std::string& leaderboardName, std::deque<Item>& queue) {
  const auto it = std::ranges::find(queue, leaderboardName, &Item::leaderboardName);
  return it == queue.end() ? nullptr : &*it;
}

/// The oldest read, unless the client still has a request of its kind.
std::optional<Item> TakeNext(std::deque<Item>& queue, const auto& pendingRequest) {
  if (queue.empty() || pendingRequest) return std::nullopt;
  Item item = std::move(queue.front());
  queue.pop_front();
  return item;
}

/// Who has never posted is on no list.
LeaderboardEntries CreateLeaderboardEntryModels(const std::vector<LeaderboardRow>& rows) {
  // When no row is left the list is empty, not null, so a board that was read can be told from one
  // that was not.
  auto entries = std::make_shared<LeaderboardEntries::element_type>();
  for (const LeaderboardRow& row : rows)
    if (row.StatValue > 0) entries->push_back(std::make_shared<LeaderboardEntryModel>(row));
  return entries;
}

}  // namespace

void LeaderboardManager::ReadConfig() {
  m_boards = {};
}

void LeaderboardManager::BuildState() {
  // Read now, so that the first rows don't pay for it.
  AvatarHelper::GetAvatarFileNames();
  DisplayNameHelper::GetDisplayNamePrefixes();
  DisplayNameHelper::GetDisplayNameSuffixes();
}

LeaderboardManager::PlayerBoards& LeaderboardManager::Boards() {
  // Between two logins there is no id, and it may well be the same player who comes back.
  const std::string& player = PlayFabManager::instance().playFabId;
  // With boards of player "A", an id of "" or "A" returns them untouched, and "B" gets past this
  // line.
  if (player.empty() || player == m_boards.playFabId) return m_boards;

  // Boards without an id were filled before the first login. They go to whoever logs in first, so
  // what was queued early is still sent.
  if (!m_boards.playFabId.empty()) m_boards = {};
  m_boards.playFabId = player;
  return m_boards;
}

std::shared_ptr<BaseLeaderboardScore> LeaderboardManager::CreateLeaderboardScore(
    const std::string& scoreType) {
  const Type& base = TypeOf<BaseLeaderboardScore>();
  const Type* kind = Type::Find(scoreType);
  // The order counts: an unknown name gives a null kind, which must not be asked anything, and
  // make is tested because it is called below.
  if (!kind || !kind->Is(base) || !kind->make) {
    Log::Warning("unknown score type: " + scoreType);
    return nullptr;
  }
  const auto score = kind->make();
  // This shared_ptr shares ownership with score but points to the base part that Cast found, so
  // the whole object lives as long as the caller holds the result.
  return {score, static_cast<BaseLeaderboardScore*>(kind->Cast(score.get(), base))};
}

// --- reading

void LeaderboardManager::QueueGetGlobalLeaderboard(const std::string& leaderboardName, int startPosition,
                                                   int maxResults) {
  Queue(Boards().getGlobalLeaderboardQueue, {leaderboardName, startPosition, maxResults});
}

void LeaderboardManager::QueueGetAroundPlayerLeaderboard(const std::string& leaderboardName, int maxResults) {
  // The 0 only fills the field and passes the range check in Queue; a read around the player is
  // sent without a start position.
  Queue(Boards().getAroundPlayerLeaderboardQueue, {leaderboardName, 0, maxResults});
}

void LeaderboardManager::QueueGetFriendLeaderboard(const std::string& leaderboardName, int startPosition,
                                                   int maxResults, bool includeFacebookFriends,
                                                   bool includeSteamFriends) {
  Queue(Boards().getFriendLeaderboardQueue,
        {leaderboardName, startPosition, maxResults, includeFacebookFriends, includeSteamFriends});
}

void LeaderboardManager::QueueGetFriendAroundPlayerLeaderboard(const std::string& leaderboardName,
                                                               int maxResults, bool includeFacebookFriends,
                                                               bool includeSteamFriends) {
  Queue(Boards().getFriendAroundPlayerLeaderboardQueue,
        {leaderboardName, 0, maxResults, includeFacebookFriends, includeSteamFriends});
}

bool LeaderboardManager::HasQueuedGetAroundPlayerLeaderboard(const std::string& leaderboardName) {
  return FindQueueItem(leaderboardName, Boards().getAroundPlayerLeaderboardQueue);
}

void LeaderboardManager::Queue(ReadQueue& queue, Item item) {
  // Such a read is dropped without a warning, and no event will follow it.
  if (item.leaderboardName.empty() || item.startPosition < 0 || item.maxResults <= 0) return;

  // A queue holds at most one read for each board. If a page from 0 and then one from 50 are
  // queued before the send, one request goes out, from 50, and the page from 0 is not read.
  if (Item* waiting = FindQueueItem(item.leaderboardName, queue))
    *waiting = std::move(item);
  else
    queue.push_back(std::move(item));
}

// --- the cache

std::shared_ptr<LeaderboardModel> LeaderboardManager::GetLeaderboard(const std::string& leaderboardName,
                                                                     bool createIfEmpty) {
  if (IsUnnamed(leaderboardName, "get leaderboard")) return nullptr;
  auto& cache = Boards().leaderboardModelsByName;
  if (const auto it = cache.find(leaderboardName); it != cache.end()) return it->second;
  if (!createIfEmpty) return nullptr;

  // Cache and callers share this one model, so a later read of the board shows up in the model a
  // caller already holds.
  const auto board = std::make_shared<LeaderboardModel>();
  board->name = leaderboardName;
  return cache[leaderboardName] = board;
}

std::shared_ptr<LeaderboardEntryModel> LeaderboardManager::GetCurrentUserLeaderboardEntry(
    const std::string& leaderboardName) {
  // Looks without creating: a board that was never read and one without a row of the player both
  // give null.
  const auto board = GetLeaderboard(leaderboardName);
  return board ? board->currentUserEntry : nullptr;
}

// --- posting

void LeaderboardManager::UpdateLeaderboard(const std::string& leaderboardName, int updateValue) {
  if (leaderboardName.empty()) return;
  // The clock starts when the value is queued, not when it is sent, and each further post starts
  // it anew, even one that is lower than the waiting value.
  SetLeaderboardUpdateTime(leaderboardName, Clock::RealTime());

  auto& queue = Boards().statisticUpdateQueue;
  const auto waiting = std::ranges::find(queue, leaderboardName, &StatisticUpdate::StatisticName);
  // If 120 waits, a new 90 leaves it at 120 and a new 150 raises it. Only values still in the
  // queue are compared, not those in the pending batch.
  if (waiting != queue.end())
    waiting->Value = std::max(waiting->Value, updateValue);  // as the backend keeps the highest
  else
    queue.push_back({leaderboardName, updateValue});
}

float LeaderboardManager::GetAfterUpdateWaitPeriod() const {
  // Without a config there is no wait.
  return m_config ? m_config->getAfterUpdateWaitPeriod : 0;
}

double LeaderboardManager::GetLeaderboardUpdateTime(const std::string& leaderboardName) {
  if (IsUnnamed(leaderboardName, "get leaderboard update time")) return 0;
  const auto& times = Boards().leaderboardUpdateTimes;
  const auto it = times.find(leaderboardName);
  // Uses find rather than the index operator, so that asking about a board adds no entry for it.
  return it == times.end() ? 0 : it->second;
}

void LeaderboardManager::SetLeaderboardUpdateTime(const std::string& leaderboardName, double updateTime) {
  if (IsUnnamed(leaderboardName, "set leaderboard update time")) return;
  Boards().leaderboardUpdateTimes[leaderboardName] = updateTime;
}

bool LeaderboardManager::HasLeaderboardBeenUpdatedAndWaitTimeHasElapsed(const std::string& leaderboardName) {
  const double postedAt = GetLeaderboardUpdateTime(leaderboardName);
  // A time of 0 means nothing was posted, and must be ruled out first, or every such board would
  // soon seem overdue. The comparison is strict: with a period of 5 and a post at 100, the answer
  // is still false at 105 and turns true just after.
  return postedAt > 0 && Clock::RealTime() - postedAt > GetAfterUpdateWaitPeriod();
}

// --- to the backend and back

void LeaderboardManager::OnFrame() {
  if (!initialized) return;
  // A client without a login would refuse each request, and the queues would run empty during a restart.
  const auto& client = PlayFabManager::instance();
  if (!client.IsEnabled()) return;
  if (!client.IsClientLoggedIn()) {
    // Set on every frame without a login, so that the first SendUpdates after the next login sends
    // an unconfirmed batch again.
    Boards().isLoginNew = true;
    return;
  }
  SendReads();
  SendUpdates();
}

/// The client's callback for a read: gives the handler the board and the new rows.
auto LeaderboardManager::Caching(ReadHandler handler) {
  // The member pointer is copied into the callback, so one wrapper serves all four kinds of read;
  // they differ only in the list they fill and the event they raise.
  return Bound(*this, [this, handler](const std::string& leaderboardName, const LeaderboardResult& result) {
    // Creates the model, as the first reply for a board finds none in the cache.
    const auto board = GetLeaderboard(leaderboardName, true);
    if (!board) return;
    (this->*handler)(*board, CreateLeaderboardEntryModels(result.Leaderboard));
  });
}

void LeaderboardManager::SendReads() {
  auto& client = PlayFabManager::instance();
  PlayerBoards& boards = Boards();
  const auto send = [&](Routine request) { client.StartRoutine(std::move(request)); };

  // Each kind has a queue and a pending request of its own. Up to four reads can start in one
  // frame, and a slow one holds up only its own kind.
  if (const auto read = TakeNext(boards.getGlobalLeaderboardQueue, client.getLeaderboardPendingRequest()))
    send(client.GetLeaderboard(read->leaderboardName, read->startPosition, read->maxResults,
                               Caching(&LeaderboardManager::OnGetGlobalLeaderBoardSuccess)));

  if (const auto read =
          TakeNext(boards.getAroundPlayerLeaderboardQueue, client.getLeaderboardAroundPlayerPendingRequest()))
    send(
        client.GetLeaderboardAroundPlayer(read->leaderboardName, read->maxResults,
                                          Caching(&LeaderboardManager::OnGetAroundPlayerLeaderBoardSuccess)));

  if (const auto read =
          TakeNext(boards.getFriendLeaderboardQueue, client.getFriendLeaderboardPendingRequest()))
    send(client.GetFriendLeaderboard(read->leaderboardName, read->startPosition, read->maxResults,
                                     read->includeFacebookFriends, read->includeSteamFriends,
                                     Caching(&LeaderboardManager::OnGetFriendLeaderBoardSuccess)));

  if (const auto read = TakeNext(boards.getFriendAroundPlayerLeaderboardQueue,
                                 client.getFriendLeaderboardAroundPlayerPendingRequest()))
    send(client.GetFriendLeaderboardAroundPlayer(
        read->leaderboardName, read->maxResults, read->includeFacebookFriends, read->includeSteamFriends,
        Caching(&LeaderboardManager::OnGetFriendAroundPlayerLeaderBoardSuccess)));
}

void LeaderboardManager::SendUpdates() {
  auto& client = PlayFabManager::instance();
  PlayerBoards& boards = Boards();
  auto& batch = boards.pendingStatisticUpdates;
  // While a request is out, new values must stay in the queue. Its success clears the whole batch,
  // so a value added to the batch meanwhile would be lost without being sent.
  if (client.updatePlayerStatisticsPendingRequest()) return;
  // The flag is cleared here even when the batch is empty, since the exchange comes first. So a
  // login gives a failed batch one retry; if the flag stayed up, the batch would go out again as
  // soon as each request ended.
  const bool isRetryDue = std::exchange(boards.isLoginNew, false) && !batch.empty();
  if (boards.statisticUpdateQueue.empty() && !isRetryDue) return;

  // New values go behind those left from a failed request, and one request carries both: a batch
  // of A 10 and a queue of B 5 are sent as A 10, B 5. The queue is empty afterwards.
  std::ranges::move(std::exchange(boards.statisticUpdateQueue, {}), std::back_inserter(batch));
  // The values stay in the batch after the send; only OnUpdateLeaderboardsSuccess takes them out.
  client.StartRoutine(client.UpdatePlayerStatistics(
      batch, Bound(*this, [this](const EmptyResult&) { OnUpdateLeaderboardsSuccess(); })));
}

void LeaderboardManager::OnGetGlobalLeaderBoardSuccess(LeaderboardModel& board, LeaderboardEntries rows) {
  board.SetGlobalEntries(std::move(rows));
  // Forgets the last post, so HasLeaderboardBeenUpdatedAndWaitTimeHasElapsed answers false until
  // the next one. The other three reads leave the time alone.
  SetLeaderboardUpdateTime(board.name, 0);
  // Raised last, so a listener that asks the cache finds the new rows and the cleared time.
  getGlobalLeaderboardSuccessEvent(board.name);
}

void LeaderboardManager::OnGetAroundPlayerLeaderBoardSuccess(LeaderboardModel& board,
                                                             LeaderboardEntries rows) {
  board.SetAroundPlayerEntries(std::move(rows));
  getAroundPlayerLeaderboardSuccessEvent(board.name);
}

void LeaderboardManager::OnGetFriendLeaderBoardSuccess(LeaderboardModel& board, LeaderboardEntries rows) {
  board.SetFriendEntries(std::move(rows));
  getFriendLeaderboardSuccessEvent(board.name);
}

void LeaderboardManager::OnGetFriendAroundPlayerLeaderBoardSuccess(LeaderboardModel& board,
                                                                   LeaderboardEntries rows) {
  board.SetFriendAroundPlayerEntries(std::move(rows));
  getFriendAroundPlayerLeaderboardSuccessEvent(board.name);
}

void LeaderboardManager::OnUpdateLeaderboardsSuccess() {
  std::vector<std::string> names;
  // The batch is emptied before the event is raised. The vector taken from it lives until the loop
  // ends, so the names can be moved out of it.
  for (StatisticUpdate& update : std::exchange(Boards().pendingStatisticUpdates, {}))
    names.push_back(std::move(update.StatisticName));
  updateLeaderboardsSuccessEvent(names);
}
