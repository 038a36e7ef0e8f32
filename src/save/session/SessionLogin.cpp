#include "save/session/SessionLogin.h"

#include "engine/core/ContentHash.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/log/LogManager.h"
#include "foundation/text/StringUtil.h"
#include "rewards/inbox/InboxManager.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/AccountData.h"
#include "save/session/AdminInboxMerge.h"
#include "save/session/SessionManager.h"
#include "save/session/UnreadableSave.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "services/publisher/HarbindaManager.h"
#include "shop/core/IAPManager.h"
#include "ui/root/ViewManager.h"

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

/// A guest's id is a login all by itself: events, which many can read, have only its digest.
std::string DigestOf(const std::string& guid) {
  return guid.empty() ? "" : ContentHash::Of(guid).ToString();
}

/// The guest whom the client has just logged in. Their save is ready to go to another account.
AccountData::Guest DescribeGuest(std::shared_ptr<UserModel> save) {
  const auto& client = PlayFabManager::instance();
  const UserData data = AccountData::TextsOf(client.userData);
  // Fields of the older layout would count for nothing beside any save that the account has.
  if (AccountData::SaveIn(data).empty() && AccountData::HasOlderLayout(data)) save = UserModel::UnPack(data);
  if (save) {
    save->flags[SessionLogin::FORMER_GUEST + client.playFabId] = true;
    AccountData::SetBroughtBy(client.playFabId, *save);
  }
  return {.id = client.customId, .account = client.playFabId, .data = data, .save = save};
}

/// What a guest adds to the data of an account whose game gives way.
UserData Contribute(const AccountData::Guest& guest, const UserData& accountData) {
  UserData data = guest.data;
  if (guest.save) data[SessionManager::USER_KEY] = UserModel::Serialize(*guest.save);
  for (const auto& [key, text] : accountData) {
    if (key == InboxManager::ADMIN_INBOX_KEY)
      data[key] = AddGifts(text, data[key]);
    else if (key != SessionManager::USER_KEY && !text.empty())
      data.erase(key);
  }
  return data;
}

/// In the game that goes on instead of theirs: what they have paid for may still be on its way.
void RememberFormerGuests(const UserModel& former, UserModel& user) {
  for (const auto& [name, isSet] : former.flags)
    if (name.starts_with(SessionLogin::FORMER_GUEST)) user.flags[name] = isSet;
  // The backend may have lost the account that has paid.
  if (former.tags.contains(IAPManager::BUYER_TAG))
    user.flags[SessionLogin::FORMER_GUEST + former.tags.at(IAPManager::BUYER_TAG)] = true;
}

/// The save of the account that the client is in, unless it could be read as `user`: a later version may.
void KeepIfUnreadable(const std::shared_ptr<UserModel>& user) {
  const std::string save = AccountData::SaveIn(AccountData::TextsOf(PlayFabManager::instance().userData));
  if (!user && !save.empty()) UnreadableSave::KeepOnDevice(save);
}

bool MeansNoAccount(const PlayFabManager::LastError& error) {
  return error && (error->code == BackendErrorCode::AccountNotFound ||
                   error->code == BackendErrorCode::UserisNotValid);
}

}  // namespace

std::string SessionLogin::GetCredential() const {
  const auto& client = PlayFabManager::instance();
  return client.authContext == AuthContext::Harbinda ? m_publisherUser : client.customId;
}

// --- logging in

SessionPart SessionLogin::LogIn() {
  m_publisherUser = PublisherUser();
  m_guest.reset();

  if (m_publisherUser.empty()) {
    do co_await m_session.Complete(LogInAsGuest(SessionManager::GetGuid(true)));
    while (ForgetGuidOfLinkedAccount());
    ReportLostPublisherLogin();
  } else if (AwaitsMigration(SessionManager::GetGuid(false))) {
    co_await m_session.Complete(MoveGuestToPublisherAccount(SessionManager::GetGuid(false)));
  } else {
    co_await m_session.Complete(LogInAsPublisherUser());
  }

  // A soft restart leaves some managers as they are, with the scores and gifts of the account before.
  const std::string& playFabId = PlayFabManager::instance().playFabId;
  if (!m_playFabId.empty() && m_playFabId != playFabId) m_session.RestartSession(true, false);
  m_playFabId = playFabId;
}

SessionPart SessionLogin::LogInAsGuest(std::string guid) {
  auto& client = PlayFabManager::instance();
  co_await m_session.Request(client.LoginWithCustomId(std::move(guid), true));
  if (!client.customLoginAttemptSuccessful) co_await HandleLoginError();
}

SessionPart SessionLogin::LogInAsPublisherUser() {
  auto& client = PlayFabManager::instance();
  co_await m_session.Request(
      client.LoginWithHarbinda(m_publisherUser, HarbindaManager::instance().authToken(), true));
  if (!client.harbiLoginAttemptSuccessful) co_await HandleLoginError();
}

Routine SessionLogin::HandleLoginError() {
  const auto error = PlayFabManager::instance().loginError();
  if (error && error->code == BackendErrorCode::InvalidHarbindaToken)
    HarbindaManager::instance().ShowRegistrationBox();
  co_await m_session.HandlePlayFabError(error);
}

/// A link can succeed without the game ever hearing of it. The anonymous id then still opens that account,
/// for whoever plays on this device next.
bool SessionLogin::ForgetGuidOfLinkedAccount() {
  const auto& account = PlayFabManager::instance().accountInfo;
  if (!account || account->HarbindaInfo.HarbindaName.empty()) return false;
  SessionManager::SetGuid("");
  return true;
}

// --- from a guest to a publisher account

SessionPart SessionLogin::MoveGuestToPublisherAccount(std::string guid) {
  co_await m_session.Complete(LogInAsGuest(guid));
  if (ForgetGuidOfLinkedAccount()) {
    co_await m_session.Complete(LogInAsPublisherUser());
    co_return;
  }
  // This is the guest's last login: what is still on the device has to come along now.
  std::shared_ptr<UserModel> save;
  co_await m_session.Complete(m_session.AgreeWithBackend(&save));
  KeepIfUnreadable(save);
  const AccountData::Guest guest = DescribeGuest(save);

  auto& client = PlayFabManager::instance();
  co_await m_session.Request(
      client.LoginWithHarbinda(m_publisherUser, HarbindaManager::instance().authToken(), false));
  if (client.harbiLoginAttemptSuccessful) {
    m_guest = guest;
    co_await m_session.Complete(HandOverGuestData());
  } else if (!MeansNoAccount(client.loginError())) {
    co_await HandleLoginError();
  } else if (AccountData::GivesWayTo(RescueCopy::DataOf(m_publisherUser), guest)) {
    co_await m_session.Request(LinkPublisherAccount());
  } else {
    // The backend has lost their account. A new one takes over what this device has of it, and the guest's
    // stays the guest's, who finds it after signing out.
    LocalPrefsHelper::SetBool(SessionManager::ANON_GUID_DATA_PROCESSED + guid, true, true);
    co_await m_session.Complete(LogInAsPublisherUser());
  }
}

/// If the game in the publisher's account gives way, the guest's becomes its own.
SessionPart SessionLogin::HandOverGuestData() {
  auto& client = PlayFabManager::instance();
  while (true) {
    co_await m_session.Complete(m_session.RefetchUserData());
    // The account may have a game that only this device still knows of.
    std::shared_ptr<UserModel> save;
    co_await m_session.Complete(m_session.AgreeWithBackend(&save));
    const UserData accountData = AccountData::TextsOf(client.userData);
    if (!AccountData::GivesWayTo(accountData, *m_guest)) co_return;
    KeepIfUnreadable(save);
    if (m_guest->save && save) RememberFormerGuests(*save, *m_guest->save);

    const UserData data = Contribute(*m_guest, accountData);
    const uint32_t versionRead = client.dataVersion;
    co_await m_session.Request(client.UpdateUserData(data, {}, versionRead));
    if (client.updateUserDataError()) {
      co_await m_session.HandlePlayFabError(client.updateUserDataError());
    } else if (client.dataVersion != versionRead) {  // else something has come in between
      for (const auto& [key, text] : data) (*client.userData)[key].Value = text;
      if (m_guest->save) ForgetGuest();  // else the game that is begun in its place remembers them
      co_return;
    }
  }
}

Routine SessionLogin::LeaveGuestBehind() {
  if (!m_guest) co_return;
  auto& users = UserManager::instance();
  users.SetFlag(FORMER_GUEST + m_guest->account, true);
  if (m_guest->save && users.HasUser()) RememberFormerGuests(*m_guest->save, *users.GetUser());
  co_await m_session.SaveUserImmediatelyInternal([this] { ForgetGuest(); }, /*forceSave=*/true);
}

/// Only once the publisher's account holds the save may the way to the guest's be forgotten.
void SessionLogin::ForgetGuest() {
  const std::string guid = std::exchange(m_guest, std::nullopt)->id;
  LocalPrefsHelper::SetBool(SessionManager::ANON_GUID_DATA_PROCESSED + guid, true, false);
  SessionManager::SetGuid("");  // saves both at once
  PlayFabManager::instance().WritePlayerEvent("player_migrated_anon_account",
                                              ValueMap{{"AnonGUID", DigestOf(guid)}});
}

/// The request that makes the guest's account that of the publisher's user; to be started on the client.
Routine SessionLogin::LinkPublisherAccount() {
  return PlayFabManager::instance().LinkHarbinda(
      m_publisherUser, HarbindaManager::instance().authToken(),
      Bound(m_session, [this] { OnLinkHarbindaSuccess(); }),
      Bound(m_session, [this](const BackendError& error) { OnLinkHarbindaError(error); }));
}

void SessionLogin::OnLinkHarbindaSuccess() {
  auto& client = PlayFabManager::instance();
  if (m_session.m_rescueCopy) m_session.m_rescueCopy->Follow(m_publisherUser, {});
  client.StartRoutine(client.UnlinkCustomId(client.customId));
  SessionManager::SetGuid("");
  if (PublisherUser() != m_publisherUser) return RestartIfPublisherUserChanged();

  if (client.accountInfo)
    client.accountInfo->HarbindaInfo.HarbindaName = HarbindaManager::instance().username();
  if (!m_session.initialized) return;  // a start-up sees to the rest itself
  m_session.UpdateDisplayName();
  m_session.StartRoutine(GrantLoginRewards());
}

void SessionLogin::OnLinkHarbindaError(const BackendError& error) {
  if (error.code == BackendErrorCode::LinkedAccountAlreadyClaimed)
    m_session.StartRoutine(LogInAnew(true, true));
  else
    m_session.StartRoutine(LinkAgain(error));
}

Routine SessionLogin::LinkAgain(BackendError error) {
  co_await m_session.HandlePlayFabError(error);
  auto& client = PlayFabManager::instance();
  // The player may have signed in once more meanwhile.
  if (!client.isLinkHarbindaRequestPending()) client.StartRoutine(LinkPublisherAccount());
}

/// They come with a message. Whoever closes the game before has them at the next start.
Routine SessionLogin::GrantLoginRewards() {
  co_await Until(ViewManager::MayInterrupt);
  HarbindaManager::instance().TryGrantLoginRewards();
}

/// The player may have begun a run since they signed in, and the publisher renews tickets by itself.
Routine SessionLogin::LogInAnew(bool forceHardRestart, bool forceDLCUpdate) {
  co_await Until(ViewManager::MayInterrupt);
  m_session.RestartSession(forceHardRestart, forceDLCUpdate);
}

// --- when the player signs in or out

void SessionLogin::OnHarbindaGameAuthChanged() {
  auto& client = PlayFabManager::instance();
  if (client.authContext == AuthContext::Harbinda) {
    m_session.StartRoutine(LogInAnew(PublisherUser() != m_publisherUser, false));
    return;
  }
  // A start-up looks at the end who is signed in; the restart behind an alert logs in anew.
  if (client.authContext == AuthContext::None || !m_session.initialized) return;

  if (HarbindaManager::instance().isGuest())
    return Log::Warning("Auth changed but user is still a guest.", &m_session);
  if (client.isLinkHarbindaRequestPending()) return Log::Warning("Link request is pending.", &m_session);
  // Whoever has a game here must not lose it to the guest's: a login asks whose goes on.
  if (AccountData::HoldsProgress(RescueCopy::DataOf(PublisherUser()))) {
    m_session.StartRoutine(LogInAnew(true, true));
    return;
  }
  // Even a guest who has stayed behind before comes along. Should the link break off, a login goes on.
  LocalPrefsHelper::SetBool(SessionManager::ANON_GUID_DATA_PROCESSED + SessionManager::GetGuid(false), false,
                            /*saveImmediately=*/true);
  m_publisherUser = PublisherUser();
  client.StartRoutine(LinkPublisherAccount());
}

void SessionLogin::RestartIfPublisherUserChanged() {
  if (PlayFabManager::instance().IsEnabled() && PublisherUser() != m_publisherUser)
    m_session.StartRoutine(LogInAnew(true, false));
}

// --- reports

void SessionLogin::ReportSessionStart() const {
  auto& client = PlayFabManager::instance();
  ValueMap body;
  if (!m_publisherUser.empty()) body["hUserId"] = m_publisherUser;
  body["AnonGUID"] = DigestOf(SessionManager::GetGuid(false));
  body["AuthContext"] = client.GetAuthContextName();
  client.WritePlayerEvent("player_started_session", std::move(body));
}

void SessionLogin::ReportLostPublisherLogin() const {
  const std::string priorAuthContext = LocalPrefsHelper::GetString(SessionManager::LAST_KNOWN_AUTH_CONTEXT);
  if (priorAuthContext != "Harbinda") return;
  LogManager::instance().SendLog(
      "SessionChangeInAuthContext", Log::StackTrace(), LogType::Error,
      {{"authContext", "CustomId"},
       {"authId", Quorvane::StringUtil::Obfuscate(SessionManager::GetGuid(false), '*', 4, 0)},
       {"priorAuthContext", priorAuthContext},
       {"priorAuthId", LocalPrefsHelper::GetString(SessionManager::LAST_KNOWN_AUTH_ID)}});
}

void SessionLogin::Remember() const {
  const auto& client = PlayFabManager::instance();
  const std::string id =
      client.authContext == AuthContext::Harbinda ? m_publisherUser : SessionManager::GetGuid(false);
  LocalPrefsHelper::SetString(SessionManager::LAST_KNOWN_AUTH_CONTEXT, client.GetAuthContextName(), false);
  if (!id.empty()) LocalPrefsHelper::SetString(SessionManager::LAST_KNOWN_AUTH_ID, id, false);
  LocalPrefsHelper::Save();
}
