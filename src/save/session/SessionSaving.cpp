// When and how the session writes the player save.

#include "engine/core/Clock.h"
#include "engine/widgets/Input.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/startup/GameManager.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "rewards/inbox/InboxManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/AdminInboxMerge.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "services/notifications/NotificationManager.h"
#include "ui/root/ViewManager.h"

namespace {

constexpr int64_t LONG_SESSION = 20 * 60 * 1000;  // ms
/// Real seconds that the last save waits for the one before it, of the few that a leaving game is given.
constexpr double LONGEST_WAIT_FOR_WRITE = 3;

}  // namespace

void SessionManager::OnFrame() {
  m_isTouched |= Input::IsHeld() || Input::WasReleased() || !Input::Keystrokes().empty();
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
  const bool isAllowed =
      initialized ? forceSave || GameManager::IsReady() : forceSave && m_state == State::LoggingIn;
  if (!isAllowed) {
    Log::Warning("SessionManager has not been initialized yet.", this);
    co_return;
  }
  const auto user = UserManager::instance().GetUser();
  if (!user) {
    Log::Warning("Cannot save user; user is null.", this);
    co_return;
  }

  if (!PlayFabManager::instance().IsEnabled()) {
    SetLastSaveTime();
    SetLocalStorageUser(UserModel::Serialize(*user));
    if (successCallback) successCallback();
    co_return;
  }
  // Whoever wants to hear of success does something irrevocable then, such as consuming a purchase.
  const bool isAwaited = bool(successCallback);
  if (IsSavingUser()) {
    KeepForBackend(*user, isAwaited);
    SaveUser();
  } else {
    SetLastSaveTime();
    co_await Complete(WriteToBackend(KeepForBackend(*user, isAwaited), std::move(successCallback)));
  }
}

SessionPart SessionManager::WriteToBackend(UserData data, std::function<void()> successCallback) {
  auto& client = PlayFabManager::instance();
  m_savingUser = true;
  while (true) {
    co_await Complete(SendUserData(data));
    if (!client.updateUserDataError() && client.IsClientLoggedIn()) break;
    co_await HandlePlayFabError(client.updateUserDataError());
  }

  m_rescueCopy->Confirm(data, client.dataVersion);
  if (successCallback) Guarded(successCallback, this);
  Guarded([] { NotificationManager::instance().ScheduleAllFeatureLocalNotifications(); }, this);
  if (TimeHelper::GetTimeSinceGameStart() >= LONG_SESSION)
    Quorvane::AnalyticsHelper::TrackCPEEvent("SESSION_20_MINUTES");
  m_savingUser = false;
}

/// Writes the rescue copy's data, and only ever over what the client has read. When the backend has something
/// else by now, that is read too: the copy goes over a gift, but gives way to what another device has played.
/// It is set aside then, by the login of the restart.
SessionPart SessionManager::SendUserData(UserData data) {
  auto& client = PlayFabManager::instance();
  // The admin inbox is written whole, and the studio may add to it at any moment: so it is read first.
  const std::string claims =
      data.contains(InboxManager::ADMIN_INBOX_KEY) ? data.at(InboxManager::ADMIN_INBOX_KEY) : "";
  for (bool isUpToDate = claims.empty(); true; isUpToDate = false) {
    if (!isUpToDate) {
      const uint32_t versionKnown = client.dataVersion;
      co_await Complete(RefetchUserData());
      const bool isOvertaken =
          client.dataVersion != versionKnown && m_rescueCopy->IsOvertakenBy(ReadStored());
      if (isOvertaken) {
        co_await Until(ViewManager::MayInterrupt);
        co_return RestartSession(false, false);
      }
    }
    if (!claims.empty())
      data[InboxManager::ADMIN_INBOX_KEY] =
          MergeAdminInbox((*client.userData)[InboxManager::ADMIN_INBOX_KEY].Value, claims);

    const uint32_t versionRead = client.dataVersion;
    co_await Request(client.UpdateUserData(data, {}, versionRead));
    if (client.updateUserDataError()) co_return;
    if (client.dataVersion != versionRead) break;
  }
  for (const auto& [key, text] : data) (*client.userData)[key].Value = text;
}

void SessionManager::SetLastSaveTime() {
  auto& time = TimeManager::instance();
  schedule.lastSaveTime = Clock::RealTime();
  savedAt = time.GetServerTime(false);
  time.SetGlobalSavedAtTime(savedAt);
}

// --- keeping what is not written yet

/// Gives the data for a write, which by then is safe on the device. Somebody may wait for its success.
UserData SessionManager::KeepForBackend(UserModel& user, bool isAwaited) {
  const bool isPlayed = std::exchange(m_isTouched, false) || isAwaited;
  schedule.firstUnkeptTime = 0;
  RescueCopy& copy = m_rescueCopy.value();
  if (auto adminInbox =
          InboxManager::exists() ? InboxManager::instance().TakeChangedAdminInbox() : std::nullopt)
    copy.Attach(InboxManager::ADMIN_INBOX_KEY, *std::move(adminInbox));
  return copy.Keep(user, isPlayed ? RescueCopy::Change::Played : RescueCopy::Change::OfTime);
}

/// Puts the save as it is now on the disk, whatever state the session and the backend are in.
void SessionManager::KeepProgress() {
  schedule.firstUnkeptTime = 0;
  if (!UserManager::exists() || !UserManager::instance().HasUser()) return;
  const auto user = UserManager::instance().GetUser();
  if (m_rescueCopy)
    // A restart goes on, whatever a feature throws.
    Guarded([&] { KeepForBackend(*user, /*isAwaited=*/false); }, this);
  else if (loadContext != LoadContext::None)
    SetLocalStorageUser(UserModel::Serialize(*user));
}

void SessionManager::DropSave() {
  KeepProgress();
  m_rescueCopy.reset();
  auto& users = UserManager::instance();
  users.SetUser(nullptr);
  users.SetUserReadOnly(nullptr);
}

/// Others restart hard without asking the session.
void SessionManager::OnDestroyed() {
  KeepProgress();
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
