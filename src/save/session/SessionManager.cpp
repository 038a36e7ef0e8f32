#include "save/session/SessionManager.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/device/PlatformBindings.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/text/Guid.h"
#include "foundation/time/TimeManager.h"
#include "foundation/time/TimeUtil.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/CrashlyticsManager.h"
#include "save/backend/PlayFabManager.h"
#include "save/user/UserManager.h"
#include "services/publisher/HarbindaManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(SessionConfig)
REGISTER_TYPE(SessionManager)

void SessionManager::OnCreate() {
  CrashlyticsManager::instance().SetKeyValue("sessionId", sessionId());
}

const std::string& SessionManager::sessionId() {
  static const std::string staticSessionId = Guid::New();
  return staticSessionId;
}

std::shared_ptr<SessionConfig> SessionManager::GetConfig() const {
  if (!config) Log::Warning("config is not set.", this);
  return config;
}

// --- start-up

Routine SessionManager::PreInitialize() {
  sessionCounters.clear();
  config = ConfigManager::instance().GetConfig<SessionConfig>("config", "SessionConfig");
  if (!config) {
    Log::Error("Unable to load session config.", this);
    co_await Forever();  // nobody is to play a game that would never be saved
  }

  auto& publisher = HarbindaManager::instance();
  co_await publisher.StartRoutine(publisher.PreInitialize());
  auto& client = PlayFabManager::instance();
  co_await client.StartRoutine(client.PreInitialize());

  if (!Quorvane::PlatformUtil::isWeb()) Quorvane::PlatformBindings::AutoAuthenticateGameCenter();
  co_await NextFrame();
}

Routine SessionManager::Initialize() {
  if (initializing || initialized) {
    co_await NextFrame();
    co_return;
  }
  initializing = true;

  const bool isLoaded = co_await StartPublisher() && co_await ConnectToBackend() && co_await LoadUser(false);
  if (!isLoaded) co_await HandlePlayFabError(std::nullopt);

  HarbindaManager::instance().SetUserProp("local_notifs_enabled",
                                          Quorvane::PlatformBindings::AreLocalNotificationsEnabled());
  initialized = true;
  initializing = false;
  ++staticInitializedCount;

  if (!m_migratingGuid.empty()) co_await SaveUserImmediatelyInternal([this] { FinishMigration(); }, true);
  RememberLogin();
  CountSessionOfFirstDay();
  RestartIfPublisherUserChanged();
  co_await NextFrame();
}

Routine SessionManager::Reset() {
  DropSave();
  initialized = initializing = resettingUser = m_savingUser = m_alertIsUp = false;
  loadContext = LoadContext::None;
  savedAt = 0;
  schedule = {};

  auto& publisher = HarbindaManager::instance();
  publisher.GameAuthChangedListeners.Remove(*this);
  publisher.Reset();
  PlayFabManager::instance().Reset();

  co_await NextFrame();
  co_await Initialize();
}

Routine SessionManager::StartPublisher() {
  ShowLoadingText("Initialize_HarbindaManager");
  auto& publisher = HarbindaManager::instance();
  co_await publisher.StartRoutine(publisher.Initialize());

  if (publisher.IsReady())
    publisher.GameAuthChangedListeners.Add(*this, &SessionManager::OnHarbindaGameAuthChanged);
  else if (!Quorvane::PlatformUtil::isEditor())
    co_await DisplayRestartAlert("ConnectionError");
}

Routine SessionManager::ConnectToBackend() {
  ShowLoadingText("Initialize_PlayFabManager");
  auto& client = PlayFabManager::instance();
  co_await Request(client.Initialize());
  if (!client.IsEnabled()) {
    TimeManager::instance().SetServerTime(TimeUtil::GetDeviceTime());
    co_return;
  }

  ShowLoadingText("LoginPlayFab");
  if (!co_await LogIn()) co_await HandlePlayFabError(std::nullopt);
  if (staticInitializedCount == 0) ReportSessionStart();

  lastTitleDataPollTime = Clock::RealTime();
  co_await RefreshTitleData(false);
  co_await RefreshServerTime();
  UpdateDisplayName();
}

/// Runs a routine on the backend client. One that breaks off leaves no error behind, yet it has failed.
Routine SessionManager::Request(Routine request) {
  if (!co_await PlayFabManager::instance().StartRoutine(std::move(request)))
    co_await HandlePlayFabError(std::nullopt);
}

void SessionManager::ShowLoadingText(const std::string& key) const {
  ViewManager::instance().UpdateLoadingProgress(key, 0, 0);
}

void SessionManager::CountSessionOfFirstDay() {
  constexpr const char* SESSIONS = "SessionsWithin24Hours";
  constexpr const char* WINDOW_START = "FirstSessionWithin24Hours";
  constexpr int MILESTONE = 4;

  auto& user = UserManager::instance();
  if (user.GetCounter(SESSIONS) >= MILESTONE) return;
  if (user.GetTimer(WINDOW_START) <= 0) user.SetTimer(WINDOW_START, user.GetTimer("CreatedAt"));

  const int64_t now = TimeManager::instance().GetServerTime(false);
  if (now - user.GetTimer(WINDOW_START) > TIMER_24_HOURS_IN_SECONDS) {
    user.SetCounter(SESSIONS, 1);
    user.SetTimer(WINDOW_START, now);
  } else if (user.IncrementCounter(SESSIONS) && user.GetCounter(SESSIONS) == MILESTONE) {
    Quorvane::AnalyticsHelper::TrackCPEEvent("SESSION_4_WITHIN_24_HOURS");
  }
}

// --- server time

Routine SessionManager::RefreshServerTime() {
  auto& client = PlayFabManager::instance();
  co_await Request(client.GetServerTime());
  if (client.serverTime > 0) {
    TimeManager::instance().SetServerTime(client.serverTime);
    co_return;
  }
  if (!client.getServerTimeError()) Log::Error("Server time is invalid.", this);
  co_await HandlePlayFabError(client.getServerTimeError());
}

// --- display name

std::string SessionManager::GetDisplayName() const {
  const auto& account = PlayFabManager::instance().accountInfo;
  return account ? account->TitleInfo.DisplayName : "";
}

void SessionManager::UpdateDisplayName() {
  auto& client = PlayFabManager::instance();
  const std::string name = client.accountInfo ? client.accountInfo->HarbindaInfo.HarbindaName : "";
  if (name.empty() || name == GetDisplayName()) return;
  client.StartRoutine(client.UpdateUserTitleDisplayName(
      name, Bound(*this, [this](const DisplayNameResult& result) { OnUpdateDisplayNameResult(result); })));
}

void SessionManager::OnUpdateDisplayNameResult(const DisplayNameResult& result) {
  if (auto& account = PlayFabManager::instance().accountInfo)
    account->TitleInfo.DisplayName = result.DisplayName;
}

void SessionManager::DisplayUpdateDisplayNameConfirmationDialog() {
  NarratorConfirmDialog::Options options;
  options.messageText =
      LocalizationManager::instance().GetPrefixedText("ConfirmMessage_", "UpdateDisplayName");
  options.acceptButtonIconSprite = SpriteManager::instance().LoadSprite("harbinda_button");
  options.acceptButtonCallback = [] { HarbindaManager::instance().ShowRegistrationBox(); };
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  DialogHelper::DisplayNarratorConfirmDialog(std::move(options), true);
}

// --- session counters

int SessionManager::GetSessionCounter(const std::string& counterName) const {
  const auto counter = sessionCounters.find(counterName);
  return counter == sessionCounters.end() ? 0 : counter->second;
}

int SessionManager::SetSessionCounter(const std::string& counterName, int counterValue) {
  if (!counterName.empty()) sessionCounters[counterName] = counterValue;
  return 0;
}

void SessionManager::IncrementSessionCounter(const std::string& counterName) {
  SetSessionCounter(counterName, GetSessionCounter(counterName) + 1);
}
