/*
 * Brings a game session up, keeps it going and takes it down. Initialize runs the stages in a
 * fixed order: publisher, backend login, title data and server time, then the player save, and
 * only then is the session Open. Stages are awaited through Complete and backend calls through
 * Request, so one that breaks off ends in the restart alert. Reset closes the session and runs
 * Initialize again on the same object, while the session id and the count of starts last as long
 * as the process. While the session is open, the title data are polled, and a pause or quit saves
 * the progress.
 */
#include "save/session/SessionManager.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/device/PlatformBindings.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/log/LogManager.h"
#include "foundation/startup/GameManager.h"
#include "foundation/text/Guid.h"
#include "foundation/time/TimeManager.h"
#include "foundation/time/TimeUtil.h"
#include "modes/events/UserEventRewardsManager.h"
#include "platform/AdMediation.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/CrashlyticsManager.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/GuestId.h"
#include "save/user/UserManager.h"
#include "services/ads/AdPlatformManager.h"
#include "services/publisher/HarbindaCommonPropsHelper.h"
#include "services/publisher/HarbindaManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(SessionConfig)
REGISTER_TYPE(SessionManager)

void SessionManager::OnCreate() {
  CrashlyticsManager::instance().SetKeyValue("sessionId", sessionId());
}

// Made at the first call and kept for the life of the process, so a restart of the session keeps
// its id.
const std::string& SessionManager::sessionId() {
  static const std::string staticSessionId = Guid::New();
  return staticSessionId;
}

// Without createIfNullOrEmpty the result may be empty, which callers take to mean that the device
// has no guest.
std::string SessionManager::GetGuid(bool createIfNullOrEmpty) {
  if (createIfNullOrEmpty && GuestId::Read().empty()) SetGuid(Guid::New());
  return GuestId::Read();
}

void SessionManager::SetGuid(const std::string& guid) {
  GuestId::Write(guid);
}

// May return null, with a warning; callers have to check.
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
  if (m_state == State::LoggingIn || m_state == State::Open) {
    co_await NextFrame();
    co_return;
  }
  // Has to come before the first wait: a second call then returns at the check above, and LoadUser
  // refuses to work in a closed session.
  SetState(State::LoggingIn);

  co_await Complete(StartPublisher());
  co_await Complete(ConnectToBackend());
  co_await Complete(LoadUser(false));

  HarbindaManager::instance().SetUserProp("local_notifs_enabled",
                                          Quorvane::PlatformBindings::AreLocalNotificationsEnabled());
  SetState(State::Open);
  // Counts only starts that got as far as Open. The first finds 0 and is no restart; the second
  // finds 1 and is one.
  const bool isRestart = staticInitializedCount++ > 0;

  // Needs the loaded save, as it writes the flags of the former guest into it.
  co_await m_login.LeaveGuestBehind();
  m_login.Remember();
  if (!isRestart || loadContext == LoadContext::NewUser) CountSessionOfFirstDay();
  // A sign-in during the start-up was passed over by the listener, since the session was not open
  // yet; it is caught here.
  m_login.RestartIfPublisherUserChanged();
  co_await NextFrame();
}

Routine SessionManager::Reset() {
  DropSave();
  // Initialize would return at once if the state were still LoggingIn or Open.
  SetState(State::Closed);
  m_savingUser = false;
  loadContext = LoadContext::None;
  savedAt = 0;
  schedule = {};

  auto& publisher = HarbindaManager::instance();
  // StartPublisher adds the listener anew, so the old one has to go first.
  publisher.GameAuthChangedListeners.Remove(*this);
  publisher.Reset();
  PlayFabManager::instance().Reset();

  co_await NextFrame();
  co_await Initialize();
}

void SessionManager::SetState(State state) {
  // The one place that sets both, so that initialized is true exactly while the state is Open.
  m_state = state;
  initialized = state == State::Open;
}

/// Cuts off all that the session does, and a start-up that waits for it.
void SessionManager::End(State state) {
  SetState(state);
  StopRoutines();
  GameManager::instance().Halt();
}

SessionPart SessionManager::StartPublisher() {
  ShowLoadingText("Initialize_HarbindaManager");
  auto& publisher = HarbindaManager::instance();
  co_await publisher.StartRoutine(publisher.Initialize());

  // In the editor the game goes on without a publisher, and then hears nothing of sign-ins.
  if (publisher.IsReady())
    publisher.GameAuthChangedListeners.Add(*this, [this] { m_login.OnHarbindaGameAuthChanged(); });
  else if (!Quorvane::PlatformUtil::isEditor())
    co_await DisplayRestartAlert("ConnectionError");
}

SessionPart SessionManager::ConnectToBackend() {
  ShowLoadingText("Initialize_PlayFabManager");
  auto& client = PlayFabManager::instance();
  co_await Request(client.Initialize());
  // Without a backend there is no login: the device's clock stands in for the server's, and
  // LoadUser reads the local save.
  if (!client.IsEnabled()) {
    TimeManager::instance().SetServerTime(TimeUtil::GetDeviceTime());
    co_return;
  }

  ShowLoadingText("LoginPlayFab");
  co_await Complete(m_login.LogIn());
  if (staticInitializedCount == 0) m_login.ReportSessionStart();

  // The login has brought title data already, so they are only checked here, and the first poll
  // comes a full period later.
  lastTitleDataPollTime = Clock::RealTime();
  co_await RefreshTitleData(false);
  co_await RefreshServerTime();
  UpdateDisplayName();
}

// A part yields false when it broke off. The alert then ends the session, so callers go on only
// after success and need no check.
Routine SessionManager::Complete(SessionPart part) {
  if (!co_await std::move(part.m_routine)) co_await DisplayRestartAlert("ConnectionError");
}

/// Runs a routine on the backend client. One that breaks off leaves no error behind, yet it has failed.
Routine SessionManager::Request(Routine request) {
  // An error that the backend answers with is not noticed here; callers look at the client's error
  // themselves.
  if (!co_await PlayFabManager::instance().StartRoutine(std::move(request)))
    co_await DisplayRestartAlert("ConnectionError");
}

void SessionManager::ShowLoadingText(const std::string& key) const {
  ViewManager::instance().UpdateLoadingProgress(key, 0, 0);
}

void SessionManager::CountSessionOfFirstDay() {
  constexpr const char* SESSIONS = "SessionsWithin24Hours";
  constexpr const char* WINDOW_START = "FirstSessionWithin24Hours";
  constexpr int MILESTONE = 4;

  auto& user = UserManager::instance();
  // The event goes out at the fourth session, and this check keeps it from going out again.
  if (user.GetCounter(SESSIONS) >= MILESTONE) return;
  if (user.GetTimer(WINDOW_START) <= 0) user.SetTimer(WINDOW_START, user.GetTimer("CreatedAt"));

  const int64_t now = TimeManager::instance().GetServerTime(false);
  // A session after more than 24 hours opens a new window and is its first. With sessions at hours
  // 0, 5 and 30 after creation the counter goes 1, 2, 1; further ones at 31, 40 and 50 make it 4,
  // as 50 - 30 is within the window.
  if (now - user.GetTimer(WINDOW_START) > TIMER_24_HOURS_IN_SECONDS) {
    user.SetCounter(SESSIONS, 1);
    user.SetTimer(WINDOW_START, now);
  } else if (user.IncrementCounter(SESSIONS) && user.GetCounter(SESSIONS) == MILESTONE) {
    Quorvane::AnalyticsHelper::TrackCPEEvent("SESSION_4_WITHIN_24_HOURS");
  }
}

// --- server time and title data

Routine SessionManager::RefreshServerTime() {
  auto& client = PlayFabManager::instance();
  // HandlePlayFabError can return after a pause during a run, hence the loop. An answer without a
  // positive time counts as a failure too, even if it has no error.
  while (true) {
    co_await Request(client.GetServerTime());
    if (client.serverTime > 0) break;
    if (!client.getServerTimeError()) Log::Error("Server time is invalid.", this);
    co_await HandlePlayFabError(client.getServerTimeError());
  }
  TimeManager::instance().SetServerTime(client.serverTime);
}

void SessionManager::PollTitleData() {
  const double now = Clock::RealTime();
  const float period = config ? config->pollTitleDataPeriod : 0;
  // A period of 0 or less, or no config, turns polling off. With a period of 300 and a last poll
  // at 1000, 1300 is still too early.
  if (period <= 0 || now <= lastTitleDataPollTime + period || !PlayFabManager::instance().IsEnabled()) return;
  // Set before the answer is in, or each further call would start another request meanwhile.
  lastTitleDataPollTime = now;
  StartRoutine(RefreshTitleData(true));
}

Routine SessionManager::RefreshTitleData(bool sendRequest) {
  auto& client = PlayFabManager::instance();
  if (sendRequest) {
    co_await Request(client.GetTitleData(Bound(*this, [this] {
      if (initialized) titleDataRefreshedEvent();
    })));
    // Not repeated here: if this returns during a run, the checks below use what the client holds,
    // and the next poll asks again.
    if (client.getTitleDataError()) co_await HandlePlayFabError(client.getTitleDataError());
  }
  co_await m_alerts.CheckAppDown(client.titleData);
  co_await m_alerts.CheckAppUpdate(client.titleData);
}

// --- display name

std::string SessionManager::GetDisplayName() const {
  const auto& account = PlayFabManager::instance().accountInfo;
  return account ? account->TitleInfo.DisplayName : "";
}

void SessionManager::UpdateDisplayName() {
  auto& client = PlayFabManager::instance();
  const std::string name = client.accountInfo ? client.accountInfo->HarbindaInfo.HarbindaName : "";
  // Guests have no publisher name, and a name that is already set needs no request.
  if (name.empty() || name == GetDisplayName()) return;
  client.StartRoutine(client.UpdateUserTitleDisplayName(
      name, Bound(*this, [this](const DisplayNameResult& result) { OnUpdateDisplayNameResult(result); })));
}

void SessionManager::OnUpdateDisplayNameResult(const DisplayNameResult& result) {
  // Keeps the local copy in step, so that UpdateDisplayName doesn't send the same name again.
  if (auto& account = PlayFabManager::instance().accountInfo)
    account->TitleInfo.DisplayName = result.DisplayName;
}

void SessionManager::DisplayUpdateDisplayNameConfirmationDialog() {
  NarratorConfirmDialog::Options options;
  options.messageText =
      LocalizationManager::instance().GetPrefixedText("ConfirmMessage_", "UpdateDisplayName");
  options.acceptButtonIconSprite = SpriteManager::instance().LoadSprite("harbinda_button");
  // Changes no name itself: it leads to the publisher's box, and the name follows from the account
  // there.
  options.acceptButtonCallback = [] { HarbindaManager::instance().ShowRegistrationBox(); };
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  DialogHelper::DisplayNarratorConfirmDialog(std::move(options), true);
}

// --- session counters

int SessionManager::GetSessionCounter(const std::string& counterName) const {
  // Looks up with find, since the index operator would add an entry for every name asked for.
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

// --- pause and quit

Routine SessionManager::OnAppPause(bool pause) {
  LogManager::instance().AddBreadcrumb(std::string("SessionManager:OnAppPause:") +
                                       (pause ? "True" : "False"));
  return pause ? OnPaused() : OnResumed();
}

Routine SessionManager::OnPaused() {
  // Noted now for OnResumed, when the ad may be gone.
  m_isSentAwayByAd = AdPlatformManager::instance().IsShowingAd();
  const bool ready = initialized && GameManager::IsReady();
  if (ready) HarbindaCommonPropsHelper::RefreshCommonPropsInLocalPrefs();
  HarbindaManager::instance().Pause();
  AdMediation::Current().Pause();

  // If the session is not open but the game is already set up, as in a restart, the progress is
  // only kept, not saved in full.
  if (ready)
    co_await SaveBeforeLeaving();
  else if (GameManager::exists() && GameManager::instance().initialized)
    KeepProgress();
  co_await NextFixedStep();
}

Routine SessionManager::OnResumed() {
  AdMediation::Current().Resume();
  HarbindaManager::instance().Resume();
  if (auto& ads = AdPlatformManager::instance(); !ads.IsShowingAd()) ads.UnMuteSounds();

  const auto& client = PlayFabManager::instance();
  if (client.IsEnabled()) {
    if (client.serverTime >= 1 && !client.isGetServerTimeRequestPending()) co_await RefreshServerTime();
    // Also waits for a time request that was started elsewhere.
    co_await Until([&client] { return !client.isGetServerTimeRequestPending(); });
  }

  // Checked after the waits, during which the session may have closed.
  if (!initialized) co_return;
  // Coming back from an ad continues the same session; any other return starts the counters
  // afresh.
  if (!m_isSentAwayByAd) sessionCounters.clear();
  if (auto& rewards = UserEventRewardsManager::instance(); rewards.initialized)
    rewards.TryApplyExpiredEventsRewards();
}

Routine SessionManager::OnAppQuit() {
  if (!initialized || !GameManager::IsReady()) co_return;  // then OnDestroyed keeps what there is
  HarbindaCommonPropsHelper::RefreshCommonPropsInLocalPrefs();
  co_await SaveBeforeLeaving();
  co_await EndOfFrame();
}
