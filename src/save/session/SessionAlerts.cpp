#include "save/session/SessionAlerts.h"

#include <strings.h>

#include "engine/core/Clock.h"
#include "engine/system/Http.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/startup/GameManager.h"
#include "foundation/text/VersionUtil.h"
#include "save/session/SessionManager.h"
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

bool IsLoginExpired(const std::optional<BackendError>& error) {
  return error && (error->code == BackendErrorCode::ExpiredAuthToken ||
                   error->code == BackendErrorCode::InvalidTicket);
}

}  // namespace

/// Somebody may begin one run after the other for days, and then there are only the seconds before each: too
/// few for an answer that says once more that the login has expired, and for a pause to end by itself.
Routine SessionAlerts::HandlePlayFabError(std::optional<BackendError> error) {
  if (IsLoginExpired(error)) {
    co_await Until(ViewManager::MayInterrupt);
    m_session.RestartSession(false, false);
  } else if (!ViewManager::MayInterrupt()) {
    const double end = Clock::GameTime() + RETRY_PAUSE;
    co_await Until([end] { return Clock::GameTime() >= end || ViewManager::MayInterrupt(); });
  } else {
    co_await DisplayRestartAlert(error && error->code == BackendErrorCode::StorageFull ? "StorageFull"
                                                                                       : "ConnectionError");
  }
}

Routine SessionAlerts::DisplayRestartAlert(std::string alertKey, TextMap replacements) {
  co_await Until(ViewManager::MayInterrupt);
  Block(std::move(alertKey), std::move(replacements), [this] { m_session.RestartSession(false, false); });
  co_await Forever();
}

Routine SessionAlerts::DisplayAppUpdateAlert(std::string version, std::string url) {
  co_await Until(ViewManager::MayInterrupt);
  Block("AppUpdate", {{"version", version}, {"url", url}}, [this, version, url] {
    if (!Quorvane::PlatformUtil::isWeb() && !Http::OpenInBrowser(url)) Log::Warning("Cannot open " + url);
    m_session.SetState(SessionManager::State::Closed);
    m_session.StartRoutine(DisplayAppUpdateAlert(version, url));
  });
  co_await Forever();
}

/// Of several things that fail together, the player hears of the first.
void SessionAlerts::Block(std::string alertKey, TextMap replacements, std::function<void()> onAccept) {
  if (m_session.GetState() == SessionManager::State::Blocked) return;
  m_session.End(SessionManager::State::Blocked);
  m_session.KeepProgress();  // many players close the game instead of answering
  m_session.StartRoutine(
      Show(std::move(alertKey), std::move(replacements), Bound(m_session, std::move(onAccept))));
}

Routine SessionAlerts::Show(std::string alertKey, TextMap replacements, std::function<void()> onAccept) {
  auto& game = GameManager::instance();
  co_await game.StartRoutine(game.PreRestart());
  DialogHelper::DisplayAlertDialog(alertKey, replacements, std::move(onAccept));
}

// --- what the title data say

Routine SessionAlerts::CheckAppDown(std::optional<TextMap> titleData) {
  if (strcasecmp(TextOf(titleData, "AppDown").c_str(), "true") == 0) co_await DisplayRestartAlert("AppDown");
}

Routine SessionAlerts::CheckAppUpdate(std::optional<TextMap> titleData) {
  const auto platforms =
      JsonUtil::DeserializeObject<OrderedMap<std::string, TextMap>>(TextOf(titleData, "ClientVersion"));
  if (!platforms) co_return;
  TextMap& required = (*platforms)[Quorvane::SystemInfoHelper::platform()];
  if (IsClientOlderThan(required["version"]))
    co_await DisplayAppUpdateAlert(required["version"], required["url"]);
}
