#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/managers/BaseManager.h"
#include "platform/BackendMessages.h"

class PlayFabConfig;

/// The game's only client of the backend: who is logged in, what came with the login, and a routine for each
/// kind of request. Start it on the client; when it has ended, the kind's error tells how it went:
///
///   auto& client = PlayFabManager::instance();
///   co_await client.StartRoutine(client.GetServerTime());
///   if (client.getServerTimeError()) …
///
/// One request of a kind is in flight at a time. A second one is refused with an error and stops every
/// routine of the client, so ask first whether one is pending. Failures are tried again as PlayFabConfig
/// says.
class PlayFabManager : public BaseManager<PlayFabManager> {
 public:
  /// How the session logged in, or was linked last.
  enum class AuthContext { None = 0, CustomId = 1, Harbinda = 2 };
  BOOST_DESCRIBE_NESTED_ENUM(AuthContext, None, CustomId, Harbinda)

  using LastError = std::optional<BackendError>;
  using ErrorCallback = std::function<void(const BackendError&)>;
  using LeaderboardCallback = std::function<void(const std::string& statisticName, const LeaderboardResult&)>;

  /// Seconds, whatever the time scale, after which an attempt without an answer fails with TimedOut.
  static constexpr float REPLY_TIME_LIMIT = 8;

  std::shared_ptr<PlayFabConfig> config;
  Value environment;
  std::string titleId;
  bool enableInEditor = false;

  // --- the session; Reset clears it
  AuthContext authContext = AuthContext::None;
  std::string customId;  ///< a guest's secret: never log it as it is
  std::string playFabId;
  bool newlyCreated = false;
  bool harbiLoginAttemptSuccessful = false;
  bool customLoginAttemptSuccessful = false;
  /// The next login keeps the guest's data if the publisher account has none.
  bool isExistingAnonUserDetected = false;
  std::optional<AccountRecord> accountInfo;
  std::optional<TextMap> titleData;
  int64_t serverTime = 0;  ///< as last answered; 0 while there is none
  std::optional<UserDataMap> userData;
  std::optional<UserDataMap> userReadOnlyData;
  uint32_t dataVersion = 0;

  Routine PreInitialize();
  Routine Initialize();
  /// Stops the requests and forgets the session. Answers that are still on their way go unheard.
  void Reset();
  void OnLateFrame() override;

  bool IsEnabled() const;
  bool IsClientLoggedIn() const;
  std::string GetAuthContextName() const;
  int GetMaxAttempts() const;
  float GetRetryAttemptWaitPeriod(int attempt) const;
  bool IsErrorRetryable(const BackendError& error) const;
  /// A warning, and a record in the remote log.
  void LogError(const BackendError& error, const std::string& apiName, int attempt,
                const TextMap& extraFields = {}) const;

  // --- accounts
  Routine LoginWithCustomId(std::string id, bool createAccount);
  Routine LoginWithHarbinda(std::string harbindaId, std::string authTicket, bool createAccount);
  Routine LinkCustomId(std::string id, std::function<void()> successCallback, ErrorCallback errorCallback);
  Routine LinkHarbinda(std::string harbindaId, std::string authTicket, std::function<void()> successCallback,
                       ErrorCallback errorCallback);
  Routine UnlinkCustomId(std::string id);
  Routine UnlinkHarbinda();
  Routine UpdateUserTitleDisplayName(std::string newDisplayName,
                                     std::function<void(const DisplayNameResult&)> successCallback);

  // --- data
  /// While data is held, these two end as soon as they have sent; the answer replaces it when it comes.
  Routine GetTitleData(std::function<void()> onArrived = {});
  Routine GetUserData();
  /// When the backend's data are not of `ifDataVersion`, nothing is stored and `dataVersion` stays as it is.
  Routine UpdateUserData(TextMap data, std::vector<std::string> keysToRemove = {},
                         std::optional<uint32_t> ifDataVersion = {});
  Routine GetServerTime();

  // --- leaderboards; of a failure the caller hears nothing
  Routine GetLeaderboard(std::string statisticName, int startPosition, int maxResults,
                         LeaderboardCallback successCallback);
  Routine GetLeaderboardAroundPlayer(std::string statisticName, int maxResults,
                                     LeaderboardCallback successCallback);
  Routine GetFriendLeaderboard(std::string statisticName, int startPosition, int maxResults,
                               bool includeFacebookFriends, bool includeSteamFriends,
                               LeaderboardCallback successCallback);
  Routine GetFriendLeaderboardAroundPlayer(std::string statisticName, int maxResults,
                                           bool includeFacebookFriends, bool includeSteamFriends,
                                           LeaderboardCallback successCallback);
  Routine UpdatePlayerStatistics(std::vector<StatisticUpdate> statistics,
                                 std::function<void(const EmptyResult&)> successCallback);

  // --- sent at once, and only once; any number may be in flight
  /// `parameters` and the result are maps, or nothing.
  void ExecuteCloudScript(std::string functionName, Value parameters,
                          std::function<void(const Value& result)> successCallback,
                          ErrorCallback errorCallback);
  /// `body` is a map, or nothing. It gains the keys that tell of the device and the session.
  void WritePlayerEvent(std::string eventName, Value body = {}, DateTime timestamp = {});

  // --- what is in flight
  bool isCustomLoginRequestPending() const { return !m_requests.customLogin.expired(); }
  bool isHarbindaLoginRequestPending() const { return !m_requests.harbindaLogin.expired(); }
  bool isLinkHarbindaRequestPending() const { return !m_requests.linkHarbinda.pending.expired(); }
  bool isGetTitleDataRequestPending() const { return !m_requests.getTitleData.pending.expired(); }
  bool isGetServerTimeRequestPending() const { return !m_requests.getServerTime.pending.expired(); }
  bool isGetUserDataRequestPending() const { return !m_requests.getUserData.pending.expired(); }
  bool isUpdateUserDataRequestPending() const { return !m_requests.updateUserData.pending.expired(); }
  /// The request, or none.
  auto getLeaderboardPendingRequest() const { return m_requests.getLeaderboard.pending.lock(); }
  auto getLeaderboardAroundPlayerPendingRequest() const { return m_requests.getAroundPlayer.pending.lock(); }
  auto getFriendLeaderboardPendingRequest() const { return m_requests.getFriends.pending.lock(); }
  auto getFriendLeaderboardAroundPlayerPendingRequest() const {
    return m_requests.getFriendsAroundPlayer.pending.lock();
  }
  auto updatePlayerStatisticsPendingRequest() const { return m_requests.updateStatistics.pending.lock(); }
  auto updateUserTitleDisplayNamePendingRequest() const {
    return m_requests.updateDisplayName.pending.lock();
  }

  // --- how the last attempt went
  const LastError& loginError() const { return m_requests.login.error; }  ///< of either login
  const LastError& linkHarbindaError() const { return m_requests.linkHarbinda.error; }
  const LastError& unlinkCustomIdError() const { return m_requests.unlinkCustomId.error; }
  const LastError& unlinkHarbindaError() const { return m_requests.unlinkHarbinda.error; }
  const LastError& getTitleDataError() const { return m_requests.getTitleData.error; }
  const LastError& getServerTimeError() const { return m_requests.getServerTime.error; }
  const LastError& getUserDataError() const { return m_requests.getUserData.error; }
  const LastError& updateUserDataError() const { return m_requests.updateUserData.error; }
  const LastError& writePlayerEventError() const { return m_requests.writePlayerEventError; }

  BOOST_DESCRIBE_CLASS(PlayFabManager, (BaseManager), (PreInitialize, Initialize), (), ())

 private:
  struct Attempts {
    int attempt = 0;
    LastError error;
  };
  /// The routine owns its request, so the mark of being in flight goes with it, however it ends.
  template <class Request>
  using Pending = std::weak_ptr<const Request>;
  template <class Request>
  struct Kind : Attempts {
    Pending<Request> pending;
  };
  struct Requests {
    Attempts login;
    Pending<LoginWithCustomIdRequest> customLogin;
    Pending<LoginWithHarbindaRequest> harbindaLogin;
    Kind<LinkCustomIdRequest> linkCustomId;
    Kind<LinkHarbindaRequest> linkHarbinda;
    Kind<UnlinkCustomIdRequest> unlinkCustomId;
    Kind<UnlinkHarbindaRequest> unlinkHarbinda;
    Kind<UpdateUserTitleDisplayNameRequest> updateDisplayName;
    Kind<GetTitleDataRequest> getTitleData;
    Kind<GetUserDataRequest> getUserData;
    Kind<UpdateUserDataRequest> updateUserData;
    Kind<ExecuteCloudScriptRequest> getServerTime;
    Kind<GetLeaderboardRequest> getLeaderboard;
    Kind<GetLeaderboardAroundPlayerRequest> getAroundPlayer;
    Kind<GetFriendLeaderboardRequest> getFriends;
    Kind<GetFriendLeaderboardAroundPlayerRequest> getFriendsAroundPlayer;
    Kind<UpdatePlayerStatisticsRequest> updateStatistics;
    LastError writePlayerEventError;
  };

  struct AwaitedReply {
    double deadline;
    std::function<void(BackendReply)> onReply;
  };
  template <class Result>
  struct Steps;

  template <class Request>
  Routine Run(Kind<Request>& kind, Request request, Steps<typename Request::Result> steps);
  template <class Request>
  Routine Run(Attempts* attempts, Pending<Request>* pending, Request request,
              Steps<typename Request::Result> steps);
  template <class Request>
  Routine ReadBoard(Kind<Request>& kind, Request request, const char* label, const char* refusal,
                    LeaderboardCallback callback);
  template <class Result>
  void TakeReply(BackendReply reply, const Steps<Result>& steps, Attempts& attempts) const;
  void Send(BackendRequest request, std::function<void(BackendReply)> onReply);
  void Settle(int number, BackendReply reply);
  void OnLoginResult(LoginResult result);

  Requests m_requests;
  std::map<int, AwaitedReply> m_awaitedReplies;  ///< by the number of their sending
  int m_sendCount = 0;
};
