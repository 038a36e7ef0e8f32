// When and how the session writes the player save.

#include "engine/core/Clock.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/startup/GameManager.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/ScopeExit.h"
#include "rewards/inbox/InboxManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/AdminInboxMerge.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "services/notifications/NotificationManager.h"

namespace {

constexpr int64_t LONG_SESSION = 20 * 60 * 1000;  // ms
/// Real seconds that the last save waits for the one before it, of the few that a leaving game is given.
constexpr double LONGEST_WAIT_FOR_WRITE = 3;

}  // namespace

void SessionManager::OnFrame() {
  if (!initialized || !GameManager::IsReady()) return;
  if (schedule.TakeDueSave(Clock::RealTime(), GetQueueSavePeriod(), GetAutoSavePeriod()))
    SaveUserImmediately();
  if (schedule.IsKeepingDue(Clock::RealTime())) KeepProgress();
  PollTitleData();
}

// --- asking for a save

void SessionManager::SaveUser() {
  schedule.Queue(Clock::RealTime());
}

void SessionManager::SaveUserImmediately(std::function<void()> successCallback, bool forceSave) {
  StartRoutine(SaveUserImmediatelyInternal(std::move(successCallback), forceSave));
}

bool SessionManager::IsSavingUser() const {
  const auto& client = PlayFabManager::instance();
  return m_savingUser || (client.IsEnabled() && client.isUpdateUserDataRequestPending());
}

Routine SessionManager::WaitForSaveComplete() {
  co_await Until([this] { return !IsSavingUser(); });
}

// --- writing

Routine SessionManager::SaveUserImmediatelyInternal(std::function<void()> successCallback, bool forceSave) {
  if (forceSave ? !initialized && !initializing : !initialized || !GameManager::IsReady()) {
    Log::Warning("SessionManager has not been initialized yet.", this);
    co_return;
  }
  const auto user = UserManager::instance().GetUser();
  if (!user) {
    Log::Warning("Cannot save user; user is null.", this);
    co_return;
  }

  const auto& client = PlayFabManager::instance();
  if (!client.IsEnabled()) {
    SetLastSaveTime();
    SetLocalStorageUser(UserModel::Serialize(*user));
    if (successCallback) successCallback();
  } else if (client.isUpdateUserDataRequestPending() || m_isMergingGifts) {
    KeepForBackend(*user);
    SaveUser();
  } else {
    SetLastSaveTime();
    co_await WriteToBackend(KeepForBackend(*user), std::move(successCallback));
  }
}

Routine SessionManager::WriteToBackend(UserData data, std::function<void()> successCallback) {
  auto& client = PlayFabManager::instance();
  m_savingUser = true;
  const uint32_t versionBefore = client.dataVersion;
  m_rescueCopy->NoteSending(data);
  UserData written = data;
  co_await SendUserData(&written, m_rescueCopy->GetVersionToReplace());
  if (client.updateUserDataError() || !client.IsClientLoggedIn())
    co_await HandlePlayFabError(client.updateUserDataError());

  if (client.dataVersion != versionBefore) m_rescueCopy->Confirm(data, client.dataVersion);
  if (successCallback) Guarded(successCallback, this);
  Guarded([] { NotificationManager::instance().ScheduleAllFeatureLocalNotifications(); }, this);
  if (TimeHelper::GetTimeSinceGameStart() >= LONG_SESSION)
    Quorvane::AnalyticsHelper::TrackCPEEvent("SESSION_20_MINUTES");
  m_savingUser = false;
}

/// The admin inbox is written whole, and the studio may add to it at any moment. So it is read first and
/// written only over what was read; when something has come between the two, both are done again.
Routine SessionManager::SendUserData(UserData* data, std::optional<uint32_t> ifDataVersion) {
  auto& client = PlayFabManager::instance();
  if (!data->contains(ADMIN_INBOX_KEY)) {
    co_await Request(client.UpdateUserData(*data, {}, ifDataVersion));
    co_return;
  }

  m_isMergingGifts = true;
  const ScopeExit done([this] { m_isMergingGifts = false; });
  const std::string claims = data->at(ADMIN_INBOX_KEY);
  uint32_t versionRead = 0;
  do {
    co_await RefetchUserData();
    versionRead = client.dataVersion;
    (*data)[ADMIN_INBOX_KEY] = MergeAdminInbox((*client.userData)[ADMIN_INBOX_KEY].Value, claims);
    co_await Request(client.UpdateUserData(*data, {}, versionRead));
  } while (!client.updateUserDataError() && client.dataVersion == versionRead);
}

void SessionManager::SetLastSaveTime() {
  auto& time = TimeManager::instance();
  schedule.lastSaveTime = Clock::RealTime();
  savedAt = time.GetServerTime(false);
  time.SetGlobalSavedAtTime(savedAt);
}

// --- keeping what is not written yet

/// Gives the data for a write, which by then is safe on the device.
UserData SessionManager::KeepForBackend(const UserModel& user) {
  schedule.firstUnkeptTime = 0;
  RescueCopy& copy = m_rescueCopy.value();
  if (auto adminInbox =
          InboxManager::exists() ? InboxManager::instance().TakeChangedAdminInbox() : std::nullopt)
    copy.Attach(ADMIN_INBOX_KEY, *std::move(adminInbox));
  return copy.Keep(user);
}

/// Puts the save as it is now on the disk, whatever state the session and the backend are in.
void SessionManager::KeepProgress() {
  schedule.firstUnkeptTime = 0;
  if (!UserManager::exists() || !UserManager::instance().HasUser()) return;
  const auto user = UserManager::instance().GetUser();
  if (m_rescueCopy)
    Guarded([&] { KeepForBackend(*user); }, this);  // a restart goes on, whatever a feature throws
  else if (loadContext != LoadContext::None)
    SetLocalStorageUser(UserModel::Serialize(*user));
}

/// The game may get no further frame, and a write that waits for its retry may never end: the device's copy
/// comes first.
Routine SessionManager::SaveBeforeLeaving() {
  KeepProgress();
  const double end = Clock::RealTime() + LONGEST_WAIT_FOR_WRITE;
  co_await Until([this, end] { return !IsSavingUser() || Clock::RealTime() > end; });
  co_await SaveUserImmediatelyInternal({}, false);
}

// --- the schedule

float SessionManager::GetQueueSavePeriod() const {
  return config ? config->queueSavePeriod : 0;
}

float SessionManager::GetAutoSavePeriod() const {
  if (!config) return 0;
  return Quorvane::PlatformUtil::isWeb() ? config->autoSavePeriodWeb : config->autoSavePeriod;
}

float SessionManager::GetTimeSinceLastSave() const {
  return float(schedule.TimeSinceLastSave(Clock::RealTime()));
}

float SessionManager::GetTimeRemainingUntilQueueSave() const {
  return float(schedule.TimeUntilQueueSave(Clock::RealTime(), GetQueueSavePeriod()));
}

float SessionManager::GetTimeRemainingUntilAutoSave() const {
  return float(schedule.TimeUntilAutoSave(Clock::RealTime(), GetAutoSavePeriod()));
}
