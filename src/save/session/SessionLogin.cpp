// How the session logs in, and how a guest's progress becomes that of a publisher account.

#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/log/LogManager.h"
#include "foundation/text/Guid.h"
#include "foundation/text/StringUtil.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/GuestId.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"
#include "services/publisher/HarbindaManager.h"

namespace {

using AuthContext = PlayFabManager::AuthContext;

/// The id of who is signed in with the publisher now; empty for a guest.
std::string PublisherUser() {
  const auto& publisher = HarbindaManager::instance();
  return publisher.isGuest() ? "" : std::to_string(publisher.userId());
}

bool AwaitsMigration(const std::string& guid) {
  return !guid.empty() && !LocalPrefsHelper::GetBool(SessionManager::ANON_GUID_DATA_PROCESSED + guid);
}

bool MeansNoAccount(const PlayFabManager::LastError& error) {
  return error && (error->code == BackendErrorCode::AccountNotFound ||
                   error->code == BackendErrorCode::UserisNotValid);
}

}  // namespace

std::string SessionManager::GetGuid(bool createIfNullOrEmpty) {
  if (createIfNullOrEmpty && GuestId::Read().empty()) SetGuid(Guid::New());
  return GuestId::Read();
}

void SessionManager::SetGuid(const std::string& guid) {
  GuestId::Write(guid);
}

/// What leads to the account that the client is in.
std::string SessionManager::GetLogin() const {
  const auto& client = PlayFabManager::instance();
  return client.authContext == AuthContext::Harbinda ? m_publisherUser : client.customId;
}

// --- logging in

/// Ends only with a login; every failure ends the session instead.
Routine SessionManager::LogIn() {
  m_publisherUser = PublisherUser();
  m_migratingGuid.clear();

  if (m_publisherUser.empty()) {
    do co_await LogInAsGuest(GetGuid(true));
    while (ForgetGuidOfLinkedAccount());
    ReportLostPublisherLogin();
  } else if (AwaitsMigration(GetGuid(false))) {
    co_await MoveGuestToPublisherAccount(GetGuid(false));
  } else {
    co_await LogInAsPublisherUser();
  }

  // A soft restart leaves some managers as they are, with the scores and gifts of the account before.
  const std::string& playFabId = PlayFabManager::instance().playFabId;
  if (!m_playFabId.empty() && m_playFabId != playFabId) RestartSession(true, false);
  m_playFabId = playFabId;
}

Routine SessionManager::LogInAsGuest(std::string guid) {
  auto& client = PlayFabManager::instance();
  co_await Request(client.LoginWithCustomId(std::move(guid), true));
  if (!client.customLoginAttemptSuccessful) co_await HandleLoginError();
}

Routine SessionManager::LogInAsPublisherUser() {
  auto& client = PlayFabManager::instance();
  co_await Request(client.LoginWithHarbinda(m_publisherUser, HarbindaManager::instance().authToken(), true));
  if (!client.harbiLoginAttemptSuccessful) co_await HandleLoginError();
}

Routine SessionManager::HandleLoginError() {
  const auto error = PlayFabManager::instance().loginError();
  if (error && error->code == BackendErrorCode::InvalidHarbindaToken)
    HarbindaManager::instance().ShowRegistrationBox();
  co_await HandlePlayFabError(error);
}

/// A link can succeed without the game ever hearing of it. The anonymous id then still opens that account,
/// for whoever plays on this device next.
bool SessionManager::ForgetGuidOfLinkedAccount() {
  const auto& account = PlayFabManager::instance().accountInfo;
  if (!account || account->HarbindaInfo.HarbindaName.empty()) return false;
  SetGuid("");
  return true;
}

// --- from a guest to a publisher account

Routine SessionManager::MoveGuestToPublisherAccount(std::string guid) {
  co_await LogInAsGuest(guid);
  if (ForgetGuidOfLinkedAccount()) {
    co_await LogInAsPublisherUser();
    co_return;
  }
  // This is the guest's last login: what is still on the device has to come along now.
  std::shared_ptr<UserModel> guestSave;
  if (!co_await AgreeWithBackend(&guestSave)) co_await HandlePlayFabError(std::nullopt);

  // The client holds on to the guest's data if the publisher's account has none.
  auto& client = PlayFabManager::instance();
  co_await Request(client.LoginWithHarbinda(m_publisherUser, HarbindaManager::instance().authToken(), false));
  if (client.harbiLoginAttemptSuccessful)
    m_migratingGuid = guid;
  else if (MeansNoAccount(client.loginError()))
    co_await Request(LinkPublisherAccount());
  else
    co_await HandleLoginError();
}

/// Only once the publisher's account holds the save may the way to the guest's be forgotten.
void SessionManager::FinishMigration() {
  const std::string guid = std::exchange(m_migratingGuid, "");
  LocalPrefsHelper::SetBool(ANON_GUID_DATA_PROCESSED + guid, true, false);
  SetGuid("");  // saves both at once
  PlayFabManager::instance().WritePlayerEvent("player_migrated_anon_account", ValueMap{{"AnonGUID", guid}});
}

/// The request that makes the guest's account that of the publisher's user; to be started on the client.
Routine SessionManager::LinkPublisherAccount() {
  return PlayFabManager::instance().LinkHarbinda(
      m_publisherUser, HarbindaManager::instance().authToken(),
      Bound(*this, [this] { OnLinkHarbindaSuccess(); }),
      Bound(*this, [this](const BackendError& error) { OnLinkHarbindaError(error); }));
}

void SessionManager::OnLinkHarbindaSuccess() {
  auto& client = PlayFabManager::instance();
  if (m_rescueCopy) m_rescueCopy->Follow(m_publisherUser, {});
  client.StartRoutine(client.UnlinkCustomId(client.customId));
  SetGuid("");
  RestartIfPublisherUserChanged();
}

void SessionManager::OnLinkHarbindaError(const BackendError& error) {
  if (error.code == BackendErrorCode::LinkedAccountAlreadyClaimed)
    RestartSession(true, true);
  else
    StartRoutine(HandlePlayFabError(error));
}

// --- when the player signs in or out

void SessionManager::OnHarbindaGameAuthChanged() {
  auto& client = PlayFabManager::instance();
  if (client.authContext == AuthContext::Harbinda)
    return RestartSession(PublisherUser() != m_publisherUser, false);
  // A start-up looks at the end who is signed in; the restart behind an alert logs in anew.
  if (client.authContext == AuthContext::None || !initialized) return;

  if (HarbindaManager::instance().isGuest())
    return Log::Warning("Auth changed but user is still a guest.", this);
  if (client.isLinkHarbindaRequestPending()) return Log::Warning("Link request is pending.", this);
  m_publisherUser = PublisherUser();
  client.StartRoutine(LinkPublisherAccount());
}

/// For changes that came while a login or a link was under way.
void SessionManager::RestartIfPublisherUserChanged() {
  if (PlayFabManager::instance().IsEnabled() && PublisherUser() != m_publisherUser)
    RestartSession(true, false);
}

// --- reports

void SessionManager::ReportSessionStart() const {
  auto& client = PlayFabManager::instance();
  ValueMap body;
  if (!m_publisherUser.empty()) body["hUserId"] = m_publisherUser;
  body["AnonGUID"] = GetGuid(false);
  body["AuthContext"] = client.GetAuthContextName();
  client.WritePlayerEvent("player_started_session", std::move(body));
}

void SessionManager::ReportLostPublisherLogin() const {
  const std::string priorAuthContext = LocalPrefsHelper::GetString(LAST_KNOWN_AUTH_CONTEXT);
  if (priorAuthContext != "Harbinda") return;
  LogManager::instance().SendLog("SessionChangeInAuthContext", Log::StackTrace(), LogType::Error,
                                 {{"authContext", "CustomId"},
                                  {"authId", Quorvane::StringUtil::Obfuscate(GetGuid(false), '*', 4, 0)},
                                  {"priorAuthContext", priorAuthContext},
                                  {"priorAuthId", LocalPrefsHelper::GetString(LAST_KNOWN_AUTH_ID)}});
}

void SessionManager::RememberLogin() const {
  const auto& client = PlayFabManager::instance();
  const std::string id = client.authContext == AuthContext::Harbinda ? m_publisherUser : GetGuid(false);
  LocalPrefsHelper::SetString(LAST_KNOWN_AUTH_CONTEXT, client.GetAuthContextName(), false);
  if (!id.empty()) LocalPrefsHelper::SetString(LAST_KNOWN_AUTH_ID, id, false);
  LocalPrefsHelper::Save();
}
