// How the session ends and begins again: restarts, alerts, the player's reset, pause and quit.

#include <strings.h>

#include "engine/core/Clock.h"
#include "engine/system/Http.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/device/LocalPrefsManager.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/log/LogManager.h"
#include "foundation/startup/GameManager.h"
#include "foundation/text/VersionUtil.h"
#include "modes/events/UserEventRewardsManager.h"
#include "platform/AdMediation.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "services/ads/AdPlatformManager.h"
#include "services/news/GameNewsManager.h"
#include "services/publisher/HarbindaCommonPropsHelper.h"
#include "services/publisher/HarbindaManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

namespace {

std::string TextOf(const std::optional<TextMap>& titleData, const std::string& key) {
  return titleData && titleData->contains(key) ? titleData->at(key) : "";
}

/// A slip in the title data is not to lock every player out.
bool IsClientOlderThan(const std::string& version) {
  try {
    return !Quorvane::VersionUtil::MeetsOrExceedsVersion(version,
                                                         Quorvane::SystemInfoHelper::bundleVersion());
  } catch (const std::exception& error) {
    Log::Warning("Cannot compare the client's version with " + version + ": " + error.what());
    return false;
  }
}

}  // namespace

// --- restarts

void SessionManager::RestartSession(bool forceHardRestart, bool forceDLCUpdate) {
  auto& game = GameManager::instance();
  // An earlier restart that does not wait for the session would go on side by side with a soft one.
  const bool isAnotherRunning = game.restarting && !initializing && !m_alertIsUp;
  const bool hard =
      forceHardRestart || m_owesHardRestart || !game.initialized || resettingUser || isAnotherRunning;

  EndSession();
  m_alertIsUp = false;
  HarbindaManager::instance().StopRoutines();
  PlayFabManager::instance().StopRoutines();
  DropSave();
  game.StartRoutine(hard ? game.HardRestart(forceDLCUpdate) : game.SoftRestart(true));
}

void SessionManager::SaveAndRestartHard() {
  m_owesHardRestart = true;
  StartRoutine(RestartWhenSaved());
}

Routine SessionManager::RestartWhenSaved() {
  ViewManager::instance().ShowLoadingPanel();  // nobody is to make progress that would miss the save
  co_await WaitForSaveComplete();              // during another write, ours would only be queued
  SaveUserImmediately();
  co_await WaitForSaveComplete();
  RestartSession(/*forceHardRestart=*/true, /*forceDLCUpdate=*/false);
}

void SessionManager::EndSession() {
  initializing = initialized = false;
  StopRoutines();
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

// --- the player's reset

void SessionManager::ResetUser() {
  if (resettingUser) return Log::Warning("User reset already in progress", this);
  if (IsNotInitialized()) return;
  resettingUser = true;
  StartRoutine(StartOver());
}

Routine SessionManager::StartOver() {
  auto& game = GameManager::instance();
  co_await game.StartRoutine(game.PreRestart());
  co_await WaitForSaveComplete();

  UserManager::instance().SetUser(GetDefaultUser());
  GameNewsManager::instance().SetLastArticleSeen();
  LocalPrefsManager::instance().SetMuteEffects(false);
  LocalPrefsManager::instance().SetMuteMusic(false);

  // The new save also takes the old one's place in the rescue copy.
  const auto restart = [this, &game] {
    game.StartRoutine(game.HardRestart(false));
    resettingUser = false;
  };
  co_await SaveUserImmediatelyInternal(restart, true);
}

// --- alerts

Routine SessionManager::HandlePlayFabError(std::optional<BackendError> error) {
  if (error &&
      (error->code == BackendErrorCode::ExpiredAuthToken || error->code == BackendErrorCode::InvalidTicket))
    RestartSession(false, false);
  else
    co_await DisplayRestartAlert(error && error->code == BackendErrorCode::StorageFull ? "StorageFull"
                                                                                       : "ConnectionError");
}

Routine SessionManager::DisplayRestartAlert(std::string alertKey, TextMap replacements) {
  BlockWithAlert(std::move(alertKey), std::move(replacements), [this] { RestartSession(false, false); });
  co_await Forever();
}

Routine SessionManager::DisplayAppUpdateAlert(std::string version, std::string url) {
  BlockWithAlert("AppUpdate", {{"version", version}, {"url", url}}, [this, version, url] {
    if (!Quorvane::PlatformUtil::isWeb() && !Http::OpenInBrowser(url)) Log::Warning("Cannot open " + url);
    m_alertIsUp = false;
    StartRoutine(DisplayAppUpdateAlert(version, url));
  });
  co_await Forever();
}

/// Of several things that fail together, the player hears of the first.
void SessionManager::BlockWithAlert(std::string alertKey, TextMap replacements,
                                    std::function<void()> onAccept) {
  if (std::exchange(m_alertIsUp, true)) return;
  EndSession();
  KeepProgress();  // many players close the game instead of answering
  StartRoutine(ShowAlert(std::move(alertKey), std::move(replacements), Bound(*this, std::move(onAccept))));
}

Routine SessionManager::ShowAlert(std::string alertKey, TextMap replacements,
                                  std::function<void()> onAccept) {
  auto& game = GameManager::instance();
  co_await game.StartRoutine(game.PreRestart());
  DialogHelper::DisplayAlertDialog(alertKey, replacements, std::move(onAccept));
}

// --- what the title data say

void SessionManager::PollTitleData() {
  const double now = Clock::RealTime();
  const float period = config ? config->pollTitleDataPeriod : 0;
  if (period <= 0 || now <= lastTitleDataPollTime + period || !PlayFabManager::instance().IsEnabled()) return;
  lastTitleDataPollTime = now;
  StartRoutine(RefreshTitleData(true));
}

Routine SessionManager::RefreshTitleData(bool sendRequest) {
  auto& client = PlayFabManager::instance();
  if (sendRequest) {
    co_await Request(client.GetTitleData(Bound(*this, [this] {
      if (initialized) titleDataRefreshedEvent();
    })));
    if (client.getTitleDataError()) co_await HandlePlayFabError(client.getTitleDataError());
  }
  co_await CheckAppDown(client.titleData);
  co_await CheckAppUpdate(client.titleData);
}

Routine SessionManager::CheckAppDown(std::optional<TextMap> titleData) {
  if (strcasecmp(TextOf(titleData, "AppDown").c_str(), "true") == 0) co_await DisplayRestartAlert("AppDown");
}

Routine SessionManager::CheckAppUpdate(std::optional<TextMap> titleData) {
  const auto platforms =
      JsonUtil::DeserializeObject<OrderedMap<std::string, TextMap>>(TextOf(titleData, "ClientVersion"));
  if (!platforms) co_return;
  TextMap& required = (*platforms)[Quorvane::SystemInfoHelper::platform()];
  if (IsClientOlderThan(required["version"]))
    co_await DisplayAppUpdateAlert(required["version"], required["url"]);
}

// --- pause and quit

Routine SessionManager::OnAppPause(bool pause) {
  LogManager::instance().AddBreadcrumb(std::string("SessionManager:OnAppPause:") +
                                       (pause ? "True" : "False"));
  return pause ? OnPaused() : OnResumed();
}

Routine SessionManager::OnPaused() {
  const bool ready = initialized && GameManager::IsReady();
  if (ready) HarbindaCommonPropsHelper::RefreshCommonPropsInLocalPrefs();
  HarbindaManager::instance().Pause();
  AdMediation::Current().Pause();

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
    co_await Until([&client] { return !client.isGetServerTimeRequestPending(); });
  }

  if (!initialized) co_return;
  sessionCounters.clear();
  if (auto& rewards = UserEventRewardsManager::instance(); rewards.initialized)
    rewards.TryApplyExpiredEventsRewards();
}

Routine SessionManager::OnAppQuit() {
  if (!initialized || !GameManager::IsReady()) co_return;  // then OnDestroyed keeps what there is
  HarbindaCommonPropsHelper::RefreshCommonPropsInLocalPrefs();
  co_await SaveBeforeLeaving();
  co_await EndOfFrame();
}
