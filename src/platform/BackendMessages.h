#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/Value.h"

/// What the game and its backend say to each other. Every request names the `Result` that answers it.

// --- errors

enum class BackendErrorCode {
  ConnectionError = 1,     ///< the service could not be reached
  TimedOut = 2,            ///< no answer came in time; the work may have been done all the same
  ServiceUnavailable = 3,  ///< it is busy: worth another try
  InternalError = 4,       ///< it is broken
  InvalidRequest = 5,
  InvalidReply = 6,  ///< the answer lacks what was asked for
  NotLoggedIn = 7,
  StorageFull = 8,  ///< of the local backend: the device has no room
  AccountNotFound = 1001,
  LinkedAccountAlreadyClaimed = 1012,
  UserisNotValid = 1030,
  InvalidTicket = 1034,
  ExpiredAuthToken = 1153,
  InvalidHarbindaToken = 1176,
};
BOOST_DESCRIBE_ENUM(BackendErrorCode, ConnectionError, TimedOut, ServiceUnavailable, InternalError,
                    InvalidRequest, InvalidReply, NotLoggedIn, StorageFull, AccountNotFound,
                    LinkedAccountAlreadyClaimed, UserisNotValid, InvalidTicket, ExpiredAuthToken,
                    InvalidHarbindaToken)

struct BackendError {
  /// With the HTTP status that goes with the code.
  BackendError(BackendErrorCode code, std::string message);

  std::string Name() const;  ///< of the code
  std::string ToString() const;

  BackendErrorCode code;
  std::string message;
  int httpCode = 0;  ///< 0 when the service did not answer
  std::string httpStatus;
};

/// The result of a request that has nothing to tell but its success.
struct EmptyResult {};

// --- title data and the player's data

using TextMap = OrderedMap<std::string, std::string>;

struct UserDataRecord {
  enum class Visibility { Private, Public };

  std::string Value;
  DateTime LastUpdated;  ///< UTC
  Visibility Permission = Visibility::Private;
};
using UserDataMap = OrderedMap<std::string, UserDataRecord>;

struct GetTitleDataResult {
  TextMap Data;
};
struct GetTitleDataRequest {
  using Result = GetTitleDataResult;
};

struct GetUserDataResult {
  UserDataMap Data;
  uint32_t DataVersion = 0;
};
struct GetUserDataRequest {
  using Result = GetUserDataResult;
};

struct UpdateUserDataResult {
  uint32_t DataVersion = 0;  ///< rises with every update
  bool WasStored = true;
};
/// All of it is stored, or nothing.
struct UpdateUserDataRequest {
  using Result = UpdateUserDataResult;
  TextMap Data;
  std::vector<std::string> KeysToRemove;
  std::optional<uint32_t> IfDataVersion;  ///< nothing is stored when the data have another
};

// --- accounts

struct AccountRecord {
  struct {
    std::string DisplayName;
  } TitleInfo;
  struct {
    std::string HarbindaName;  ///< empty unless a publisher account is linked
  } HarbindaInfo;
};

/// What a login is to bring along.
struct LoginExtras {
  bool GetUserAccountInfo = false;
  bool GetTitleData = false;
  bool GetUserData = false;
  bool GetUserReadOnlyData = false;
};
struct LoginPayload {
  AccountRecord AccountInfo;
  TextMap TitleData;
  UserDataMap UserData;
  UserDataMap UserReadOnlyData;
  uint32_t UserDataVersion = 0;
};
struct LoginResult {
  std::string PlayFabId;
  bool NewlyCreated = false;
  LoginPayload InfoResultPayload;
};

struct LoginWithCustomIdRequest {
  using Result = LoginResult;
  std::string TitleId;
  std::string CustomId;  ///< a secret: whoever knows it is the player
  bool CreateAccount = false;
  LoginExtras InfoRequestParameters;
};
struct LoginWithHarbindaRequest {
  using Result = LoginResult;
  std::string TitleId;
  std::string HarbindaId;
  std::string AuthTicket;  ///< a secret
  bool CreateAccount = false;
  LoginExtras InfoRequestParameters;
};

/// A link is never forced: what belongs to another account stays there.
struct LinkCustomIdRequest {
  using Result = EmptyResult;
  std::string CustomId;
};
struct LinkHarbindaRequest {
  using Result = EmptyResult;
  std::string HarbindaId;
  std::string AuthTicket;
};
struct UnlinkCustomIdRequest {
  using Result = EmptyResult;
  std::string CustomId;
};
struct UnlinkHarbindaRequest {
  using Result = EmptyResult;
};

struct DisplayNameResult {
  std::string DisplayName;
};
struct UpdateUserTitleDisplayNameRequest {
  using Result = DisplayNameResult;
  std::string DisplayName;
};

// --- leaderboards

struct ProfileViewConstraints {
  bool ShowDisplayName = false;
  bool ShowAvatarUrl = false;
};
struct PlayerProfile {
  std::string DisplayName;
  std::string AvatarUrl;
};
struct LeaderboardRow {
  std::string PlayFabId;
  std::string DisplayName;
  int StatValue = 0;
  int Position = 0;                      ///< from 0
  std::optional<PlayerProfile> Profile;  ///< when the request asked for it
};
struct LeaderboardResult {
  std::vector<LeaderboardRow> Leaderboard;  ///< the highest value first
};

struct GetLeaderboardRequest {
  using Result = LeaderboardResult;
  std::string StatisticName;
  int StartPosition = 0;
  int MaxResultsCount = 0;
  ProfileViewConstraints ProfileConstraints;
};
/// The page holds the player's own row, with the value 0 when nothing was posted.
struct GetLeaderboardAroundPlayerRequest {
  using Result = LeaderboardResult;
  std::string StatisticName;
  int MaxResultsCount = 0;
  ProfileViewConstraints ProfileConstraints;
};
struct GetFriendLeaderboardRequest {
  using Result = LeaderboardResult;
  std::string StatisticName;
  int StartPosition = 0;
  int MaxResultsCount = 0;
  bool IncludeFacebookFriends = false;
  bool IncludeSteamFriends = false;
};
struct GetFriendLeaderboardAroundPlayerRequest {
  using Result = LeaderboardResult;
  std::string StatisticName;
  int MaxResultsCount = 0;
  bool IncludeFacebookFriends = false;
  bool IncludeSteamFriends = false;
};

struct StatisticUpdate {
  std::string StatisticName;
  int Value = 0;
  bool operator==(const StatisticUpdate&) const = default;
};
/// A board keeps each player's highest value. A name may occur more than once.
struct UpdatePlayerStatisticsRequest {
  using Result = EmptyResult;
  std::vector<StatisticUpdate> Statistics;
};

// --- scripts and events

struct CloudScriptResult {
  Value FunctionResult;
};
struct ExecuteCloudScriptRequest {
  using Result = CloudScriptResult;
  std::string FunctionName;
  Value FunctionParameter;  ///< a map, or nothing
};

struct WritePlayerEventRequest {
  using Result = EmptyResult;
  std::string EventName;
  DateTime Timestamp;  ///< the zero date leaves it to the service
  std::string Body;    ///< a JSON object
};

// --- any of them

using BackendRequest =
    std::variant<LoginWithCustomIdRequest, LoginWithHarbindaRequest, LinkCustomIdRequest, LinkHarbindaRequest,
                 UnlinkCustomIdRequest, UnlinkHarbindaRequest, GetTitleDataRequest, GetUserDataRequest,
                 UpdateUserDataRequest, GetLeaderboardRequest, GetLeaderboardAroundPlayerRequest,
                 GetFriendLeaderboardRequest, GetFriendLeaderboardAroundPlayerRequest,
                 UpdatePlayerStatisticsRequest, UpdateUserTitleDisplayNameRequest, ExecuteCloudScriptRequest,
                 WritePlayerEventRequest>;

/// The request's `Result`, or an error.
using BackendReply =
    std::variant<EmptyResult, LoginResult, GetTitleDataResult, GetUserDataResult, UpdateUserDataResult,
                 LeaderboardResult, DisplayNameResult, CloudScriptResult, BackendError>;
