// How the session finds the player save: on the backend, in a rescue copy, on the device, or new.

#include "content/texts/LocalizationManager.h"
#include "crossword/level/ProgressionModel.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/EnumUtil.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/AccountData.h"
#include "save/session/SessionManager.h"
#include "save/session/UnreadableSave.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "services/notifications/NotificationManager.h"
#include "ui/dialogs/DialogHelper.h"

namespace {

void ReportLoaded(const UserModel* user) {
  ValueMap body;
  if (user) body["resources"] = JsonUtil::ToValue(user->resources);
  PlayFabManager::instance().WritePlayerEvent("player_loaded_user_data", std::move(body));
}

}  // namespace

Routine SessionManager::LoadUser(bool sendRequest) {
  if (m_state != State::LoggingIn && m_state != State::Open) {
    Log::Warning("SessionManager has not been initialized yet.", this);
    co_return;
  }

  auto& client = PlayFabManager::instance();
  if (client.IsEnabled() && sendRequest) co_await Complete(FetchUserData());

  std::shared_ptr<UserModel> user;
  co_await Complete(client.IsEnabled() ? LoadBackendSave(&user) : LoadLocalSave(&user));
  if (!user) user = MakeFirstSave();
  if (m_state == State::LoggingIn) ShowLoadingText("LoadData_" + EnumUtil::GetName(loadContext));

  auto& users = UserManager::instance();
  users.SetUser(user);
  if (client.userReadOnlyData)
    users.SetUserReadOnly(UserReadOnlyModel::UnPack(AccountData::TextsOf(client.userReadOnlyData)));
  ReportLoaded(user.get());

  LocalizationManager::OnLocalizationUpdated.Remove(*this);
  if (loadContext == LoadContext::NewUser)
    co_await SaveUserImmediatelyInternal({}, true);
  else
    LocalizationManager::OnLocalizationUpdated.Add(*this, &SessionManager::OnLocalizationUpdated);
  co_await NextFrame();
}

SessionPart SessionManager::FetchUserData() {
  co_await WaitForSaveComplete();
  DropSave();
  co_await Complete(RefetchUserData());
}

SessionPart SessionManager::RefetchUserData() {
  auto& client = PlayFabManager::instance();
  client.userData.reset();  // else the request would end at once, on the data of the login
  while (true) {
    co_await Request(client.GetUserData());
    if (client.userData) break;
    co_await HandlePlayFabError(client.getUserDataError());
  }
}

SessionPart SessionManager::LoadLocalSave(std::shared_ptr<UserModel>* user) {
  const std::string text = GetLocalStorageUser();
  *user = UserModel::Deserialize(text);
  if (*user) loadContext = LoadContext::LocalStorage;
  if (*user || text.empty()) co_return;

  co_await Complete(TellOfUnreadableSave());
  UnreadableSave::KeepOnDevice(text);
}

SessionPart SessionManager::LoadBackendSave(std::shared_ptr<UserModel>* user) {
  co_await Complete(AgreeWithBackend(user));
  if (*user) co_return;

  const UserData data = AccountData::TextsOf(PlayFabManager::instance().userData);
  const std::string unreadable = AccountData::SaveIn(data);
  if (!unreadable.empty()) {
    co_await Complete(TellOfUnreadableSave());
    UnreadableSave::KeepOnDevice(unreadable);
    // It goes to a key of its own with the write that replaces it.
    m_rescueCopy->Attach(UnreadableSave::KeyIn(data, unreadable), unreadable);
    *user = m_login.GetGuestSave();
  }
  if (!*user && AccountData::HasOlderLayout(data)) *user = UserModel::UnPack(data);
  if (*user) loadContext = LoadContext::PlayFab;
}

/// Opens the account's rescue copy, and gives the later of that and what the login has brought. The backend
/// has it by then. None when neither can be read.
SessionPart SessionManager::AgreeWithBackend(std::shared_ptr<UserModel>* user) {
  const RescueCopy::Stored stored = ReadStored();
  *user = stored.user;
  loadContext = *user ? LoadContext::PlayFab : LoadContext::None;
  const std::string unreadable = stored.IsUnreadable() ? stored.data.at(USER_KEY) : "";

  m_rescueCopy.emplace(PlayFabManager::instance().playFabId);
  m_rescueCopy->Follow(m_login.GetCredential(), stored);
  auto rescued = m_rescueCopy->Recover(stored);
  if (!rescued) co_return;

  if (!unreadable.empty()) {
    co_await Complete(TellOfUnreadableSave());  // another device may have played on in a later version
    UnreadableSave::KeepOnDevice(unreadable);
    (*rescued)[UnreadableSave::KeyIn(stored.data, unreadable)] = unreadable;
  }
  co_await Complete(DeliverRescueCopy(*rescued));
  if (loadContext == LoadContext::PlayFabFromLocalStorage)
    *user = UserModel::Deserialize(rescued->at(USER_KEY));
  else
    co_await Complete(AgreeWithBackend(user));  // once more, without the copy
}

/// Writes what the backend lacks.
SessionPart SessionManager::DeliverRescueCopy(UserData data) {
  auto& client = PlayFabManager::instance();
  co_await Complete(SendUserData(data));
  const auto& error = client.updateUserDataError();
  if (error && error->code == BackendErrorCode::InvalidRequest) {
    m_rescueCopy->SetAside();  // it would be refused at every start, and lock the player out
    co_return;
  }
  if (error) co_await HandlePlayFabError(error);

  m_rescueCopy->Confirm(data, client.dataVersion);
  loadContext = LoadContext::PlayFabFromLocalStorage;
}

RescueCopy::Stored SessionManager::ReadStored() const {
  const auto& client = PlayFabManager::instance();
  return {AccountData::TextsOf(client.userData), client.dataVersion};
}

/// A player who closes the game now finds everything as it was, for a later version to read.
SessionPart SessionManager::TellOfUnreadableSave() {
  const auto isAccepted = std::make_shared<bool>(false);
  DialogHelper::DisplayAlertDialog("SaveUnreadable", TextMap(), [isAccepted] { *isAccepted = true; });
  co_await Until([isAccepted] { return *isAccepted; });
}

std::shared_ptr<UserModel> SessionManager::MakeFirstSave() {
  auto user = GetDefaultUser();
  if (!user) return nullptr;
  loadContext = LoadContext::NewUser;
  auto& client = PlayFabManager::instance();
  if (!client.newlyCreated) client.WritePlayerEvent("player_loaded_new_user_data");
  return user;
}

std::shared_ptr<UserModel> SessionManager::GetDefaultUser() const {
  if (!GetConfig() || !config->defaultUser) return nullptr;
  auto user = config->defaultUser->Clone();
  const int64_t now = TimeManager::instance().GetServerTime(false);
  user->timers = {{"CreatedAt", now}};
  user->counters = {{"CreatedAt", int(std::min<int64_t>(now, INT32_MAX))}};
  if (user->progression) user->progression->revealStage = true;
  return user;
}

std::string SessionManager::GetLocalStorageUser() {
  return LocalPrefsHelper::GetString(USER_KEY);
}

void SessionManager::SetLocalStorageUser(const std::string& serializedUser) {
  if (!Quorvane::PlatformUtil::isEditor()) Log::Info("Saved to LocalStorage.");
  LocalPrefsHelper::SetString(USER_KEY, serializedUser, true);
}

/// The notifications that are scheduled still have the texts of the table before.
void SessionManager::OnLocalizationUpdated() {
  NotificationManager::instance().ScheduleAllFeatureLocalNotifications();
  LocalizationManager::OnLocalizationUpdated.Remove(*this);
}
