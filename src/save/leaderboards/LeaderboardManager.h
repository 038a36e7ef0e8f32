#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/managers/FeatureManager.h"
#include "platform/BackendMessages.h"
#include "save/leaderboards/LeaderboardModel.h"

class BaseLeaderboardScore;

struct LeaderboardConfig {
  float getAfterUpdateWaitPeriod = 0;  ///< real seconds that the backend needs to rank a posted value

  BOOST_DESCRIBE_CLASS(LeaderboardConfig, (), (getAfterUpdateWaitPeriod), (), ())
};

/// A read that has not gone out yet.
struct GetLeaderboardQueueItem {
  std::string leaderboardName;
  int startPosition = 0;  ///< from 0
  int maxResults = 0;
  bool includeFacebookFriends = false;
  bool includeSteamFriends = false;
};

/// Reads and posts for all leaderboards. Callers queue what they want; once a frame it goes to the backend,
/// one request of each kind at a time, and what was read lands in the cache and is announced:
///
///   LeaderboardManager::getGlobalLeaderboardSuccessEvent.Add(*this, &Podium::OnTopPage);
///   LeaderboardManager::instance().QueueGetGlobalLeaderboard("Blitz_AllTime", 0, 50);
///
/// A board's name is that of the backend's statistic; case counts. Cache and queues outlive a soft restart,
/// but not a change of the player.
class LeaderboardManager : public FeatureManager<LeaderboardManager, LeaderboardConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load leaderboard config.";

  using NameEvent = Event<const std::string&>;

  /// A read of that board is in the cache. One that fails is never announced, and not made again.
  inline static NameEvent getGlobalLeaderboardSuccessEvent;
  inline static NameEvent getAroundPlayerLeaderboardSuccessEvent;
  inline static NameEvent getFriendLeaderboardSuccessEvent;
  inline static NameEvent getFriendAroundPlayerLeaderboardSuccessEvent;
  /// The backend has the values posted to these boards.
  inline static Event<const std::vector<std::string>&> updateLeaderboardsSuccessEvent;

  void OnFrame() override;

  /// Of the kind with that class name; none, with a warning, when there is no such kind.
  static std::shared_ptr<BaseLeaderboardScore> CreateLeaderboardScore(const std::string& scoreType);

  // --- reading; a read that still waits for the same board keeps its place and takes the new parameters
  void QueueGetGlobalLeaderboard(const std::string& leaderboardName, int startPosition, int maxResults);
  void QueueGetAroundPlayerLeaderboard(const std::string& leaderboardName, int maxResults);
  void QueueGetFriendLeaderboard(const std::string& leaderboardName, int startPosition, int maxResults,
                                 bool includeFacebookFriends, bool includeSteamFriends);
  void QueueGetFriendAroundPlayerLeaderboard(const std::string& leaderboardName, int maxResults,
                                             bool includeFacebookFriends, bool includeSteamFriends);
  bool HasQueuedGetAroundPlayerLeaderboard(const std::string& leaderboardName);

  // --- the cache; nothing in it expires
  std::shared_ptr<LeaderboardModel> GetLeaderboard(const std::string& leaderboardName,
                                                   bool createIfEmpty = false);
  std::shared_ptr<LeaderboardEntryModel> GetCurrentUserLeaderboardEntry(const std::string& leaderboardName);

  // --- posting
  /// Of several values that wait for a board the highest is sent. A batch that failed goes out again with the
  /// next value or the next login.
  void UpdateLeaderboard(const std::string& leaderboardName, int updateValue);
  float GetAfterUpdateWaitPeriod() const;
  /// The real time of the last post; 0 when there was none since the top page was read.
  double GetLeaderboardUpdateTime(const std::string& leaderboardName);
  void SetLeaderboardUpdateTime(const std::string& leaderboardName, double updateTime);
  /// Whether another read of the board would show something new of the player.
  bool HasLeaderboardBeenUpdatedAndWaitTimeHasElapsed(const std::string& leaderboardName);

  BOOST_DESCRIBE_CLASS(LeaderboardManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  void BuildState() override;

  using ReadQueue = std::deque<GetLeaderboardQueueItem>;
  using ReadHandler = void (LeaderboardManager::*)(LeaderboardModel&, LeaderboardEntries);

  /// All that was read and posted as one player.
  struct PlayerBoards {
    std::string playFabId;  ///< "" until somebody has logged in
    std::map<std::string, std::shared_ptr<LeaderboardModel>> leaderboardModelsByName;
    ReadQueue getGlobalLeaderboardQueue;
    ReadQueue getAroundPlayerLeaderboardQueue;
    ReadQueue getFriendLeaderboardQueue;
    ReadQueue getFriendAroundPlayerLeaderboardQueue;
    std::map<std::string, double> leaderboardUpdateTimes;
    std::vector<StatisticUpdate> statisticUpdateQueue;
    std::vector<StatisticUpdate> pendingStatisticUpdates;  ///< sent, and not confirmed
    bool isLoginNew = true;                                ///< nothing was posted since
  };
  /// The one way to m_boards: it drops those of another player.
  PlayerBoards& Boards();

  void Queue(ReadQueue& queue, GetLeaderboardQueueItem item);
  void SendReads();
  void SendUpdates();
  auto Caching(ReadHandler handler);

  void OnGetGlobalLeaderBoardSuccess(LeaderboardModel& board, LeaderboardEntries rows);
  void OnGetAroundPlayerLeaderBoardSuccess(LeaderboardModel& board, LeaderboardEntries rows);
  void OnGetFriendLeaderBoardSuccess(LeaderboardModel& board, LeaderboardEntries rows);
  void OnGetFriendAroundPlayerLeaderBoardSuccess(LeaderboardModel& board, LeaderboardEntries rows);
  void OnUpdateLeaderboardsSuccess();

  PlayerBoards m_boards;
};
