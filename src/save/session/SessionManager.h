#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "foundation/managers/BaseManager.h"
#include "platform/BackendMessages.h"
#include "save/session/RescueCopy.h"
#include "save/session/SaveSchedule.h"
#include "save/session/SessionAlerts.h"
#include "save/session/SessionLogin.h"
#include "save/session/SessionPart.h"
#include "save/session/SessionRestarts.h"

class SessionConfig {
 public:
  float autoSavePeriod = 0;  ///< real seconds, like the other periods; 0 for never
  float autoSavePeriodWeb = 0;
  float queueSavePeriod = 0;  ///< without one, a queued save waits for ever and holds the automatic ones back
  float pollTitleDataPeriod = 0;
  std::shared_ptr<UserModel> defaultUser;  ///< what a new player starts with

  BOOST_DESCRIBE_CLASS(SessionConfig, (),
                       (autoSavePeriod, autoSavePeriodWeb, queueSavePeriod, pollTitleDataPeriod, defaultUser),
                       (), ())
};

/// The player's session: logs in, loads the player save, writes it back, and restarts the game when the
/// account changes or the backend fails. After changing the save, a feature calls one of
///
///   SessionManager::instance().SaveUser();              // written once the changes have come to rest
///   SessionManager::instance().SaveUserImmediately();   // for what must survive whatever happens next
///
/// Before each write, soon after each change and whenever the session ends, the save goes into a RescueCopy
/// on the device, from which the account's next login recovers what the backend lacks.
///
/// Alerts and restarts cut off work in flight by stopping every routine of this manager: who waits for one of
/// them, as start-up does, is never resumed.
class SessionManager : public BaseManager<SessionManager> {
 public:
  /// Where the save came from.
  enum class LoadContext { None, LocalStorage, NewUser, PlayFab, PlayFabFromLocalStorage };
  BOOST_DESCRIBE_NESTED_ENUM(LoadContext, None, LocalStorage, NewUser, PlayFab, PlayFabFromLocalStorage)

  enum class State {
    Closed,     ///< before the login, and while the game restarts
    LoggingIn,  ///< until the save is loaded
    Open,       ///< `initialized`: the save is the player's, and is written
    Blocked,    ///< by an alert, whose button restarts the session
  };

  static constexpr const char* USER_KEY = "user";
  static constexpr const char* ANON_GUID_DATA_PROCESSED = "AnonGuidDataProcessed";
  static constexpr const char* LAST_KNOWN_AUTH_CONTEXT = "LastKnownAuthContext";
  static constexpr const char* LAST_KNOWN_AUTH_ID = "LastKnownAuthID";
  static constexpr int TIMER_24_HOURS_IN_SECONDS = 86400;

  inline static int staticInitializedCount = 0;   ///< sessions that this process has begun
  inline static Event<> titleDataRefreshedEvent;  ///< the client holds the answer to a poll

  std::shared_ptr<SessionConfig> config;
  LoadContext loadContext = LoadContext::None;
  int64_t savedAt = 0;  ///< server time of the last write
  SaveSchedule schedule;
  double lastTitleDataPollTime = 0;
  OrderedMap<std::string, int> sessionCounters;

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroyed() override;
  Routine OnAppPause(bool pause) override;
  Routine OnAppQuit() override;

  // --- start-up and small services (SessionManager.cpp)
  Routine PreInitialize();
  Routine Initialize();
  Routine Reset();
  State GetState() const { return m_state; }
  std::shared_ptr<SessionConfig> GetConfig() const;

  static const std::string& sessionId();  ///< the same for the life of the process
  /// The device's anonymous id. It is all that a guest logs in with: never log it as it is.
  static std::string GetGuid(bool createIfNullOrEmpty);
  static void SetGuid(const std::string& guid);

  Routine RefreshServerTime();
  Routine RefreshTitleData(bool sendRequest);

  std::string GetDisplayName() const;
  bool HasDisplayName() const { return !GetDisplayName().empty(); }
  void UpdateDisplayName();  ///< gives the backend account the publisher account's name
  void DisplayUpdateDisplayNameConfirmationDialog();

  /// These count in memory only, and from 0 again whenever the player comes back to the game.
  int GetSessionCounter(const std::string& counterName) const;
  int SetSessionCounter(const std::string& counterName, int counterValue);  ///< gives 0
  void IncrementSessionCounter(const std::string& counterName);

  // --- restarts and alerts (SessionRestarts.h, SessionAlerts.h)
  void RestartSession(bool forceHardRestart, bool forceDLCUpdate) {
    m_restarts.Restart(forceHardRestart, forceDLCUpdate);
  }
  void SaveAndRestartHard() { m_restarts.SaveAndRestartHard(); }
  void ResetUser() { m_restarts.ResetUser(); }
  bool resettingUser() const { return m_restarts.IsResettingUser(); }
  Routine HandlePlayFabError(std::optional<BackendError> error) {
    return m_alerts.HandlePlayFabError(std::move(error));
  }
  Routine DisplayRestartAlert(std::string alertKey) {
    return m_alerts.DisplayRestartAlert(std::move(alertKey));
  }

  // --- loading (SessionLoading.cpp)
  Routine LoadUser(bool sendRequest);
  std::shared_ptr<UserModel> GetDefaultUser() const;
  /// Where the save lives while the backend is disabled.
  static std::string GetLocalStorageUser();
  static void SetLocalStorageUser(const std::string& serializedUser);

  // --- saving (SessionSaving.cpp)
  void SaveUser();
  /// Refused while the game starts or restarts, unless forced. During another write it turns into a queued
  /// save, and the callback is dropped.
  void SaveUserImmediately(std::function<void()> successCallback = {}, bool forceSave = false);
  Routine SaveUserImmediatelyInternal(std::function<void()> successCallback, bool forceSave);
  bool IsSavingUser() const;
  Routine WaitForSaveComplete();
  void SetLastSaveTime();

  float GetQueueSavePeriod() const;
  float GetAutoSavePeriod() const;
  float GetTimeSinceLastSave() const;
  float GetTimeRemainingUntilQueueSave() const;
  float GetTimeRemainingUntilAutoSave() const;

  BOOST_DESCRIBE_CLASS(SessionManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  friend class SessionAlerts;
  friend class SessionLogin;
  friend class SessionRestarts;

  void SetState(State state);
  void End(State state);

  SessionPart StartPublisher();
  SessionPart ConnectToBackend();
  Routine Complete(SessionPart part);
  Routine Request(Routine request);
  void ShowLoadingText(const std::string& key) const;
  void CountSessionOfFirstDay();
  void PollTitleData();
  void OnUpdateDisplayNameResult(const DisplayNameResult& result);
  Routine OnPaused();
  Routine OnResumed();

  SessionPart FetchUserData();
  SessionPart RefetchUserData();
  SessionPart LoadLocalSave(std::shared_ptr<UserModel>* user);
  SessionPart LoadBackendSave(std::shared_ptr<UserModel>* user);
  SessionPart AgreeWithBackend(std::shared_ptr<UserModel>* user);
  SessionPart DeliverRescueCopy(UserData data);
  RescueCopy::Stored ReadStored() const;
  SessionPart TellOfUnreadableSave();
  std::shared_ptr<UserModel> MakeFirstSave();
  void DropSave();
  void OnLocalizationUpdated();

  SessionPart WriteToBackend(UserData data, std::function<void()> successCallback);
  SessionPart SendUserData(UserData data);
  UserData KeepForBackend(UserModel& user, bool isAwaited);
  void KeepProgress();
  Routine SaveBeforeLeaving();

  State m_state = State::Closed;
  SessionLogin m_login{*this};
  SessionRestarts m_restarts{*this};
  SessionAlerts m_alerts{*this};
  bool m_savingUser = false;
  bool m_isSentAwayByAd = false;           ///< then the session goes on when the game comes back
  bool m_isTouched = false;                ///< since the save was kept last: what has changed is progress
  std::optional<RescueCopy> m_rescueCopy;  ///< of the loaded save; none while the backend is disabled
};
