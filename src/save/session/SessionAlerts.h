#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/scene/Routine.h"
#include "platform/BackendMessages.h"

class SessionManager;

/// The alerts that block the game: after a request that failed, and when the title data ask for it. Each ends
/// the session, and with it a routine of the session that waits for the alert. None comes during a run
/// (ViewManager::MayInterrupt).
class SessionAlerts {
 public:
  static constexpr float RETRY_PAUSE = 5;  ///< seconds

  explicit SessionAlerts(SessionManager& session) : m_session(session) {}

  /// After a failed request. It ends the session by a restart, without a word when the login has merely
  /// expired, else behind an alert. During a run the first waits for its end; instead of the second this ends
  /// after a pause, and the request is to be made again.
  Routine HandlePlayFabError(std::optional<BackendError> error);
  /// Its button restarts the session.
  Routine DisplayRestartAlert(std::string alertKey, TextMap replacements = {});
  /// Its button leads to the new version; the alert stays.
  Routine DisplayAppUpdateAlert(std::string version, std::string url);

  Routine CheckAppDown(std::optional<TextMap> titleData);
  Routine CheckAppUpdate(std::optional<TextMap> titleData);

 private:
  void Block(std::string alertKey, TextMap replacements, std::function<void()> onAccept);
  Routine Show(std::string alertKey, TextMap replacements, std::function<void()> onAccept);

  SessionManager& m_session;
};
