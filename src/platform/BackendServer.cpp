/*
 * Answers one backend request at a time from a BackendStore. Serve opens a transaction and lets a
 * Visit pick the Answer overload for the request's type; that reads and changes the store on
 * behalf of m_player, and only then is the transaction committed. A login sets m_player itself,
 * while any other request needs a player whose account exists. Refusals travel as thrown
 * BackendErrors, so the Answers can check as they go: Serve turns the error into the reply, and
 * the uncommitted changes are dropped.
 */
#include "platform/BackendServer.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "platform/BackendStore.h"
#include "platform/TicketVerifier.h"

namespace BackendServer {

namespace {

using enum BackendErrorCode;
using Rows = std::vector<LeaderboardRow>;

/// A refusal is thrown, and takes the transaction with it.
void Require(bool condition, BackendErrorCode code, const char* complaint) {
  if (!condition) throw BackendError(code, complaint);
}

/// For each weekday the number of the board that a period starting on it uses: the weeks since 1970.
/// It moves on a day ahead, because a game forms the name from title data that it read before the period
/// began, and the studio's day may begin before the UTC one. So it holds for periods of up to five days.
std::string WeeklyBoardNumbers(DateTime now) {
  const DateTime tomorrow = now.AddDays(1);
  ValueMap numbers;
  // Seven days in a row meet each weekday once, so no entry overwrites another. If today is day 10
  // since the epoch, the starts run from day 11 back to day 5: days 11 to 7 give board 1, days 6
  // and 5 give board 0.
  for (int back = 0; back < 7; ++back) {
    const DateTime start = tomorrow.AddDays(-back);
    numbers[start.ToString("dddd")] = int((start - DateTime::FromUnixTime(0)).TotalDays()) / 7;
  }
  return WriteJson(Value(std::move(numbers)));
}

LeaderboardResult Page(const Rows& rows, int start, int count, ProfileViewConstraints profile = {}) {
  // Has to come before the loop, where start becomes unsigned: -1 would turn into a huge index and
  // give an empty page instead of a refusal. A start beyond the last row is allowed, and does give
  // an empty page.
  Require(start >= 0 && count > 0, InvalidRequest, "There is no such page.");
  LeaderboardResult page;
  for (size_t i = start; i < rows.size() && std::ssize(page.Leaderboard) < std::min(count, MOST_ROWS); ++i) {
    LeaderboardRow& row = page.Leaderboard.emplace_back(rows[i]);
    // Nobody has a picture here, so the avatar's address stays empty.
    if (profile.ShowDisplayName || profile.ShowAvatarUrl)
      row.Profile = PlayerProfile{.DisplayName = profile.ShowDisplayName ? row.DisplayName : ""};
  }
  return page;
}

/// One request's view of the store.
class Visit {
 public:
  // The player is empty when nobody is logged in. The store and the verifier are only referred to,
  // and must outlive the visit.
  Visit(std::string player, BackendStore& store, TicketVerifier& publisher)
      : m_player(std::move(player)), m_store(store), m_publisher(publisher) {}

  template <class Request>
  BackendReply operator()(const Request& request) {
    // The two logins are told by their Result. They are let through without a player, since they
    // are what finds one.
    if constexpr (!std::is_same_v<typename Request::Result, LoginResult>) {
      Require(!m_player.empty(), NotLoggedIn, "Log in first.");
      Require(m_store.Account(m_player).has_value(), InvalidTicket, "The account is gone.");
    }
    // Naming the type holds each Answer to the Result that its request promises.
    typename Request::Result result = Answer(request);
    return result;
  }

 private:
  // --- accounts. Links and unlinks may be sent again after a lost answer: the second time they succeed too.

  LoginResult Answer(const LoginWithCustomIdRequest& request) {
    // A statement of its own, because LogIn sets m_player, which the id and the payload in the
    // next line are read from.
    const bool created = LogIn(Guest(request.CustomId), request.CreateAccount);
    return {m_player, created, Payload(request.InfoRequestParameters)};
  }

  LoginResult Answer(const LoginWithHarbindaRequest& request) {
    // The ticket is checked first, so a bad one neither finds an account nor creates one.
    const std::string name = VerifiedName(request.HarbindaId, request.AuthTicket);
    const bool created = LogIn(Credential::Publisher(request.HarbindaId), request.CreateAccount);
    m_store.SetPublisherName(m_player, name);
    return {m_player, created, Payload(request.InfoRequestParameters)};
  }

  EmptyResult Answer(const LinkCustomIdRequest& request) {
    const Credential credential = Guest(request.CustomId);
    // If the id is the player's own already there is nothing left to do, which is how a repeated
    // request succeeds.
    if (IsUnclaimed(credential)) m_store.Link(m_player, credential);
    return {};
  }

  EmptyResult Answer(const LinkHarbindaRequest& request) {
    const std::string name = VerifiedName(request.HarbindaId, request.AuthTicket);
    const Credential credential = Credential::Publisher(request.HarbindaId);
    if (IsUnclaimed(credential)) {
      // Asked only for a new link. Otherwise a repeated request would be refused because of the
      // very link that it made the first time.
      Require(!m_store.HasPublisher(m_player), InvalidRequest,
              "Another publisher account is linked already.");
      m_store.Link(m_player, credential);
    }
    // Also done when the link was there before, so that a changed name is taken over.
    m_store.SetPublisherName(m_player, name);
    return {};
  }

  EmptyResult Answer(const UnlinkCustomIdRequest& request) {
    m_store.Unlink(m_player, Guest(request.CustomId));
    return {};
  }

  EmptyResult Answer(const UnlinkHarbindaRequest&) {
    m_store.UnlinkPublisher(m_player);
    return {};
  }

  DisplayNameResult Answer(const UpdateUserTitleDisplayNameRequest& request) {
    // The size is in bytes, so letters that take several of them reach the limit sooner.
    Require(!request.DisplayName.empty() && request.DisplayName.size() <= LONGEST_DISPLAY_NAME,
            InvalidRequest, "The display name is empty or too long.");
    m_store.SetDisplayName(m_player, request.DisplayName);
    return {request.DisplayName};
  }

  // Login, link and unlink all get their credential here, so none of them accepts an empty id,
  // which would be the same for everybody who sent it.
  static Credential Guest(const std::string& customId) {
    Require(!customId.empty(), InvalidRequest, "The custom id is empty.");
    return Credential::Guest(customId);
  }

  std::string VerifiedName(const std::string& userId, const std::string& ticket) {
    const auto name = m_publisher.VerifyTicket(userId, ticket);
    Require(name.has_value(), InvalidHarbindaToken, "The publisher does not know this ticket.");
    return *name;
  }

  /// Whether the account had to be created.
  bool LogIn(const Credential& credential, bool createAccount) {
    const auto known = m_store.FindPlayer(credential);
    Require(known || createAccount, AccountNotFound, "There is no such account.");
    // From here on the visit acts for this player, whoever was logged in when the request was
    // sent.
    m_player = known ? *known : m_store.AddPlayer(credential);
    return !known;
  }

  /// False when it is the player's own already.
  bool IsUnclaimed(const Credential& credential) {
    // There are three outcomes: true when nobody owns it, false when the player does, and a
    // refusal when somebody else does.
    const auto owner = m_store.FindPlayer(credential);
    Require(!owner || owner == m_player, LinkedAccountAlreadyClaimed, "It belongs to another account.");
    return !owner;
  }

  // Needs m_player, so LogIn comes first; that is also why the account's value is there. The data
  // version is filled in even when no data are wanted, and the parts not asked for stay empty.
  LoginPayload Payload(LoginExtras wanted) {
    LoginPayload payload{.UserDataVersion = m_store.DataVersion(m_player)};
    if (wanted.GetUserAccountInfo) payload.AccountInfo = m_store.Account(m_player).value();
    if (wanted.GetTitleData) payload.TitleData = TitleData();
    if (wanted.GetUserData) payload.UserData = m_store.UserData(m_player);
    if (wanted.GetUserReadOnlyData) payload.UserReadOnlyData = m_store.ReadOnlyData(m_player);
    return payload;
  }

  // --- data

  GetTitleDataResult Answer(const GetTitleDataRequest&) { return {TitleData()}; }

  GetUserDataResult Answer(const GetUserDataRequest&) {
    return {m_store.UserData(m_player), m_store.DataVersion(m_player)};
  }

  UpdateUserDataResult Answer(const UpdateUserDataRequest& request) {
    const uint32_t version = m_store.DataVersion(m_player);
    // A request that names no version is compared with the current one itself, and so always
    // passes. At version 7, one that expects 6 gets 7 back with WasStored false: an ordinary
    // reply, not an error.
    if (request.IfDataVersion.value_or(version) != version)
      return {.DataVersion = version, .WasStored = false};
    return {m_store.UpdateUserData(m_player, request.Data, request.KeysToRemove)};
  }

  TextMap TitleData() {
    // A copy: the store keeps the marker, and the numbers are worked out anew at each reading, so
    // they follow the clock.
    TextMap data = m_store.TitleData();
    for (auto& [key, value] : data)
      if (value == BackendStore::WEEKLY_BOARD_NUMBERS) value = WeeklyBoardNumbers(Clock::UtcNow());
    return data;
  }

  // --- leaderboards

  LeaderboardResult Answer(const GetLeaderboardRequest& request) {
    return Page(Everybody(request.StatisticName), request.StartPosition, request.MaxResultsCount,
                request.ProfileConstraints);
  }

  LeaderboardResult Answer(const GetLeaderboardAroundPlayerRequest& request) {
    return PageAroundPlayer(Everybody(request.StatisticName), request.MaxResultsCount,
                            request.ProfileConstraints);
  }

  LeaderboardResult Answer(const GetFriendLeaderboardRequest& request) {
    return Page(Friends(request.StatisticName), request.StartPosition, request.MaxResultsCount);
  }

  LeaderboardResult Answer(const GetFriendLeaderboardAroundPlayerRequest& request) {
    return PageAroundPlayer(Friends(request.StatisticName), request.MaxResultsCount);
  }

  EmptyResult Answer(const UpdatePlayerStatisticsRequest& request) {
    // If one of the names is empty, the values kept before it are dropped with the transaction.
    for (const auto& [board, value] : request.Statistics) m_store.KeepHighest(Named(board), m_player, value);
    return {};
  }

  static const std::string& Named(const std::string& board) {
    Require(!board.empty(), InvalidRequest, "The statistic has no name.");
    return board;
  }

  Rows Everybody(const std::string& board) { return m_store.Board(Named(board)); }

  /// No social network is connected, so the player is alone among friends.
  Rows Friends(const std::string& board) {
    Rows rows = Everybody(board);
    // At most the player's own row is left. Its position among everybody no longer fits, so it
    // becomes the first; a player who has posted nothing gets an empty list.
    std::erase_if(rows, [&](const LeaderboardRow& row) { return row.PlayFabId != m_player; });
    if (!rows.empty()) rows.front().Position = 0;
    return rows;
  }

  /// The player in the middle, as far as the ends of the board allow.
  LeaderboardResult PageAroundPlayer(Rows rows, int count, ProfileViewConstraints profile = {}) {
    const auto isOwn = [&](const LeaderboardRow& row) { return row.PlayFabId == m_player; };
    // Equals the number of rows when the player is not on the board. Then a row with the value 0
    // is added at the end, so that there is always one to centre on.
    const int position = int(std::find_if(rows.begin(), rows.end(), isOwn) - rows.begin());
    if (position == std::ssize(rows))
      rows.push_back({m_player, m_store.Account(m_player)->TitleInfo.DisplayName, 0, position});

    // Never more than there are rows, which keeps the upper bound of the next clamp from falling
    // below 0. A count of 0 or less becomes 0, and Page refuses that.
    count = std::clamp(count, 0, std::min(int(rows.size()), MOST_ROWS));
    // With 10 rows and a count of 4, a player at position 5 gets rows 3 to 6, one at position 1
    // gets 0 to 3, and one at position 9 gets 6 to 9.
    return Page(rows, std::clamp(position - count / 2, 0, int(rows.size()) - count), count, profile);
  }

  // --- scripts and events

  CloudScriptResult Answer(const ExecuteCloudScriptRequest& request) {
    const std::string& script = request.FunctionName;
    if (script == "getServerTime") return {ValueMap{{"serverTime", Clock::UnixTime()}}};
    if (script == "getWebProducts") return RunShopScript(request, &Visit::WebProducts);
    if (script == "getUnusedWebProducts") return RunShopScript(request, &Visit::UnusedWebProducts);
    if (script == "provisionRewards") return RunShopScript(request, &Visit::ProvisionRewards);
    throw BackendError(InvalidRequest, "There is no script " + script + ".");
  }

  // When the parameters carry an hbid, its ticket has to pass before the script runs. The name
  // that comes back is not used; the check matters for its refusal.
  CloudScriptResult RunShopScript(const ExecuteCloudScriptRequest& request, ValueMap (Visit::*script)()) {
    const Value& parameters = request.FunctionParameter;
    if (!parameters["hbid"].IsNull()) VerifiedName(parameters["hbid"].ToText(), parameters["token"].ToText());
    return {(this->*script)()};
  }

  /// The title data "WebProducts" may list some, as JSON.
  ValueMap WebProducts() {
    // Without such an entry the text is empty, and so is the list.
    const std::string products = m_store.TitleData()["WebProducts"];
    return {{"items", products.empty() ? ValueList() : ReadJsonValue(products)}};
  }

  // They are paid on the publisher's web page, of which there is none here: nobody has bought one.
  ValueMap UnusedWebProducts() { return {{"items", ValueList()}}; }
  // Run through RunShopScript like the others, so a bad ticket is refused before this is.
  ValueMap ProvisionRewards() { throw BackendError(InvalidRequest, "There is no purchase to provision."); }

  EmptyResult Answer(const WritePlayerEventRequest& request) {
    Require(!request.EventName.empty(), InvalidRequest, "The event has no name.");
    // The size is checked before the body is parsed. A body that fails to parse ends in Serve as
    // an InvalidRequest, and no event is added.
    Require(request.Body.size() <= LARGEST_EVENT, InvalidRequest, "The event is too large.");
    const DateTime time = request.Timestamp == DateTime() ? Clock::UtcNow() : request.Timestamp;
    m_store.AddEvent({m_player, request.EventName, time, ReadJsonValue(request.Body)});
    return {};
  }

  std::string m_player;
  BackendStore& m_store;
  TicketVerifier& m_publisher;
};

}  // namespace

BackendReply Serve(const BackendRequest& request, const std::string& player, BackendStore& store,
                   TicketVerifier& publisher) {
  try {
    // Opened inside the try block, so a throw ends the transaction, uncommitted, before the
    // handlers below build the reply.
    auto transaction = store.Begin();
    BackendReply reply = std::visit(Visit(player, store, publisher), request);
    // Comes before the return, so a success is reported only once the changes are committed; a
    // BackendError thrown here would become the reply instead.
    transaction.Commit();
    return reply;
  } catch (const BackendError& refusal) {
    return refusal;
  } catch (const JsonError& error) {
    return BackendError(InvalidRequest, error.what());
  }
}

}  // namespace BackendServer
