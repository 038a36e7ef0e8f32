/*
 * Turns each kind of backend call into a routine that sends a request, waits for the answer,
 * stores the outcome and tries again where the config allows it. Most public methods just fill in
 * a request and its Steps; Run drives the attempts, Send gives each sending a number and a
 * deadline, and Settle passes on the answer or the timeout, whichever comes first. TakeReply then
 * sorts it into result or error. Cloud scripts and player events go straight to Send, without
 * retries. PreInitialize must come before Initialize, which reads the environment it loads.
 */
#include "save/backend/PlayFabManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/system/Device.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/log/LogManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/util/Lists.h"
#include "platform/Backend.h"
#include "platform/CrashReporter.h"
#include "save/analytics/CrashlyticsManager.h"
#include "save/backend/PlayFabConfig.h"
#include "save/session/SessionManager.h"

REGISTER_TYPE(PlayFabManager)

namespace {

// Both logins ask for this, so one answer is enough for OnLoginResult to fill the whole session.
constexpr LoginExtras EVERYTHING = {
    .GetUserAccountInfo = true, .GetTitleData = true, .GetUserData = true, .GetUserReadOnlyData = true};
constexpr ProfileViewConstraints NAME_AND_AVATAR = {.ShowDisplayName = true, .ShowAvatarUrl = true};

// Run passes every announcement through here, and a kind that has none leaves the line empty.
void Announce(const std::string& line) {
  if (!line.empty() && !Quorvane::PlatformUtil::isEditor()) Log::Info(line);
}

/// A guest id is a login all by itself: a log shows only enough of it to tell two apart.
std::string Masked(const std::string& customId) {
  return Quorvane::StringUtil::Obfuscate(customId, '*', 4, 0);
}

// Lets callers and Steps leave callbacks out: calling an empty std::function would throw
// std::bad_function_call.
template <class Callback, class... Args>
void CallIfSet(const Callback& callback, Args&&... args) {
  if (callback) callback(std::forward<Args>(args)...);
}

/// The end of a link: one of its two callbacks.
auto TellEither(std::function<void()> successCallback, PlayFabManager::ErrorCallback errorCallback) {
  // Copies both callbacks, because the link method has returned long before the routine ends. An
  // empty error means success.
  return [=](PlayFabManager::LastError error) {
    error ? CallIfSet(errorCallback, *error) : CallIfSet(successCallback);
  };
}

}  // namespace

// --- start and reset

Routine PlayFabManager::PreInitialize() {
  config = ConfigManager::instance().GetConfig<PlayFabConfig>("config", "PlayFabConfig");
  if (!config) {
    StopRoutines();
    co_return;
  }
  environment = EnvironmentManager::instance().GetConfigValue("playfab");
  // Initialize takes the title id and the editor switch from this value, so the start must not go
  // on without it.
  if (environment.IsNull()) {
    GiveUp("Failed to load playfab environment config.");
    co_return;
  }
  co_await NextFrame();
}

Routine PlayFabManager::Initialize() {
  // Going on would log out a session that is already under way.
  if (IsAlreadyInitialized()) co_return;

  titleId = environment["titleId"].ToText();
  enableInEditor = environment["enableInEditor"].ToBool();
  Backend::Current().SetTitleId(titleId);
  Backend::Current().LogOut();  // it outlives restarts, and the next player may be another
  isExistingAnonUserDetected = false;
  initialized = true;
  co_await NextFrame();
}

// Clearing the awaited replies makes Settle ignore late answers, and the fresh m_requests empties
// the marks by which Run notices that its request was dropped. m_sendCount is left to count on, so
// a late answer to sending 7 can't be taken for the answer to a new one. What the config and
// environment gave stays too.
void PlayFabManager::Reset() {
  StopRoutines();
  m_awaitedReplies.clear();
  m_requests = {};

  initialized = false;
  authContext = AuthContext::None;
  customId.clear();
  playFabId.clear();
  newlyCreated = false;
  harbiLoginAttemptSuccessful = false;
  customLoginAttemptSuccessful = false;
  isExistingAnonUserDetected = false;
  accountInfo.reset();
  titleData.reset();
  serverTime = 0;
  userData.reset();
  userReadOnlyData.reset();
  dataVersion = 0;
}

bool PlayFabManager::IsEnabled() const {
  // The environment's switch counts only in the editor; elsewhere the answer is yes whatever it
  // says.
  return !Quorvane::PlatformUtil::isEditor() || enableInEditor;
}

bool PlayFabManager::IsClientLoggedIn() const {
  // The backend's own login outlives a Reset, so `initialized` has to be asked as well: it turns
  // false there and true again only after Initialize has logged out.
  return initialized && Backend::Current().IsLoggedIn();
}

std::string PlayFabManager::GetAuthContextName() const {
  return boost::describe::enum_to_string(authContext, "None");
}

// --- the protocol

int PlayFabManager::GetMaxAttempts() const {
  // Without a config this is 0, yet Run still makes one attempt, since it looks at the limit only
  // after sending.
  return config ? config->maxAttempts : 0;
}

float PlayFabManager::GetRetryAttemptWaitPeriod(int attempt) const {
  // An empty list must leave here, as the clamp below would get an upper bound of -1, under its
  // lower one.
  if (!config || config->retryAttemptWaitPeriods.empty()) return 0;
  const std::vector<float>& periods = config->retryAttemptWaitPeriods;
  // The second attempt takes the first period. With periods 1, 2 and 5, attempt 2 waits 1 second,
  // attempt 4 waits 5, and attempt 9 has its index 7 clamped to 2 and waits 5 as well.
  return periods[std::clamp(attempt - 2, 0, int(periods.size()) - 1)];
}

bool PlayFabManager::IsErrorRetryable(const BackendError& error) const {
  return config && Contains(config->retryableErrorCodes, error.code);
}

void PlayFabManager::LogError(const BackendError& error, const std::string& apiName, int attempt,
                              const TextMap& extraFields) const {
  Log::Warning(fmt::format("PlayFabError Code:{} Name:{} Message:{} HttpCode:{} HttpStatus:{} Attempt:{}",
                           int(error.code), error.Name(), error.message, error.httpCode, error.httpStatus,
                           attempt));
  TextMap fields = {
      {"API", apiName},
      {"Attempt", std::to_string(attempt)},
      {"ErrorCode", std::to_string(int(error.code))},
      {"ErrorName", error.Name()},
      {"ErrorMessage", error.message},
      {"HttpCode", std::to_string(error.httpCode)},
      {"HttpStatus", error.httpStatus},
  };
  // The standard fields win: an extra field named "Attempt" is dropped with a warning and the
  // number set above stays.
  for (const auto& [key, value] : extraFields)
    if (!fields.try_emplace(key, value).second) Log::Warning("Log field already exists " + key);
  LogManager::instance().SendLog("PlayFabError", Log::StackTrace(), LogType::Error, std::move(fields));
}

/// What differs from one kind of request to the next. Whatever a kind does not need is left out.
template <class Result>
struct PlayFabManager::Steps {
  std::string announcement;
  const char* label = nullptr;    ///< in reports of its failures; without one they are only stored
  // Each kind must set this one: Run builds a std::string from it, which must not be given a null
  // pointer.
  const char* refusal = nullptr;  ///< the error when one is in flight already
  bool needsInitialize = true;
  // Runs before each sending, retries included, once the wait is over.
  std::function<void()> beforeAttempt;
  std::function<bool()> isSatisfied;            ///< then the routine does not wait for the answer
  std::function<bool(const Result&)> isUsable;  ///< a result that is not counts as an error
  // Called when the answer arrives, which can be after the routine has ended through isSatisfied.
  std::function<void(Result)> onResult;
  ErrorCallback onError;                 ///< of each attempt
  // Gets the error of the last attempt, or none. A request that was refused or came before
  // Initialize doesn't get this far.
  std::function<void(LastError)> onEnd;  ///< when the kind is free again
};

// For a kind with its own count, error and mark. The logins call the longer form, because they
// share one Attempts but have different request types.
template <class Request>
Routine PlayFabManager::Run(Kind<Request>& kind, Request request, Steps<typename Request::Result> steps) {
  return Run(&kind, &kind.pending, std::move(request), std::move(steps));
}

// Takes the mark of being in flight, then loops: wait if this is a retry, send, wait for the
// answer, and go round again while the error is retryable and attempts are left. `attempts` and
// `pending` must point into m_requests, because an answer may still write there after the routine
// has ended.
template <class Request>
Routine PlayFabManager::Run(Attempts* attempts, Pending<Request>* pending, Request request,
                            Steps<typename Request::Result> steps) {
  Announce(steps.announcement);
  if (steps.needsInitialize && IsNotInitialized()) co_return;
  if (const auto first = pending->lock()) {
    std::string refusal = steps.refusal;
    // Leaderboard refusals end in "for statistic " and get their name here, that of the request
    // already in flight. A request type without this member skips the line at compile time.
    if constexpr (requires { first->StatisticName; }) refusal += first->StatisticName;
    GiveUp(refusal);
    co_return;
  }

  const auto held = std::make_shared<const Request>(std::move(request));
  *pending = held;
  for (attempts->attempt = 1;; ++attempts->attempt) {
    // Cleared for each attempt, so an error seen after the wait below belongs to this attempt and
    // not to the one before.
    attempts->error.reset();
    if (attempts->attempt > 1) co_await Seconds(GetRetryAttemptWaitPeriod(attempts->attempt));
    // Checked after the wait, as a Reset may have come during it. The mark is then empty or
    // belongs to a newer request; going on would send for the wrong session and later clear a mark
    // that isn't this routine's.
    if (pending->lock() != held) co_await Forever();  // Reset cannot stop what runs on another component

    CallIfSet(steps.beforeAttempt);
    const auto answered = std::make_shared<bool>(false);  // the answer may outlive this routine
    // The callback holds its own copy of the steps, since it may run when this routine is gone.
    // The request is copied too, so `held` stays whole for the next attempt. `answered` is set
    // before TakeReply, so a callback that throws there can't leave the routine waiting.
    Send(*held, [this, attempts, steps, answered](BackendReply reply) {
      *answered = true;
      TakeReply(std::move(reply), steps, *attempts);
    });
    co_await Until([&] { return *answered || (steps.isSatisfied && steps.isSatisfied()); });

    // With maxAttempts at 3, a retryable error on attempts 1 and 2 goes round again, and on
    // attempt 3 it ends the loop. An error that the config doesn't list ends it at once.
    if (!attempts->error || attempts->attempt >= GetMaxAttempts() || !IsErrorRetryable(*attempts->error))
      break;
  }
  // The mark goes before onEnd is called, so that a callback can start another request of the same
  // kind without being refused.
  pending->reset();
  CallIfSet(steps.onEnd, attempts->error);
}

// A usable result clears the error before onResult runs; everything else is stored as the
// attempt's error, which Run reads to decide on a retry.
template <class Result>
void PlayFabManager::TakeReply(BackendReply reply, const Steps<Result>& steps, Attempts& attempts) const {
  Result* result = std::get_if<Result>(&reply);
  if (result && (!steps.isUsable || steps.isUsable(*result))) {
    attempts.error.reset();
    return CallIfSet(steps.onResult, std::move(*result));
  }

  const auto* refusal = std::get_if<BackendError>(&reply);
  // Covers a result of another type and one that isUsable turned down. Such an answer is tried
  // again only if the config lists InvalidReply as retryable.
  const BackendError error =
      refusal ? *refusal : BackendError(BackendErrorCode::InvalidReply, "The answer is of no use.");
  attempts.error = error;
  CallIfSet(steps.onError, error);
  if (steps.label) LogError(error, steps.label, attempts.attempt);
}

/// `onReply` is called once: with the answer, or with an error when that takes too long. After a Reset,
/// never.
void PlayFabManager::Send(BackendRequest request, std::function<void(BackendReply)> onReply) {
  const int number = ++m_sendCount;
  // Entered before the backend is called, so that an answer given during that very call finds its
  // entry.
  m_awaitedReplies[number] = {Clock::UnscaledTime() + REPLY_TIME_LIMIT, std::move(onReply)};
  Backend::Current().Send(std::move(request), Bound(*this, [this, number](BackendReply reply) {
                            Settle(number, std::move(reply));
                          }));
}

// The entry is taken out before its callback runs. A second answer, or one after the timeout or a
// Reset, therefore finds nothing, and the callback is free to send again or to Reset while the
// extracted node keeps it alive.
void PlayFabManager::Settle(int number, BackendReply reply) {
  const auto awaited = m_awaitedReplies.extract(number);
  if (!awaited) return;
  Guarded([&] { awaited.mapped().onReply(std::move(reply)); }, this);
}

// Numbers rise and the time limit is the same for every sending, so the lowest number is due first
// and one that still has time ends the search. Sent at 10 and 12.5 seconds, two requests are due
// at 18 and 20.5; at 19 only the first fails. The front is looked up anew each round, because
// Settle removes it and its callback may change the map.
void PlayFabManager::OnLateFrame() {
  while (!m_awaitedReplies.empty()) {
    const auto& [number, oldest] = *m_awaitedReplies.begin();
    if (Clock::UnscaledTime() < oldest.deadline) return;
    Settle(number, BackendError(BackendErrorCode::TimedOut, "No answer came in time."));
  }
}

// --- accounts

Routine PlayFabManager::LoginWithCustomId(std::string id, bool createAccount) {
  // Flag and crash report follow each attempt, not the whole login: a failure and then a
  // successful retry record both, and the flag ends as true.
  const auto onResult = [this](LoginResult result) {
    authContext = AuthContext::CustomId;
    OnLoginResult(std::move(result));
    customLoginAttemptSuccessful = true;
    CrashReporter::Current().RecordLogin("Custom", true);
  };
  const auto onError = [this](const BackendError& error) {
    customLoginAttemptSuccessful = false;
    CrashReporter::Current().RecordLogin("Custom", false, error.ToString());
  };
  // The count and the error are shared with the Harbinda login but the mark is not, so the refusal
  // concerns a second custom login only. customId is set before each sending, so it holds the id
  // that was tried even when the login fails.
  return Run(&m_requests.login, &m_requests.customLogin, {titleId, id, createAccount, EVERYTHING},
             {.announcement = "LoginWithCustomId " + Masked(id),
              .label = "Login",
              .refusal = "Login request is already pending.",
              .beforeAttempt = [this, id] { customId = id; },
              .onResult = onResult,
              .onError = onError});
}

Routine PlayFabManager::LoginWithHarbinda(std::string harbindaId, std::string authTicket,
                                          bool createAccount) {
  const auto onResult = [this](LoginResult result) {
    authContext = AuthContext::Harbinda;
    OnLoginResult(std::move(result));
    harbiLoginAttemptSuccessful = true;
    CrashReporter::Current().RecordLogin("Harbinda", true);
  };
  const auto onError = [this](const BackendError& error) {
    harbiLoginAttemptSuccessful = false;
    CrashReporter::Current().RecordLogin("Harbinda", false, error.ToString());
  };
  // A login that may not create an account arms isExistingAnonUserDetected before each attempt,
  // which lets OnLoginResult keep the guest's data; one that may create an account disarms it.
  return Run(&m_requests.login, &m_requests.harbindaLogin,
             {titleId, harbindaId, authTicket, createAccount, EVERYTHING},
             {.announcement = "LoginWithHarbinda " + harbindaId,
              .label = "Login",
              .refusal = "Login request is already pending.",
              .beforeAttempt = [this, createAccount] { isExistingAnonUserDetected = !createAccount; },
              .onResult = onResult,
              .onError = onError});
}

void PlayFabManager::OnLoginResult(LoginResult result) {
  Announce("LoggedIn " + result.PlayFabId);
  LoginPayload& payload = result.InfoResultPayload;
  playFabId = result.PlayFabId;
  newlyCreated = result.NewlyCreated;
  accountInfo = std::move(payload.AccountInfo);
  titleData = std::move(payload.TitleData);

  // Must be worked out before userData is overwritten. The exchange stands first, so the flag is
  // spent by this login whatever the other conditions say. A guest with 12 keys keeps them if the
  // account has none; if the account has 3, those replace the 12.
  const bool keepsGuestData = std::exchange(isExistingAnonUserDetected, false) && payload.UserData.empty() &&
                              userData && !userData->empty();
  if (!keepsGuestData) userData = std::move(payload.UserData);
  userReadOnlyData = std::move(payload.UserReadOnlyData);
  // Taken from the account even when the guest's data are kept, because it is the version of what
  // the backend stores.
  dataVersion = payload.UserDataVersion;

  CrashlyticsManager::instance().SetUserIdentifier(playFabId);
  CrashlyticsManager::instance().SetKeyValue("playFabId", playFabId);
  if (keepsGuestData) WritePlayerEvent("player_converted_anon_data");
}

Routine PlayFabManager::LinkCustomId(std::string id, std::function<void()> successCallback,
                                     ErrorCallback errorCallback) {
  // Has no label, so a failure is not logged here, only stored and given to errorCallback.
  return Run(m_requests.linkCustomId, {id},
             {.refusal = "LinkCustomId request is already pending.",
              .onResult = [this](EmptyResult) { authContext = AuthContext::CustomId; },
              .onEnd = TellEither(successCallback, errorCallback)});
}

Routine PlayFabManager::LinkHarbinda(std::string harbindaId, std::string authTicket,
                                     std::function<void()> successCallback, ErrorCallback errorCallback) {
  const auto onResult = [this](EmptyResult) {
    Announce("Linked");
    authContext = AuthContext::Harbinda;
  };
  // The callbacks hang on onEnd, so the caller hears once, after the last attempt, and not of
  // failures that are retried. By then onResult has already set authContext.
  return Run(m_requests.linkHarbinda, {harbindaId, authTicket},
             {.announcement = "LinkHarbinda " + harbindaId,
              .label = "LinkHarbinda",
              .refusal = "LinkHarbinda request is already pending.",
              .onResult = onResult,
              .onEnd = TellEither(successCallback, errorCallback)});
}

Routine PlayFabManager::UnlinkCustomId(std::string id) {
  const auto onResult = [this](EmptyResult) {
    Announce("Unlinked");
    customId.clear();
  };
  // With no customId held there is nothing to wait for, and the routine ends once it has sent.
  // Otherwise it waits for the answer; a failure leaves customId in place.
  return Run(m_requests.unlinkCustomId, {id},
             {.announcement = "UnlinkCustomId " + Masked(id),
              .label = "UnlinkCustomId",
              .refusal = "UnlinkCustomId request is already pending.",
              .isSatisfied = [this] { return customId.empty(); },
              .onResult = onResult});
}

Routine PlayFabManager::UnlinkHarbinda() {
  // Only the account link is undone: authContext keeps its value.
  return Run(m_requests.unlinkHarbinda, {},
             {.label = "UnlinkHarbinda",
              .refusal = "UnlinkHarbinda request is already pending.",
              .onResult = [](EmptyResult) { Announce("Unlinked"); }});
}

Routine PlayFabManager::UpdateUserTitleDisplayName(
    std::string newDisplayName, std::function<void(const DisplayNameResult&)> successCallback) {
  // An empty successCallback stays empty when converted to the type of onResult, so it may be left
  // out.
  return Run(m_requests.updateDisplayName, {newDisplayName},
             {.label = "UpdateUserTitleDisplayName",
              .refusal = "Update user title display name is already pending.",
              .onResult = successCallback});
}

// --- data

Routine PlayFabManager::GetTitleData(std::function<void()> onArrived) {
  const auto onResult = [this, onArrived](GetTitleDataResult result) {
    titleData = std::move(result.Data);
    CallIfSet(onArrived);
  };
  // The one kind that may run before Initialize. With data already held the routine ends early, so
  // onArrived, not the routine's end, tells when the new data are in; a failure doesn't call it.
  return Run(m_requests.getTitleData, {},
             {.announcement = "GetTitleData",
              .label = "GetTitleData",
              .refusal = "Get title data request is already pending.",
              .needsInitialize = false,
              .isSatisfied = [this] { return titleData.has_value(); },
              .onResult = onResult});
}

Routine PlayFabManager::GetUserData() {
  const auto onResult = [this](GetUserDataResult result) {
    Announce(fmt::format("Loaded from cloud. {}", result.DataVersion));
    // Data and version are replaced together, so that a later UpdateUserData can name the version
    // these data came with.
    userData = std::move(result.Data);
    dataVersion = result.DataVersion;
  };
  return Run(m_requests.getUserData, {},
             {.announcement = "GetUserData",
              .label = "GetUserData",
              .refusal = "Get user data request is already pending.",
              .isSatisfied = [this] { return userData.has_value(); },
              .onResult = onResult});
}

Routine PlayFabManager::UpdateUserData(TextMap data, std::vector<std::string> keysToRemove,
                                       std::optional<uint32_t> ifDataVersion) {
  // A stored write must change the version. With dataVersion at 7, stored with 8 is a success and
  // moves it to 8, while stored with 7 counts as InvalidReply. An answer that nothing was stored
  // is usable and leaves no error, so the caller has to compare dataVersion to tell. The held
  // userData are not touched.
  return Run(
      m_requests.updateUserData, {std::move(data), std::move(keysToRemove), ifDataVersion},
      {.announcement = "UpdateUserData",
       .label = "UpdateUserData",
       .refusal = "Update user data request is already pending.",
       .isUsable =
           [this](const auto& result) { return !result.WasStored || result.DataVersion != dataVersion; },
       .onResult =
           [this](UpdateUserDataResult result) {
             if (result.WasStored) dataVersion = result.DataVersion;
           }});
}

Routine PlayFabManager::GetServerTime() {
  // Static, so the lambdas below can use it without capturing it.
  static const auto timeIn = [](const CloudScriptResult& result) {
    return result.FunctionResult["serverTime"].ToInt64();
  };
  // 0 stands for no time, so serverTime is cleared before each attempt and an answer that reads as
  // 0 is an error. A failure is logged twice: as ExecuteCloudScript with a fixed attempt of 1, and
  // under the label with the real number.
  return Run(m_requests.getServerTime, {.FunctionName = "getServerTime"},
             {.label = "GetServerTime",
              .refusal = "Get server time request is already pending.",
              .beforeAttempt = [this] { serverTime = 0; },
              .isUsable = [](const CloudScriptResult& result) { return timeIn(result) != 0; },
              .onResult = [this](CloudScriptResult result) { serverTime = timeIn(result); },
              .onError = [this](const BackendError& error) { LogError(error, "ExecuteCloudScript", 1); }});
}

// --- leaderboards

template <class Request>
Routine PlayFabManager::ReadBoard(Kind<Request>& kind, Request request, const char* label,
                                  const char* refusal, LeaderboardCallback callback) {
  // The name is copied here because the request is moved into Run below; the callback gets it to
  // tell which board arrived.
  const auto onResult = [callback, name = request.StatisticName](LeaderboardResult result) {
    CallIfSet(callback, name, result);
  };
  return Run(kind, std::move(request), {.label = label, .refusal = refusal, .onResult = onResult});
}

// One mark serves all statistics: while one board is being read, a call for another is refused as
// well.
Routine PlayFabManager::GetLeaderboard(std::string statisticName, int startPosition, int maxResults,
                                       LeaderboardCallback successCallback) {
  return ReadBoard(m_requests.getLeaderboard, {statisticName, startPosition, maxResults, NAME_AND_AVATAR},
                   "GetLeaderboard", "Get leaderboard request is already pending for statistic ",
                   successCallback);
}

// A kind of its own, so it can be in flight together with GetLeaderboard.
Routine PlayFabManager::GetLeaderboardAroundPlayer(std::string statisticName, int maxResults,
                                                   LeaderboardCallback successCallback) {
  return ReadBoard(
      m_requests.getAroundPlayer, {statisticName, maxResults, NAME_AND_AVATAR}, "GetLeaderboardAroundPlayer",
      "Get leaderboard around player request is already pending for statistic ", successCallback);
}

Routine PlayFabManager::GetFriendLeaderboard(std::string statisticName, int startPosition, int maxResults,
                                             bool includeFacebookFriends, bool includeSteamFriends,
                                             LeaderboardCallback successCallback) {
  // The request is filled by position. Swapping the two numbers or the two flags would still
  // compile, so keep to the order of its fields.
  return ReadBoard(m_requests.getFriends,
                   {statisticName, startPosition, maxResults, includeFacebookFriends, includeSteamFriends},
                   "GetFriendLeaderboard", "Get friend leaderboard request is already pending for statistic ",
                   successCallback);
}

Routine PlayFabManager::GetFriendLeaderboardAroundPlayer(std::string statisticName, int maxResults,
                                                         bool includeFacebookFriends,
                                                         bool includeSteamFriends,
                                                         LeaderboardCallback successCallback) {
  return ReadBoard(m_requests.getFriendsAroundPlayer,
                   {statisticName, maxResults, includeFacebookFriends, includeSteamFriends},
                   "GetFriendLeaderboardAroundPlayer",
                   "Get friend leaderboard around player request is already pending for statistic ",
                   successCallback);
}

Routine PlayFabManager::UpdatePlayerStatistics(std::vector<StatisticUpdate> statistics,
                                               std::function<void(const EmptyResult&)> successCallback) {
  // The whole list travels in one request, so a retry sends all of it again and successCallback is
  // called once for the lot.
  return Run(m_requests.updateStatistics, {std::move(statistics)},
             {.label = "UpdatePlayerStatistics",
              .refusal = "Update player statistics request is already pending.",
              .onResult = successCallback});
}

// --- scripts and events

void PlayFabManager::ExecuteCloudScript(std::string functionName, Value parameters,
                                        std::function<void(const Value& result)> successCallback,
                                        ErrorCallback errorCallback) {
  // Without Run there is no mark and no retry, hence the fixed attempt of 1. The time limit in
  // Send still holds, so a missing answer reaches errorCallback as TimedOut.
  Send(ExecuteCloudScriptRequest{functionName, std::move(parameters)}, [=, this](BackendReply reply) {
    if (const auto* error = std::get_if<BackendError>(&reply)) {
      LogError(*error, "ExecuteCloudScript", 1);
      return CallIfSet(errorCallback, *error);
    }
    // Past the error branch the reply must hold a CloudScriptResult; std::get throws on anything
    // else.
    const Value& result = std::get<CloudScriptResult>(reply).FunctionResult;
    // A null result is passed on as success. A number or a list ends in this warning, and neither
    // callback is called.
    if (!result.IsNull() && !result.Map())
      return Log::Warning("The result of the cloud script " + functionName + " is not an object.");
    CallIfSet(successCallback, result);
  });
}

void PlayFabManager::WritePlayerEvent(std::string eventName, Value body, DateTime timestamp) {
  Announce("WritePlayerEvent");
  if (!IsEnabled() || IsNotInitialized()) return;

  // Anything but a map, null included, is replaced by an empty one, so the lines below always have
  // members to write to.
  if (!body.Map()) body = ValueMap();
  ValueMap& members = *body.Map();
  // These five keys overwrite entries of the same name in the caller's body.
  members["Version"] = Quorvane::SystemInfoHelper::bundleVersion();
  members["DeviceModel"] = Device::Profile().model;
  members["Platform"] = Quorvane::SystemInfoHelper::platform();
  members["Sandbox"] = Device::Profile().SandboxName();
  members["SessionId"] = SessionManager::sessionId();

  Send(WritePlayerEventRequest{std::move(eventName), timestamp, WriteJson(body)}, [this](BackendReply reply) {
    const auto* error = std::get_if<BackendError>(&reply);
    if (!error) return;
    LogError(*error, "WritePlayerEvent", 1);
    // Stays until another failed event replaces it or Reset clears it; an event that succeeds does
    // not remove it.
    m_requests.writePlayerEventError = *error;
  });
}
