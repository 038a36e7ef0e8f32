#pragma once

#include "engine/scene/Routine.h"

class SessionManager;

/// How the session ends and begins again, without losing what the player has.
class SessionRestarts {
 public:
  explicit SessionRestarts(SessionManager& session) : m_session(session) {}

  /// Softly where that will do.
  void Restart(bool forceHardRestart, bool forceDLCUpdate);
  /// Also when it is an alert that restarts the game in the end.
  void SaveAndRestartHard();
  /// Replaces the player's progress with a new player's, and restarts hard.
  void ResetUser();
  bool IsResettingUser() const { return m_errand == Errand::NewPlayer; }

 private:
  /// What is to come of the next restart, whoever asks for it. Both need a hard one.
  enum class Errand { None, Anew, NewPlayer };

  Routine RestartWhenSaved();
  Routine StartOver();

  SessionManager& m_session;
  Errand m_errand = Errand::None;
};
