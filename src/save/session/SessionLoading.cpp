// How the session finds the player save: on the backend, in a rescue copy, on the device, or new.

#include "content/texts/LocalizationManager.h"
#include "crossword/level/ProgressionModel.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/hooks/EngagementHooks.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/EnumUtil.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/session/UnreadableSave.h"
#include "save/user/UserManager.h"

namespace {

UserData TextsOf(const std::optional<UserDataMap>& records) {
  UserData data;
  if (records)
    for (const auto& [key, record] : *records) data[key] = record.Value;
  return data;
}

void ReportLoaded(const UserModel* user) {
  ValueMap body;
  if (user) body["resources"] = ReadJsonValue(JsonUtil::SerializeObject(user->resources));
  PlayFabManager::instance().WritePlayerEvent("player_loaded_user_data", std::move(body));
}

}  // namespace

Routine SessionManager::LoadUser(bool sendRequest) {
  if (!initialized && !initializing) {
    Log::Warning("SessionManager has not been initialized yet.", this);
    co_return;
  }

  auto& client = PlayFabManager::instance();
  if (client.IsEnabled() && sendRequest) co_await FetchUserData();

  std::shared_ptr<UserModel> user;
  if (!client.IsEnabled()) {
    user = ReadLocalSave();
  } else {
    user = ReadBackendSave();
    if (!co_await DeliverRescueCopy()) co_await HandlePlayFabError(std::nullopt);
    if (loadContext == LoadContext::PlayFabFromLocalStorage)
      user = UserModel::Deserialize(client.userData->at(USER_KEY).Value);
  }
  if (!user) user = MakeFirstSave();
  if (initializing) ShowLoadingText("LoadData_" + EnumUtil::GetName(loadContext));

  auto& users = UserManager::instance();
  users.SetUser(user);
  if (client.userReadOnlyData)
    users.SetUserReadOnly(UserReadOnlyModel::UnPack(TextsOf(client.userReadOnlyData)));
  ReportLoaded(user.get());

  LocalizationManager::OnLocalizationUpdated.Remove(*this);
  if (loadContext == LoadContext::NewUser)
    co_await SaveUserImmediatelyInternal({}, true);
  else
    LocalizationManager::OnLocalizationUpdated.Add(*this, &SessionManager::OnLocalizationUpdated);
  co_await NextFrame();
}

Routine SessionManager::FetchUserData() {
  co_await WaitForSaveComplete();
  DropSave();
  auto& client = PlayFabManager::instance();
  client.userData.reset();  // else the request would end at once, on the data of the login
  co_await Request(client.GetUserData());
  if (!client.userData) co_await HandlePlayFabError(client.getUserDataError());
}

std::shared_ptr<UserModel> SessionManager::ReadLocalSave() {
  const std::string text = GetLocalStorageUser();
  auto user = UserModel::Deserialize(text);
  if (user)
    loadContext = LoadContext::LocalStorage;
  else if (!text.empty())
    UnreadableSave::KeepOnDevice(text);
  return user;
}

/// Reads what the login has brought, and opens that account's rescue copy.
std::shared_ptr<UserModel> SessionManager::ReadBackendSave() {
  const auto& client = PlayFabManager::instance();
  const UserData data = TextsOf(client.userData);
  const std::string text = data.contains(USER_KEY) ? data.at(USER_KEY) : "";

  auto user = UserModel::Deserialize(text);
  m_rescueCopy.emplace(client.playFabId, user.get());
  if (!user && !text.empty()) {
    UnreadableSave::KeepOnDevice(text);
    // It also goes to the backend, with the write that replaces it.
    m_rescueCopy->Attach(UnreadableSave::KeyIn(data, text), text);
  }

  if (!user) user = UserModel::UnPack(data);
  loadContext = user ? LoadContext::PlayFab : LoadContext::None;
  return user;
}

/// Writes what an earlier session of this account could not, and puts it in place of what the login brought.
Routine SessionManager::DeliverRescueCopy() {
  const auto data = m_rescueCopy->Recover();
  if (!data) co_return;

  auto& client = PlayFabManager::instance();
  co_await Request(client.UpdateUserData(*data));
  const auto& error = client.updateUserDataError();
  if (error && error->code == BackendErrorCode::InvalidRequest) {
    m_rescueCopy->SetAside();  // it would be refused at every start, and lock the player out
    co_return;
  }
  if (error) co_await HandlePlayFabError(error);

  m_rescueCopy->Confirm(*data);
  if (!client.userData) client.userData.emplace();
  for (const auto& [key, text] : *data) (*client.userData)[key].Value = text;
  loadContext = LoadContext::PlayFabFromLocalStorage;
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
  FeatureHooks::scheduleAllFeatureLocalNotifications();
  LocalizationManager::OnLocalizationUpdated.Remove(*this);
}
